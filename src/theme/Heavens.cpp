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

// Paints one of the clouds that gather on the page on which a player must withstand lightning. So
// that they fit together, each is cut out of a picture of the whole storm: an oval part, which
// fades towards its edge. `file` is this picture, such as "lit-storm". `place` is where the cloud
// is on the page: in "-120 600", its middle is 120 left of the page's middle, and its lower edge is
// 600 above that of the page.
void PaintPartOfStorm(Brush& brush, const char* file, std::string_view place) {
  constexpr Vec2 page{640, 1440};  // The whole storm fills it.
  const auto [right, up] = SplitAtSpace(place);
  const Vec2 cloud = brush.Size();
  const Vec2 leftTop{page.x / 2 + NumberIn(right) - cloud.x / 2, page.y - NumberIn(up) - cloud.y};
  Layer layer(brush);
  Brush onLayer = layer.Painter();
  PaintFile(onLayer, fmt::format("backdrops/{}.jpg", file), {Vec2{} - leftTop, page});
  const Vec2 middle = cloud * 0.5f;
  brush.Fill(Everywhere(), [&](float x, float y) {
    const float fromMiddle = std::hypot(x / middle.x - 1, y / middle.y - 1);  // 1 at the edges
    constexpr float fadingPart = 0.6f;  // of the way from the middle to the edge
    const float opacity = SmoothStep((1 - fromMiddle) / fadingPart);
    return Palette::WithOpacityTimes(layer.At({x, y}), opacity);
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
