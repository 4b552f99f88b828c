#include "theme/Bend.h"

#include <algorithm>
#include <numbers>

// Returns where a point of a figure is after the figure has been bent as if it had an upright
// spine. What is below the point `root` stays. From there upwards, the spine becomes a part of a
// circle: it turns by `degreesPerPixel`, to the left if this is negative. After `bentLength`
// pixels, it goes on straight.
Vec2 Bend::PlaceOf(Vec2 point) const {
  const float height = root.y - point.y;  // above the root; y grows downwards
  const bool staysThere = height <= 0 || degreesPerPixel == 0;
  if (staysThere) return point;
  const float circumference = 360 / degreesPerPixel;  // of the circle
  const float radius = circumference / (2 * std::numbers::pi_v<float>);
  // The circle is on the side to which the figure bends. On the left, its radius is negative.
  const Vec2 middle = root + Vec2{radius, 0};
  // The spine keeps its length: what was 50 pixels above the root is now 50 pixels along the
  // circle. To get there, a point first moves straight down to the height of the root, and then
  // turns around the middle of the circle. Points above the bent part all move and turn as its end
  // does, so the spine is straight there.
  const float alongCircle = std::min(height, bentLength);
  const Vec2 movedDown{point.x, point.y + alongCircle};
  return Turned(movedDown, /*around=*/middle, /*degrees=*/alongCircle * degreesPerPixel);
}

// Reads the option `bend`. With "-12 180 350 130", the spine turns by 12 degrees to the left on
// each 100 units, from the point 180 350 upwards, for 130 units. Without the last number, all that
// is above the point bends. Four more numbers are another bend above the first one, such as that of
// a neck.
std::vector<Bend> BendsOf(const Options& options, const Transform& toPixels) {
  const std::string* bend = ValueOf(options, "bend");
  if (!bend) return {};
  std::vector<float> numbers = NumbersIn(*bend);
  const bool lacksLength = numbers.size() % 4 == 3;
  constexpr float allAbove = 1e6f;  // longer than any figure
  if (lacksLength) numbers.push_back(allAbove);
  std::vector<Bend> bends;
  for (size_t i = 0; i + 4 <= numbers.size(); i += 4)
    bends.emplace_back(numbers[i], Vec2{numbers[i + 1], numbers[i + 2]}, numbers[i + 3], toPixels);
  // The lower bend also moves the point from which the upper one begins. So the upper one is done
  // first.
  std::ranges::reverse(bends);
  return bends;
}
