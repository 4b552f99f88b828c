#include "theme/Heavens.h"

#include <fmt/format.h>

#include "theme/Brush.h"
#include "theme/Drawing.h"
#include "theme/Layer.h"
#include "theme/Palette.h"
#include "theme/PictureFile.h"
#include "theme/Wash.h"
#include "theme/Words.h"

void PaintWhiteCloud(Brush& brush, std::string_view number) {
  PaintDrawing(brush, NumberIn(number) % 2 ? "places/cloud" : "places/long-cloud", brush.Whole());
}

// Paints a round part of the storm over a tribulation, which fades towards its edges. `file` is one
// of its pictures, such as "lit-storm". `place` is where the part is on the page: in "-120 600",
// its middle is 120 left of the page's middle, and its lower edge is 600 above that of the page.
void PaintPartOfStorm(Brush& brush, const char* file, std::string_view place) {
  constexpr Vec2 storm{640, 1440};
  const auto [right, up] = SplitAtSpace(place);
  const Vec2 part = brush.Size();
  const Vec2 leftTop{storm.x / 2 + NumberIn(right) - part.x / 2, storm.y - NumberIn(up) - part.y};
  Layer layer(brush);
  Brush onLayer = layer.Painter();
  PaintFile(onLayer, fmt::format("backdrops/{}.jpg", file), {Vec2{} - leftTop, storm});
  const Vec2 middle = part * 0.5f;
  brush.Fill(Everywhere(), [&](float x, float y) {
    const float fromMiddle = std::hypot(x / middle.x - 1, y / middle.y - 1);  // 1 at the edges
    constexpr float fading = 0.6f;
    return Palette::WithOpacityTimes(layer.At({x, y}), SmoothStep((1 - fromMiddle) / fading));
  });
}

void PaintBolt(Brush& brush, std::string_view number) {
  constexpr int drawings = 6;
  PaintDrawing(brush, fmt::format("spells/bolt{}", 1 + NumberIn(number) % drawings), brush.Whole());
}

// Paints a row of fires, each in a square as high as the picture. So that they fill its width, the
// squares overlap a little. Near the lower edge and both sides, the fires fade to nothing, so that
// they don't end in straight lines.
void PaintFlames(Brush& brush) {
  const float width = brush.Size().x, height = brush.Size().y;
  const int fires = static_cast<int>(std::ceil(width / height));
  const float toNextFire = width / fires;
  Layer layer(brush);
  Brush onLayer = layer.Painter();
  for (int i = 0; i < fires; ++i) {
    const Vec2 middle{(i + 0.5f) * toNextFire, height / 2};
    PaintDrawing(onLayer, "spells/fire", SquareAround(middle, height));
  }
  const float fadingBelow = 0.15f * height, fadingAtSides = 0.1f * height;
  brush.Fill(Everywhere(), [&](float x, float y) {
    const float toLowerEdge = height - y, toSide = std::min(x, width - x);
    const float opacity =
        SmoothStep(toLowerEdge / fadingBelow) * SmoothStep(toSide / fadingAtSides);
    return Palette::WithOpacityTimes(layer.At({x, y}), opacity);
  });
}
