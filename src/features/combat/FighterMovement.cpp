#include "features/combat/FighterMovement.h"

#include <algorithm>
#include <cmath>

// Returns a pose on the way from one to another. `part` is how much of the way is over: from 0
// to 1.
static Pose Between(const Pose& from, const Pose& to, float part) {
  return {from.place + (to.place - from.place) * part, from.lean + (to.lean - from.lean) * part,
          from.scale + (to.scale - from.scale) * part,
          from.heightInAir + (to.heightInAir - from.heightInAir) * part};
}

// Returns the fighter's pose at a stop of his way.
Pose FighterMovement::PoseAt(const Stop& stop) const {
  return {farthestPose.place * stop.partOfWay, stop.lean * leanFactor,
          1 + (farthestPose.scale - 1) * stop.partOfWay, farthestPose.heightInAir * stop.partOfWay};
}

// Returns the fighter's pose at this moment, on his way from one stop to the next. He starts fast
// and slows down before each stop, as a sine does between 0 and 90 degrees.
Pose FighterMovement::Now() const {
  if (IsOver()) return {};
  const auto next = std::ranges::upper_bound(stops, age, {}, &Stop::time);
  const bool isFirst = next == stops.begin();
  const Pose lastPose = isFirst ? startPose : PoseAt(*std::prev(next));
  const float lastTime = isFirst ? 0 : std::prev(next)->time;
  constexpr float rightAngle = 1.5708f;  // in radians
  const float part = std::sin((age - lastTime) / (next->time - lastTime) * rightAngle);
  return Between(lastPose, PoseAt(*next), part);
}
