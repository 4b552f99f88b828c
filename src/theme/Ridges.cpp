#include "theme/Ridges.h"

#include "theme/Brush.h"
#include "theme/Palette.h"
#include "theme/Wash.h"

using namespace Palette;

// A ridge can be lower in the middle of the picture, so that one sees what is behind it. Returns
// how high it is at a place, compared with its height without such a gap: 1 at both sides of the
// picture, and 1 - gap in its middle. `across` is 0 on the left side of the picture, 1 on the
// right.
static float HeightWithGap(float gap, float across) {
  const float nearMiddle = 4 * across * (1 - across);  // 0 at both sides, 1 in the middle
  return 1 - gap * nearMiddle;
}

// Returns the y position of a ridge's upper edge at x, in a picture of this size. The ridge
// consists of broad mountains, on which there are narrow peaks. Both have random heights, which are
// always the same for a seed.
float Crest(const Ridge& ridge, Vec2 size, float x) {
  const float mountainWidth = ridge.width * size.x, peakWidth = mountainWidth / 3;
  // Noise() has a random number from -1 to 1 for each point of a plane. It changes smoothly along
  // any line. Mountains and peaks use two different lines, so that they are independent.
  constexpr float lineOfMountains = 0, lineOfPeaks = 3;
  const float mountainNoise = Noise(x / mountainWidth, lineOfMountains, ridge.seed);
  const float peakNoise = Noise(x / peakWidth, lineOfPeaks, ridge.seed);
  const float mountain = (mountainNoise + 1) / 2, peak = (peakNoise + 1) / 2;  // from 0 to 1
  // Squares make the summits steep, and the valleys flat. Peaks are half as high as mountains.
  const float rise = 0.8f * mountain * mountain + 0.4f * peak * peak;
  // Some ridges are lower in the middle of the picture, so that one sees what is behind them.
  const float height = ridge.height * rise * HeightWithGap(ridge.gap, /*across=*/x / size.x);
  // Both `base`, where the valleys are, and `height` are parts of the picture's height.
  return (ridge.base - height) * size.y;
}

namespace {

// The y positions of a ridge's edge, for each unit of the width.
using Edge = std::vector<float>;

// Returns the upper edge of a ridge, with small rocks on it: its y position for each unit of the
// picture's width. `scale` is 1 in a large picture, and less in a small one, where the rocks are
// smaller too.
Edge RockyEdge(const Ridge& ridge, Vec2 size, float scale) {
  const float rockHeight = 6 * scale, rockWidth = 12 * scale;  // Between two rocks are dents.
  // Noise() has a random number for each point of a plane. Mountains and peaks use the lines 0 and
  // 3 of this plane. Rocks use another one, or they would only be small copies of the mountains.
  constexpr float lineOfRocks = 5;
  const float end = size.x + 2;  // DistanceBelow() also asks for the points beside the last one.
  Edge edge;
  for (float x = 0; x <= end; ++x) {
    const float rock = rockHeight * Noise(x / rockWidth, lineOfRocks, ridge.seed);
    edge.push_back(Crest(ridge, size, x) + rock);
  }
  return edge;
}

// Returns the y position of an edge, also between two units of the width.
float YOf(const Edge& edge, float x) {
  const size_t unit = static_cast<size_t>(x);
  return edge[unit] + (edge[unit + 1] - edge[unit]) * (x - static_cast<float>(unit));
}

// Returns how far a point below an edge is from it, at a right angle to the edge. For points above
// it, this is less than 0.
float DistanceBelow(const Edge& edge, float x, float y) {
  const float fall = YOf(edge, x + 1) - YOf(edge, x);
  return (y - YOf(edge, x)) / std::hypot(1.0f, fall);
}

// Returns how steeply an edge falls to the right, between two places on both sides of x. It is
// below 0 where the edge rises.
float Slope(const Edge& edge, float x, float toSides) {
  const float left = std::max(0.0f, x - toSides);
  const float right = std::min(x + toSides, static_cast<float>(edge.size() - 2));
  return (YOf(edge, right) - YOf(edge, left)) / (right - left);
}

constexpr float strokeLength = 95;

// Returns how much ink is on a point of a mountain, from 0 to 1. Many strokes of a brush run down
// from the mountain's upper edge, slanted to the side to which it falls. `down` is how far the
// point is below the edge. `slope` is by how many units the edge falls for each unit to the right.
// It is negative where the edge rises.
float InkOnSlope(float x, float down, float slope, int seed) {
  // By how many units the strokes run to the right for each unit down. This isn't geometry, but
  // looks right: the steeper the edge falls, the more they slant, so that they spread below each
  // summit like the folds of a tent. With more than 0.8, they would run sideways rather than down.
  const float slant = std::clamp(slope, -0.8f, 0.8f);
  const float start = x - slant * down;  // the x position where the stroke through the point begins
  // A random number from -1 to 1. It is different for each stroke, and changes slowly along it, so
  // that the stroke has darker and lighter spots.
  constexpr float strokeWidth = 5, spotLength = 34;
  const float darkness = Noise(start / strokeWidth, down / spotLength, seed);
  constexpr float contrast = 2;
  const float ink = std::clamp(contrast * darkness, 0.0f, 1.0f);  // none where it is below 0
  const float strength = SmoothStep(1 - down / strokeLength);     // 1 at the edge, 0 at the end
  return ink * strength;
}

// Draws a ridge with ink: a line along its upper edge, and strokes that run down its slopes. With
// the `scale` 0.5, all of them are half as large. Only the part within `region` is painted.
void DrawWithInk(Brush& brush, const Ridge& ridge, const Edge& edge, float scale, Rect region) {
  const Color darkInk = Darker(ridge.color, 0.45f);
  const float lineWidth = 2 * scale, lineStrength = 0.8f * ridge.inkStrength;
  const float toSides = 14 * scale;  // The slope is measured between points this far to both sides.
  const auto inkAt = [&](float x, float y) {
    // InkOnSlope() knows the strokes as they are at the scale 1. So it needs the point's position
    // at this scale: across the picture, and down from the edge.
    const float across = x / scale, down = (y - YOf(edge, x)) / scale;
    const bool hasInk = down >= 0 && down <= strokeLength;
    if (!hasInk) return WithOpacity(darkInk, /*opacity=*/0);
    // DistanceBelow() measures at a right angle to the edge. So the line is as thick on steep parts
    // as on flat ones.
    const bool isOnLine = DistanceBelow(edge, x, y) < lineWidth;
    if (isOnLine) return WithOpacity(darkInk, lineStrength);
    const float slope = Slope(edge, x, toSides);
    return WithOpacity(darkInk, ridge.inkStrength * InkOnSlope(across, down, slope, ridge.seed));
  };
  brush.FillRect(region, inkAt);
}

// How far down a ridge is visible in the mist below its valleys: twice the height of its mountains.
constexpr float visibleDepth = 2;

// Returns the colours of a ridge in a picture of this size, as a function of a point. The ridge
// fades downwards into mist, which begins at the height of the valleys. CoarselySampled() marks
// colours that change slowly, which are painted faster.
auto FadingIntoMist(const Ridge& ridge, Vec2 size) {
  return CoarselySampled([=](float x, float y) {
    // How deep the point is in the mist: 0 at the valleys and above them, and 1 as far below them
    // as the mountains are high.
    const float depth = std::max(0.0f, (y / size.y - ridge.base) / ridge.height);
    constexpr float wispLength = 120, wispHeight = 24;
    const float wisp = Noise(x / wispLength, y / wispHeight, ridge.seed + 1);  // from -1 to 1
    const float thickness = 1 + wisp / 2;    // of the mist: 0.5 to 1.5
    const float hidden = depth * thickness;  // from 1 on, nothing of the ridge is visible
    const Color paler = Mix(ridge.color, lightPaper, depth / 2);
    return WithOpacity(paler, ridge.opacity * SmoothStep(1 - hidden));
  });
}

}  // namespace

// Paints a chain of mountains, which fades downwards into mist. `scale` is 1 in a large picture,
// and less in a small one, where the rocks on the mountains are smaller too.
void PaintRidge(Brush& brush, const Ridge& ridge, float scale) {
  const Vec2 size = brush.Size();
  const Edge edge = RockyEdge(ridge, size, scale);  // its y position for each unit of the width
  // A shape is a function that says how far a point is from its edge, and is negative inside.
  const auto mountains = [&](float x, float y) { return -DistanceBelow(edge, x, y); };
  // To save time, nothing is painted above the summits, or where the mist hides everything.
  constexpr float softEdge = 2;
  const float top = *std::ranges::min_element(edge) - softEdge;  // y grows downwards
  // `base`, where the valleys are, and `height` are parts of the picture's height. Below the
  // valleys, the ridge is visible for `visibleDepth` times the height of its mountains.
  const float bottom = (ridge.base + visibleDepth * ridge.height) * size.y;
  const Rect region{{0, top}, {size.x, bottom - top}};
  brush.FillWithin(region, mountains, FadingIntoMist(ridge, size));
  if (ridge.inkStrength > 0) DrawWithInk(brush, ridge, edge, scale, region);
}
