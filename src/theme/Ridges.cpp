#include "theme/Ridges.h"

#include "theme/Brush.h"
#include "theme/Landscape.h"
#include "theme/Palette.h"

using namespace Palette;

// Returns the y position of a ridge's edge at x. PaintRidge adds small rocks to this edge.
float Crest(const Ridge& ridge, Vec2 size, float x) {
  // Broad mountains carry narrow peaks. Powers of the noise make both steep, and valleys flat.
  const float wave = (Noise(x / (ridge.width * size.x), 0, ridge.seed) + 1) / 2;
  const float peak = (Noise(x / (ridge.width * size.x * 0.33f), 3, ridge.seed) + 1) / 2;
  const float side = 2 * x / size.x - 1;                      // from -1 to 1
  const float valley = 1 - ridge.valley * (1 - side * side);  // lowers the middle of the ridge
  const float rise = ridge.height * (0.75f * wave * wave + 0.6f * peak * peak * peak) * valley;
  return (ridge.top - rise) * size.y;
}

namespace {

// Returns the colour of a mountain, which fades into mist. `part` is 0 at its top, 1 at its foot.
Color MountainColor(const Ridge& ridge, float x, float y, float part) {
  const float wisps = 0.16f * Noise(x / 120, y / 24, ridge.seed + 1) +
                      0.07f * Noise(x / 50, y / 11, ridge.seed + 2);  // mist lies in flat layers
  const float seen = std::clamp(1 - part + 3 * part * wisps, 0.0f, 1.0f);  // 0 in thick mist
  const float strength = ridge.strength * seen * seen * (3 - 2 * seen);    // without a hard edge
  return Thin(Mix(ridge.color, lightPaper, part * 0.45f), strength);
}

// Draws the rocks of a ridge: an ink line along its edge, and strokes that run down its slopes.
void DrawRocks(Brush& brush, const Ridge& ridge, float unit, Rect region, auto crest) {
  const Vec2 size = brush.Size();
  constexpr float reach = 95;  // of the strokes, from the edge downwards
  std::vector<float> slopes;   // of each column; positive where the ridge falls to the right
  for (float x = 0; x <= size.x + 1; ++x) {
    const float near = 14 * unit;
    slopes.push_back((Crest(ridge, size, x + near) - Crest(ridge, size, x - near)) / near / 2);
  }
  const auto rocks = [&](float x, float y) {
    const float down = (y - crest(x)) / unit;
    if (down < 0 || down > reach) return Thin(ridge.color, 0);
    const float slope = std::clamp(slopes[static_cast<int>(x)], -1.2f, 1.2f);
    const float across = x / unit - 0.7f * slope * down;  // stays the same along a stroke
    const float stroke = 2 * Noise(across / 5, down / 34, ridge.seed + 6) - 0.35f;
    const float faded = 1 - down / reach, line = std::clamp(1.6f - down / 2.2f, 0.0f, 1.0f);
    const float dark = std::max(0.8f * line, std::clamp(stroke, 0.0f, 1.0f) * faded * faded);
    return Thin(Darker(ridge.color, 0.45f), ridge.strokes * dark);
  };
  brush.FillWithin(region, Everywhere(), rocks);
}

}  // namespace

// Paints a chain of mountains, which fades downwards into mist. `unit` is the size of its details.
void PaintRidge(Brush& brush, const Ridge& ridge, float unit) {
  const Vec2 size = brush.Size();
  constexpr int crestsPerUnit = 2;
  std::vector<float> crests;  // the y positions of the edge, with large and small rocks
  for (float x = 0; x <= size.x + 1; x += 1.0f / crestsPerUnit) {
    const float large = Noise(x / 17, 5, ridge.seed) * 5, small = Noise(x / 6, 6, ridge.seed) * 2;
    crests.push_back(Crest(ridge, size, x) + (large + small) * unit);
  }
  const auto [highest, lowest] = std::ranges::minmax_element(crests);  // y grows downwards
  const auto crest = [&](float x) { return crests[static_cast<int>(x * crestsPerUnit)]; };
  if (ridge.pagoda > 0) {
    // It stands on a terrace, for which the peak is cut off.
    const float x = ridge.pagoda * size.x, half = 15 * unit;
    const float terrace = std::max(crest(x - half), crest(x + half));
    for (float at = x - 2 * half; at < x + 2 * half; at += 1.0f / crestsPerUnit) {
      float& edge = crests[static_cast<int>(at * crestsPerUnit)];
      edge = std::max(edge, terrace);
    }
    PaintPagoda(brush, {x, terrace - 3}, 66 * unit, Rgb(0x6d7a74));
  }
  // The mist lies in the valleys, so it is nearly as high below a peak as elsewhere.
  const float valley = ridge.top * size.y, toFoot = ridge.height * size.y * 1.15f;
  const auto color = [&](float x, float y) {
    const float mist = valley + 0.3f * (Crest(ridge, size, x) - valley);  // its upper end
    return MountainColor(ridge, x, y, std::max(0.0f, (y - mist) / toFoot));
  };
  float steepest = 1;  // how far the edge falls in one unit
  for (size_t i = 1; i < crests.size(); ++i)
    steepest = std::max(steepest, crestsPerUnit * std::abs(crests[i] - crests[i - 1]));
  // Returns how far a point is from the edge. The brush skips the next points within this distance.
  // A steep slope is much nearer sideways than below.
  const auto mountain = [&](float x, float y) {
    const float above = crest(x) - y;
    const bool isOnEdge = std::abs(above) < 2.5f;  // dividing it would make the edge look blurred
    return isOnEdge ? above : above / steepest;
  };
  // The mist of MountainColor is uneven. In some places, it shows the mountain below the foot.
  const float toLowestRock = 1.8f * toFoot;
  const Rect region{{0, *highest - 2}, {size.x, *lowest + toLowestRock - *highest + 2}};
  brush.FillWithin(region, TrueDistance(mountain), Interpolated(color));
  if (ridge.strokes > 0) DrawRocks(brush, ridge, unit, region, crest);
}

// Paints a ridge whose `top` and `height` are in units, and not in parts of the picture.
void PaintRidgeInUnits(Brush& brush, Ridge ridge, float unit) {
  ridge.top *= 1 / brush.Size().y;
  ridge.height *= 1 / brush.Size().y;
  PaintRidge(brush, ridge, unit);
}
