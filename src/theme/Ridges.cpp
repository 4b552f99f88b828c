#include "theme/Ridges.h"

#include "theme/Brush.h"
#include "theme/Palette.h"

using namespace Palette;

// Returns the y position of a ridge's edge at x. PaintRidge adds small rocks to this edge.
float Crest(const Ridge& ridge, Vec2 size, float x) {
  const float width = ridge.width * size.x;
  const float mountain = (Noise(x / width, 0, ridge.seed) + 1) / 2;        // from 0 to 1
  const float peak = (Noise(x / (0.33f * width), 3, ridge.seed) + 1) / 2;  // narrower ones on top
  // Powers make the summits steep, and the valleys flat.
  const float rise = 0.75f * std::pow(mountain, 2.0f) + 0.6f * std::pow(peak, 3.0f);
  const float side = 2 * x / size.x - 1;                 // from -1 (left) to 1 (right)
  const float rest = 1 - ridge.gap * (1 - side * side);  // the gap makes it lower in the middle
  return (ridge.base - ridge.height * rise * rest) * size.y;
}

namespace {

// Returns the colour of a mountain. It fades into mist, which lies in flat layers. `down` is 0 at
// the mountain's top, and 1 at its foot.
Color MountainColor(const Ridge& ridge, float x, float y, float down) {
  const float wisps = 0.16f * Noise(x / 120, y / 24, ridge.seed + 1) +
                      0.07f * Noise(x / 50, y / 11, ridge.seed + 2);
  const float seen = std::clamp(1 - down + 3 * down * wisps, 0.0f, 1.0f);  // 0 in thick mist
  const float withoutHardEdge = seen * seen * (3 - 2 * seen);
  return Thin(Mix(ridge.color, lightPaper, 0.45f * down), ridge.opacity * withoutHardEdge);
}

// The y positions of a ridge's edge, with large and small rocks.
class Edge {
 public:
  Edge(const Ridge& ridge, Vec2 size, float unit) {
    for (float x = 0; x <= size.x + 1; x += 1.0f / perUnit) {
      const float large = 5 * Noise(x / 17, 5, ridge.seed), small = 2 * Noise(x / 6, 6, ridge.seed);
      heights.push_back(Crest(ridge, size, x) + (large + small) * unit);
    }
  }

  float operator()(float x) const { return heights[static_cast<int>(x * perUnit)]; }

  float Highest() const { return *std::ranges::min_element(heights); }
  float Lowest() const { return *std::ranges::max_element(heights); }

  // Returns how far the edge falls or rises in one unit, where it is steepest, but at least 1.
  float Steepest() const {
    float steepest = 1;
    for (size_t i = 1; i < heights.size(); ++i)
      steepest = std::max(steepest, perUnit * std::abs(heights[i] - heights[i - 1]));
    return steepest;
  }

 private:
  static constexpr int perUnit = 2;
  std::vector<float> heights;
};

// Returns how steep a ridge is at each unit of the width, positive where it falls to the right. The
// slope is measured from one side of the point to the other, so that small rocks don't count.
std::vector<float> SlopesOf(const Ridge& ridge, Vec2 size, float unit) {
  constexpr float steepest = 1.2f;  // steeper slopes would make the strokes on them too flat
  const float aside = 14 * unit;
  std::vector<float> slopes;
  for (float x = 0; x <= size.x + 1; ++x) {
    const float fall = Crest(ridge, size, x + aside) - Crest(ridge, size, x - aside);
    slopes.push_back(std::clamp(fall / (2 * aside), -steepest, steepest));
  }
  return slopes;
}

// Draws the rocks of a ridge: an ink line along its edge, and strokes that run down its slopes.
void DrawRocks(Brush& brush, const Ridge& ridge, const Edge& edge, float unit, Rect region) {
  const std::vector<float> slopes = SlopesOf(ridge, brush.Size(), unit);
  const auto rocks = [&](float x, float y) {
    constexpr float reach = 95;  // of the strokes, from the edge downwards
    const float down = (y - edge(x)) / unit;
    if (down < 0 || down > reach) return Thin(ridge.color, 0);
    const float slope = slopes[static_cast<int>(x)];
    const float across = x / unit - 0.7f * slope * down;  // stays the same along a stroke
    // The strokes are narrow and long. More than half of the slope stays free of them.
    const float ink = 2 * Noise(across / 5, down / 34, ridge.seed + 6) - 0.35f;
    const float stroke = std::clamp(ink, 0.0f, 1.0f) * std::pow(1 - down / reach, 2.0f);
    const float line = std::clamp(1.6f - down / 2.2f, 0.0f, 1.0f);  // 1 along the edge, 0 below
    const float dark = std::max(0.8f * line, stroke);
    return Thin(Darker(ridge.color, 0.45f), ridge.rocks * dark);
  };
  brush.FillWithin(region, Everywhere(), rocks);
}

}  // namespace

// Paints a chain of mountains, which fades downwards into mist. `unit` is the size of its details.
void PaintRidge(Brush& brush, const Ridge& ridge, float unit) {
  const Vec2 size = brush.Size();
  const Edge edge(ridge, size, unit);
  const float valleys = ridge.base * size.y;          // their y position
  const float depth = 1.15f * ridge.height * size.y;  // of the mist, until it hides everything
  const auto color = [&](float x, float y) {
    // The mist lies in the valleys, so it is nearly as high below a peak as elsewhere.
    const float mist = valleys + 0.3f * (Crest(ridge, size, x) - valleys);  // its upper end
    return MountainColor(ridge, x, y, /*down=*/std::max(0.0f, (y - mist) / depth));
  };
  // The brush skips as many pixels as a shape says that its edge is away, so the mountain must
  // never say too much: a steep slope is much nearer sideways than the height above a point tells.
  // Right at the edge nothing is skipped, and there the height keeps the edge sharp.
  const auto mountain = [&, steepest = edge.Steepest()](float x, float y) {
    const float above = edge(x) - y;
    const bool isNearEdge = std::abs(above) < 2.5f;
    return isNearEdge ? above : above / steepest;
  };
  // The mist is uneven. In some places, it shows the mountain far below its foot.
  const float top = edge.Highest() - 2, foot = edge.Lowest() + 1.8f * depth;
  const Rect region{{0, top}, {size.x, foot - top}};
  brush.FillWithin(region, SafeDistance(mountain), Interpolated(color));
  if (ridge.rocks > 0) DrawRocks(brush, ridge, edge, unit, region);
}

// Paints a ridge whose `base` and `height` are in units, and not in parts of the picture.
void PaintRidgeInUnits(Brush& brush, Ridge ridge, float unit) {
  ridge.base *= 1 / brush.Size().y;
  ridge.height *= 1 / brush.Size().y;
  PaintRidge(brush, ridge, unit);
}
