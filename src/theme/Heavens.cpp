#include "theme/Heavens.h"

#include <fmt/format.h>

#include "theme/Brush.h"
#include "theme/Drawing.h"
#include "theme/Layer.h"
#include "theme/Palette.h"
#include "theme/Wash.h"
#include "theme/Words.h"

void PaintWhiteCloud(Brush& brush, std::string_view number) {
  PaintDrawing(brush, NumberIn(number) % 2 ? "places/cloud" : "places/long-cloud", brush.Whole());
}

void PaintThundercloud(Brush& brush, std::string_view number) {
  const Inks inks{{"body", "#59606c"}, {"shadow", "#2b3038"}, {"line", "#14181d"}};
  PaintDrawing(brush, NumberIn(number) % 3 ? "places/cloud" : "places/long-cloud", brush.Whole(),
               inks);
}

void PaintBolt(Brush& brush, std::string_view number) {
  constexpr int drawings = 4;
  PaintDrawing(brush, fmt::format("spells/bolt{}", 1 + NumberIn(number) % drawings), brush.Whole());
}

// Paints a row of fires, each as wide as high, or a little closer together. They fade into the
// ground and towards both sides, so that they don't end in straight lines.
void PaintFlames(Brush& brush) {
  const auto [width, height] = brush.Size();
  const int fires = static_cast<int>(std::ceil(width / height));
  const float distance = width / fires;
  Layer layer(brush);
  Brush onLayer = layer.Painter();
  for (int i = 0; i < fires; ++i)
    PaintDrawing(onLayer, "spells/fire", SquareAround({(i + 0.5f) * distance, height / 2}, height));
  brush.Fill(Everywhere(), [&, width = width, height = height](float x, float y) {
    const float fromGround = (height - y) / (0.15f * height);
    const float fromSide = std::min(x, width - x) / (0.1f * height);
    return Palette::Faded(layer.At({x, y}), Eased(fromGround) * Eased(fromSide));
  });
}
