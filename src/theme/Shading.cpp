#include "theme/Shading.h"

#include <algorithm>
#include <array>
#include <cmath>

#include "theme/Grain.h"

namespace {

// Returns the usual distance from the middle of a shape to its edge. For a long ribbon, this is
// half of its width.
float HalfWidthOf(const std::vector<Polyline>& lines) {
  float area = 0, length = 0;  // of all lines
  for (const Polyline& line : lines) {
    area += std::abs(SignedArea(line.points));
    for (size_t i = 0; i < line.points.size(); ++i)
      length += Length(line.points[(i + 1) % line.points.size()] - line.points[i]);
  }
  return area / std::max(1.0f, length);
}

// Returns a disc that covers the gap between both ends of an open line.
std::vector<Vec2> JointOf(const std::vector<Vec2>& line) {
  const Vec2 from = line.front(), to = line.back();
  const float radius = 0.55f * Length(to - from);  // a little more than half of the gap
  std::vector<Vec2> joint = OvalAround((from + to) * 0.5f, {radius, radius}).points;
  // Loops that run in different directions would cancel each other.
  if (SignedArea(line) * SignedArea(joint) < 0) std::ranges::reverse(joint);
  return joint;
}

// Returns a shape as it would be if it went on where its contour is open. An arm, for example, is
// open at the shoulder, where it must not get a shaded edge. The mask has a margin around it.
Mask Continued(const Mask& shape, const std::vector<Polyline>& lines, int margin) {
  if (std::ranges::all_of(lines, &Polyline::isClosed)) return shape.WithMargin(margin);
  Mask whole(shape.Left() - margin, shape.Top() - margin, shape.Right() + margin,
             shape.Bottom() + margin);
  for (const Polyline& line : lines) {
    whole.AddLoop(line.points);
    if (!line.isClosed && !line.points.empty()) whole.AddLoop(JointOf(line.points));
  }
  whole.FillInside();
  return whole;
}

// Returns a colour as it looks in the shadow, which is cool: it takes away less of the blue.
// `missing` is how much light is missing, in 256ths.
inline Color InShadow(Color color, int missing) {
  const auto part = [](int value, int lost) {
    return static_cast<uint8_t>(value - (value * lost >> 8));
  };
  return {part(color.r, missing), part(color.g, missing), part(color.b, missing * 3 / 4), color.a};
}

// Returns a colour with some light on it. Bright colours reflect more of it than dark ones. The
// strength is in 256ths.
inline Color Lit(Color color, Color light, int strength) {
  const auto part = [=](int value, int added) {
    const int reflected = 100 + value * 5 / 8;  // in 256ths
    return static_cast<uint8_t>(std::min(255, value + (added * reflected * strength >> 16)));
  };
  return {part(color.r, light.r), part(color.g, light.g), part(color.b, light.b), color.a};
}

constexpr Color sunlight = Rgb(0x554d2d), reflection = Rgb(0x1e2b3c);

// What a place on a shape gets, in 256ths. It depends on how open the surroundings are.
struct Light {
  int missing;     // if they are open at the lower right
  int reflected;   // by the ground there
  int fromTheSun;  // if they are open at the upper left
};

constexpr int mostOpen = 256;
using LightByOpenness = std::array<Light, mostOpen + 1>;

// Computes the light on a shape for each openness, in advance to save time. The openness of a pixel
// is how much of what surrounds it lies beside the shape. So it is 0 in the middle of a large
// shape, and grows towards the edge. A painter would do the same: he adds a soft shadow, which gets
// stronger towards the edge, and then a flat one with a clear border.
LightByOpenness ComputeLight(float widthOfShadow, float opacity) {
  constexpr float halfWayToEdge = 0.54f, nearEdge = 0.85f;  // the openness there
  LightByOpenness lights;
  for (int i = 0; i <= mostOpen; ++i) {
    const float openness = static_cast<float>(i) / mostOpen;
    // Returns the strength of both together, in 256ths. The clear border is two pixels wide.
    const auto strength = [=](float soft, float flat, float border) {
      const float pixelsBehindBorder = (openness - border) * widthOfShadow;
      const float covered = std::clamp(pixelsBehindBorder / 2 + 0.5f, 0.0f, 1.0f);
      return static_cast<int>(256 * opacity * (soft * openness * openness + flat * covered));
    };
    lights[i] = {.missing = strength(/*soft=*/0.1f, /*flat=*/0.3f, halfWayToEdge),
                 .reflected = strength(/*soft=*/0, /*flat=*/1, nearEdge),
                 .fromTheSun = strength(/*soft=*/0.6f, /*flat=*/0.7f, nearEdge)};
  }
  return lights;
}

}  // namespace

Shading::Shading(const Mask& shape, const std::vector<Polyline>& lines, float widest)
    : width(std::min(widest, 1.3f * HalfWidthOf(lines))),
      softShape(Continued(shape, lines, /*margin=*/static_cast<int>(std::ceil(width)))) {
  softShape.Blur(width);
}

// Darkens what lies below the shape, a little beside it: the shadow falls down, and to the right.
void Shading::CastShadow(Brush& brush, float opacity) {
  const int right = static_cast<int>(width / 6), down = static_cast<int>(width / 3);
  constexpr float darkness = 0.3f * 256;
  softShape.MoveBy(right, down);
  brush.Tint(softShape, [=](Color below, float cover, int, int) {
    return InShadow(below, static_cast<int>(darkness * opacity * cover));
  });
  softShape.MoveBy(-right, -down);
}

// Paints light and shadow. A pixel is in the shadow if the shape soon ends at its lower right, and
// in the sun if it ends at its upper left. There, the blurred shape has low values.
void Shading::PaintOn(Brush& brush, const Mask& shape, float opacity) const {
  const int aside = static_cast<int>(std::lround(width / 2));  // how far away it looks
  const bool isTooSmall = aside < 1;
  if (isTooSmall) return;
  const LightByOpenness lights = ComputeLight(width, opacity);
  const Grain& edges = Grain::OfEdges();  // has numbers from -Grain::most to Grain::most
  const float threePixels = 3 / width;    // as a part of the width
  const float bendOfOne = threePixels / Grain::most;  // for the number 1
  brush.Tint(shape, [&](Color color, float cover, int x, int y) {
    // The borders of the shadow are a little bent, as if they were drawn by hand.
    const float bend = bendOfOne * static_cast<float>(edges.At(x, y));
    const auto lightAt = [&](int column, int row) -> const Light& {
      const float openness = 1 - softShape.At(column, row) + bend;
      return lights[std::clamp(static_cast<int>(mostOpen * openness), 0, mostOpen)];
    };
    const Light& lowerRight = lightAt(x + aside, y + aside);
    const Light& upperLeft = lightAt(x - aside, y - aside);
    const auto covered = [=](int strength) { return static_cast<int>(cover * strength); };
    if (lowerRight.missing > 0) color = InShadow(color, covered(lowerRight.missing));
    if (lowerRight.reflected > 0) color = Lit(color, reflection, covered(lowerRight.reflected));
    if (upperLeft.fromTheSun > 0) color = Lit(color, sunlight, covered(upperLeft.fromTheSun));
    return color;
  });
}
