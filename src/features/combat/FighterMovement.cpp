#include "features/combat/FighterMovement.h"

#include <algorithm>
#include <cmath>

// Returns the fighter's pose at this moment, between two stops of his way. He starts fast and slows
// down before each stop, as a sine does between 0 and 90 degrees.
Pose FighterMovement::Now() const {
  constexpr float rightAngle = 1.5708f;  // in radians
  if (IsOver()) return {};
  const auto poseAt = [this](const Stop& stop) -> Pose {
    return {farthestPose.place * stop.partOfWay, stop.lean * leanFactor,
            1 + (farthestPose.scale - 1) * stop.partOfWay,
            farthestPose.heightInAir * stop.partOfWay};
  };
  const auto next = std::ranges::upper_bound(stops, age, {}, &Stop::time);
  const bool isFirst = next == stops.begin();
  const float begin = isFirst ? 0 : next[-1].time;
  const Pose from = isFirst ? startPose : poseAt(next[-1]), to = poseAt(*next);
  const float part = std::sin((age - begin) / (next->time - begin) * rightAngle);
  return {from.place + (to.place - from.place) * part, from.lean + (to.lean - from.lean) * part,
          from.scale + (to.scale - from.scale) * part,
          from.heightInAir + (to.heightInAir - from.heightInAir) * part};
}
