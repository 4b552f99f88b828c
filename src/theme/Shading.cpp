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
Color InShadow(Color color, float strength) {
  const auto part = [=](uint8_t value, float missing) {
    return static_cast<uint8_t>(value * (1 - missing * strength));
  };
  return {part(color.r, 0.38f), part(color.g, 0.4f), part(color.b, 0.26f), color.a};
}

// Returns a colour as it looks in the light of the sun, which is warm: it adds less blue.
Color InLight(Color color, float strength) {
  const auto part = [=](uint8_t value, float stronger, float added) {
    return static_cast<uint8_t>(
        std::min(255.0f, value * (1 + stronger * strength) + added * strength));
  };
  return {part(color.r, 0.2f, 34), part(color.g, 0.2f, 26), part(color.b, 0.12f, 14), color.a};
}

}  // namespace

Shading::Shading(const Mask& shape, const std::vector<Polyline>& lines, float widest)
    : width(std::min(widest, 0.9f * HalfWidthOf(lines))),
      softShape(Continued(shape, lines, /*margin=*/static_cast<int>(std::ceil(width)))) {
  softShape.Blur(width);
}

void Shading::CastShadow(Brush& brush, float opacity) {
  const int right = static_cast<int>(width / 6), down = static_cast<int>(width / 3);
  softShape.MoveBy(right, down);
  brush.Tint(softShape, [=](Color below, int, int) { return InShadow(below, 0.75f * opacity); });
  softShape.MoveBy(-right, -down);
}

// A place is in the shadow if there is much open space further to the lower right, and in the light
// if there is much of it at the upper left. Space is open where the blurred shape has low values.
void Shading::PaintOn(Brush& brush, const Mask& shape, float opacity) const {
  const int toShadow = static_cast<int>(std::lround(width / 2));
  const int toLight = std::max(1, toShadow / 4);
  if (toShadow < 1) return;
  const float sharpness = std::max(1.0f, 0.6f * width);  // so that edges fade over about 2 pixels
  const auto beyond = [=](float openness, float least) {
    return std::clamp((openness - least) * sharpness, 0.0f, 1.0f);
  };
  const Grain& unevenness = Grain::OfEdges();
  brush.Tint(shape, [&](Color color, int x, int y) {
    const float uneven = 0.011f * unevenness.At(x, y);
    const float openBelow = 1 - softShape.At(x + toShadow, y + toShadow) + uneven;
    const float openAbove = 1 - softShape.At(x - toLight, y - toLight) + uneven;
    // The ground throws some light back at the outermost edge of the shadow.
    const float thrownBack = std::clamp((openBelow - 0.8f) * 6, 0.0f, 0.35f);
    const float shadow = beyond(openBelow, 0.54f) * (1 - thrownBack);
    const float light = beyond(openAbove, 0.5f);
    return InLight(InShadow(color, shadow * opacity), light * opacity);
  });
}
