#include "theme/Shading.h"

#include <algorithm>
#include <cmath>

#include "theme/Grain.h"

namespace {

constexpr Color sunlight = Rgb(0x6e643a), reflection = Rgb(0x1e2b3c);  // are added to other colours

// Returns about half of the width of a shape, which decides how wide the shadow along its edge is.
// This is its area divided by the length of its contour: a long ribbon has the area length * width,
// and the contour 2 * length. The area of a hole is added, not subtracted. So the result is too
// large for a ring, whose shadow then covers all of it, but this does no harm. To subtract it, one
// would have to find out which line is a hole.
float HalfWidthOf(const std::vector<Polyline>& lines) {
  float area = 0, contour = 0;
  for (const Polyline& line : lines) {
    area += std::abs(SignedArea(line.points));
    for (size_t i = 0; i < line.points.size(); ++i) {
      const Vec2 from = line.points[i], to = line.points[(i + 1) % line.points.size()];
      contour += Length(to - from);
    }
  }
  return area / std::max(1.0f, contour);
}

// Returns a disc that covers the gap between both ends of an open contour, such as that of an arm,
// which is open at the shoulder. A shape gets a shadow along its edge. With the disc, the edge is
// beyond the gap, so there is no shadow on the shoulder.
std::vector<Vec2> DiscOverGap(const std::vector<Vec2>& line) {
  const Vec2 from = line.front(), to = line.back();
  const float radius = 0.55f * Length(to - from);  // a little more than half of the gap
  std::vector<Vec2> disc = OvalAround((from + to) * 0.5f, {radius, radius}).points;
  // If it ran in another direction than the line, there would be a hole where both overlap.
  if (SignedArea(line) * SignedArea(disc) < 0) std::ranges::reverse(disc);
  return disc;
}

// Returns an empty mask that has room for a shape and these points, with a margin around them.
Mask EmptyMaskAround(const Mask& shape, const std::vector<Vec2>& points, int margin) {
  int left = shape.Left(), top = shape.Top(), right = shape.Right(), bottom = shape.Bottom();
  for (const Vec2 point : points) {
    left = std::min(left, static_cast<int>(std::floor(point.x)));
    top = std::min(top, static_cast<int>(std::floor(point.y)));
    right = std::max(right, static_cast<int>(std::ceil(point.x)));
    bottom = std::max(bottom, static_cast<int>(std::ceil(point.y)));
  }
  return {left - margin, top - margin, right + margin, bottom + margin};
}

// Extends a shape where its contour is open, so that no edge is shaded there. An arm, for example,
// is open at the shoulder, where the body hides its end. A disc is put over each gap in `lines`,
// the contour. The returned mask is filled where the shape or a disc is, and has a margin around
// it.
Mask ExtendedAtGaps(const Mask& shape, const std::vector<Polyline>& lines, int margin) {
  std::vector<Vec2> pointsOfDiscs;
  std::vector<std::vector<Vec2>> loops;  // of the shape and of the discs
  for (const Polyline& line : lines) {
    loops.push_back(line.points);
    const bool hasGap = !line.isClosed && !line.points.empty();
    if (!hasGap) continue;
    const std::vector<Vec2> disc = DiscOverGap(line.points);
    loops.push_back(disc);
    pointsOfDiscs.insert(pointsOfDiscs.end(), disc.begin(), disc.end());
  }
  if (pointsOfDiscs.empty()) return shape.WithMargin(margin);  // There are no gaps.
  // Fills the shape anew, together with the discs.
  Mask whole = EmptyMaskAround(shape, pointsOfDiscs, margin);
  for (const std::vector<Vec2>& loop : loops) whole.AddLoop(loop);
  whole.FillInside();
  return whole;
}

// Returns a colour as it looks in the shadow. `missingLight` is from 0 to 1. Blue loses less of its
// light, because shadows look cool.
inline Color InShadow(Color color, float missingLight) {
  if (missingLight == 0) return color;  // saves time
  const auto dim = [](uint8_t value, float lost) {
    return static_cast<uint8_t>(value * (1 - lost));
  };
  return {dim(color.r, missingLight), dim(color.g, missingLight),
          dim(color.b, 0.75f * missingLight), color.a};
}

// Returns a colour on which some light falls, with a strength from 0 to 1. White reflects all of
// it, and black less than half.
inline Color Lit(Color color, Color light, float strength) {
  constexpr float leastVisible = 0.01f;       // Less adds at most 2 of 255 to the colour.
  if (strength < leastVisible) return color;  // saves time
  const auto lighter = [=](uint8_t value, uint8_t added) {
    const float reflected = 0.4f + 0.6f * value / 255;
    return static_cast<uint8_t>(std::min(255.0f, value + added * reflected * strength));
  };
  return {lighter(color.r, light.r), lighter(color.g, light.g), lighter(color.b, light.b), color.a};
}

}  // namespace

Shading::Shading(const Mask& shape, const std::vector<Polyline>& lines, float widest)
    : shadeWidth(std::min(widest, 1.3f * HalfWidthOf(lines))),
      softShape(ExtendedAtGaps(shape, lines, /*margin=*/static_cast<int>(std::ceil(shadeWidth)))) {
  softShape.Blur(shadeWidth);
}

// Darkens what is behind the shape, where its shadow falls: a little lower, and to the right.
void Shading::CastShadow(Brush& brush, float opacity) const {
  constexpr float darkness = 0.3f;  // where the shadow is darkest
  Mask shadow = softShape;          // the shape, blurred
  // `shadeWidth` is the width of the dark side that the shape itself has. Broad shapes have a wider
  // one and look thicker, so their shadow falls further.
  const int right = static_cast<int>(shadeWidth / 6), down = static_cast<int>(shadeWidth / 3);
  shadow.MoveBy(right, down);
  brush.Tint(shadow, [=](Color behind, float cover, int, int) {
    return InShadow(behind, /*missingLight=*/darkness * opacity * cover);
  });
}

// Returns how open the surroundings of a pixel are: 0 deep inside the shape, a half on a straight
// edge, and 1 far outside.
float Shading::OpennessAt(int x, int y) const {
  return 1 - softShape.At(x, y);
}

// Light and shadow begin where the surroundings are more open than `border`. Returns how much of a
// pixel is beyond this place: 1 or 0, but less suddenly, so that the border looks smooth.
// `bentPixels` says by how many pixels the border is moved here, because it is drawn by hand.
float Shading::PartBeyond(float border, float openness, float bentPixels) const {
  // From one pixel to the next, the openness changes by about 1 / shadeWidth.
  const float pixelsBeyond = (openness - border) * shadeWidth + bentPixels;
  constexpr float softness = 2;  // pixels
  return std::clamp(0.5f + pixelsBeyond / softness, 0.0f, 1.0f);
}

// Paints the side of a shape that is turned away from the light: a broad shadow, and in it a narrow
// line of light from the ground. `openness` says how near the edge on this side is: from 0.5 on, a
// pixel is in the shadow, and from 0.85 on also in the line. These borders are moved by
// `bentPixels`, as if drawn by hand.
Color Shading::OnDarkSide(Color color, float openness, float bentPixels, float strength) const {
  constexpr float darkness = 0.36f;
  const float shadow = PartBeyond(/*border=*/0.5f, openness, bentPixels);
  const float line = PartBeyond(/*border=*/0.85f, openness, bentPixels);
  return Lit(InShadow(color, darkness * strength * shadow), reflection, strength * line);
}

// Paints the side of a shape on which the sun shines: a soft light that grows towards the edge, and
// a bright line there. `openness` says how near the edge on this side is, from 0 to 1. The line is
// moved by `bentPixels`, as if drawn by hand.
Color Shading::OnSunnySide(Color color, float openness, float bentPixels, float strength) const {
  const float softLight = openness * openness;
  const float line = PartBeyond(/*border=*/0.85f, openness, bentPixels);
  return Lit(color, sunlight, strength * (softLight + line) / 2);
}

// Paints light and shadow on a shape, so that it looks round. The sun is at the upper left. So a
// pixel gets dark if the shape ends soon at its lower right, and bright if it ends soon at its
// upper left. This object already knows how open the surroundings of each pixel are.
void Shading::PaintOn(Brush& brush, const Mask& shape, float opacity) const {
  // How far a pixel looks for the end of the shape, to the side and up or down. The farther it
  // looks, the wider the shadow gets. With all of `shadeWidth`, it would cover most of a narrow
  // shape.
  const int step = static_cast<int>(std::lround(shadeWidth / 2));
  const bool isTooSmall = step < 1;
  if (isTooSmall) return;
  const Grain& bends = Grain::OfEdges();
  brush.Tint(shape, [&](Color color, float cover, int x, int y) {
    const float strength = opacity * cover;
    // By how many pixels the borders of light and shadow are bent here, so that they look painted
    // by hand: from -2 to 2.
    const float bentPixels = 2 * bends.NormalizedAt(x, y);
    // How open the surroundings are a step away, on both sides: 0 deep inside the shape, a half on
    // its edge, and 1 outside it.
    const float openAtLowerRight = OpennessAt(x + step, y + step);
    const float openAtUpperLeft = OpennessAt(x - step, y - step);
    const Color shaded = OnDarkSide(color, openAtLowerRight, bentPixels, strength);
    return OnSunnySide(shaded, openAtUpperLeft, bentPixels, strength);
  });
}
