#include "land/Sights.h"

#include "land/Field.h"
#include "theme/Layer.h"
#include "theme/Mask.h"
#include "theme/Palette.h"
#include "theme/Wash.h"

using namespace Palette;

namespace {

uint8_t BrightnessOf(Color color) {
  return std::max({color.r, color.g, color.b});
}

// Returns how a colour looks through haze. Its brightness comes nearer to that of the haze, so that
// dark lines get much lighter, and then all of it gets paler.
Color SeenThrough(Color haze, Color color) {
  constexpr int darkest = 3;  // a divisor, never 0
  const float brightness = std::max<int>(BrightnessOf(color), darkest);
  const float change = std::pow(BrightnessOf(haze) / brightness, 0.4f);
  const auto changed = [=](uint8_t light) {
    return static_cast<uint8_t>(std::min(255.0f, light * change));
  };
  color = {changed(color.r), changed(color.g), changed(color.b)};
  const auto grey = static_cast<uint8_t>(0.3f * color.r + 0.59f * color.g + 0.11f * color.b);
  const Color weaker = Mix(color, {grey, grey, grey}, 0.2f);
  return Mix(weaker, haze, 0.25f);
}

// Returns how strong the haze is at a point. The edges of the clear areas are soft.
float StrengthAt(const Haze& haze, Vec2 point) {
  float strength = haze.strength;
  for (const auto& [middle, half] : haze.clear) {
    const float away = PartOfOval(point, middle, half);  // 1 on the edge of the area
    strength = std::min(strength, SmoothStep((away - 0.8f) / 0.4f));
  }
  return strength;
}

// Paints a soft shadow at the foot of what stands on the ground. Its upper parts throw none, since
// what is behind them is far away.
void PaintShadowOnGround(Brush& brush, const Layer& sight, Rect onMap) {
  constexpr float ground = 240, highest = 150;  // heights on the layer
  for (const auto& [blur, opacity] : {std::pair{16.0f, 0.4f}, std::pair{5.0f, 0.45f}}) {
    Mask shadow = sight.BlurredSolidShape(/*moved=*/{blur / 3, blur / 4}, blur);
    const float scale = brush.PixelsPerUnit();
    shadow.FadeOut(Vec2{0, ground} * scale, Vec2{0, highest} * scale);
    const Vec2 corner = onMap.min * scale;
    shadow.MoveBy(static_cast<int>(corner.x), static_cast<int>(corner.y));
    brush.FillMask(shadow, [=](int, int) { return WithOpacity(Rgb(0x35503f), opacity); });
  }
}

// Draws a bold contour around all that stands on the ground, so that it is clearer than the
// scenery.
void PaintContour(Brush& brush, const Layer& sight, Rect onMap) {
  const Mask blurred = sight.BlurredSolidShape(/*moved=*/{}, /*blur=*/3.4f);
  brush.FillRect(onMap, [&](float x, float y) {
    const float cover = blurred.At((Vec2{x, y} - onMap.min) * brush.PixelsPerUnit());
    const float isNear = SmoothStep((cover - 0.24f) / 0.1f);
    const float isOutside = SmoothStep((0.62f - cover) / 0.1f);  // not between stems of bamboo
    return WithOpacity(Rgb(0x2d2730), isNear * isOutside);
  });
}

// Returns whether a colour is that of a cloud.
bool IsCloud(Color color) {
  return std::min({color.r, color.g, color.b}) > 185;
}

// Returns whether there is a step down where the lower edge goes on in this direction. Then what is
// above the edge hangs over the ground, such as the crown of a tree beside its trunk.
bool EndsInStepDown(const std::vector<float>& edge, int from, int direction) {
  constexpr float leastStep = 3;
  const int end = direction > 0 ? static_cast<int>(edge.size()) - 1 : 0;
  for (int x = from; x != end; x += direction) {
    const float step = edge[x + direction] - edge[x];
    if (std::abs(step) > leastStep) return step > 0;
  }
  return false;
}

// Returns points along the lower edge of what is on a layer, as places on the map. It leaves out
// slopes that are far behind the place, clouds, and what hangs over the ground.
std::vector<Vec2> LowerEdge(const Layer& sight, Rect onMap) {
  constexpr float highest = 212;  // the height on the layer
  std::vector<float> edge;        // its height in each column
  for (float x = 0; x < onMap.size.x; ++x) {
    float y = onMap.size.y - 1;
    while (y > highest && sight.OpacityAt({x, y}) < 0.9f) --y;
    edge.push_back(y);
  }
  std::vector<Vec2> points;
  constexpr int spacing = 7;
  for (int x = 0; x < static_cast<int>(edge.size()); x += spacing) {
    const Vec2 point{static_cast<float>(x), edge[x]};
    constexpr Vec2 aboveContour{0, -6};
    const bool isOnGround = point.y > highest && !IsCloud(sight.At(point + aboveContour)) &&
                            !EndsInStepDown(edge, x, -1) && !EndsInStepDown(edge, x, 1);
    if (isOnGround) points.push_back(onMap.min + point);
  }
  return points;
}

}  // namespace

// What is far away, at the top of the picture, gets paler than what is near.
void SpreadHaze(Bitmap& picture, float pixelsPerUnit, const Haze& haze) {
  const Color farAway = Mix(haze.color, Rgb(0xf4f5ee), 0.6f);
  ForEachInParallel(picture.height, [&](int row) {
    const float distance = 1 - static_cast<float>(row) / static_cast<float>(picture.height);
    for (int column = 0; column < picture.width; ++column) {
      const Vec2 point = Vec2{1.0f * column, 1.0f * row} * (1 / pixelsPerUnit);
      const float strength = StrengthAt(haze, point);
      Color& color = picture.At(column, row);
      color = Mix(color, SeenThrough(haze.color, color), strength);
      color = Mix(color, farAway, 0.2f * strength * distance);
    }
  });
}

// The drawings in sights/land are all equally large, in units of the map. Their point 0 0 is on the
// ground above the name of the place.
std::vector<Vec2> PaintSight(Brush& brush, const Place& place, const Options& options) {
  constexpr Vec2 toGround{0, 24};
  constexpr Rect box{{-160, -240}, {320, 300}};
  const Rect onMap{place.middle + toGround + box.min, box.size};
  Layer sight(brush, box.size);
  Brush onLayer = sight.Painter();
  PaintDrawingFromList(onLayer, "sights/land", place.name, onLayer.Whole(), View::Whole, options);
  PaintShadowOnGround(brush, sight, onMap);
  PaintContour(brush, sight, onMap);
  brush.FillRect(onMap, [&](float x, float y) { return sight.At(Vec2{x, y} - onMap.min); });
  return LowerEdge(sight, onMap);
}
