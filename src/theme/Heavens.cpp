#include "theme/Heavens.h"

#include <fmt/format.h>

#include "theme/Brush.h"
#include "theme/Drawing.h"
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

// Paints a row of fires, each as wide as high, or a little closer together.
void PaintFlames(Brush& brush) {
  const auto [width, height] = brush.Size();
  const int fires = static_cast<int>(std::ceil(width / height));
  const float distance = width / fires;
  for (int i = 0; i < fires; ++i)
    PaintDrawing(brush, "spells/fire", SquareAround({(i + 0.5f) * distance, height / 2}, height));
}
