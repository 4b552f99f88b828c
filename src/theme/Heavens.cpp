#include "theme/Heavens.h"

#include <fmt/format.h>

#include "theme/Brush.h"
#include "theme/Drawing.h"

static int Number(std::string_view text) {
  return std::atoi(std::string(text).c_str());
}

void PaintWhiteCloud(Brush& brush, std::string_view number) {
  PaintDrawing(brush, Number(number) % 2 ? "places/cloud" : "places/long-cloud", brush.Whole());
}

void PaintThundercloud(Brush& brush, std::string_view number) {
  const Inks inks{{"body", "#59606c"}, {"shadow", "#2b3038"}, {"line", "#14181d"}};
  PaintDrawing(brush, Number(number) % 3 ? "places/cloud" : "places/long-cloud", brush.Whole(),
               inks);
}

void PaintBolt(Brush& brush, std::string_view number) {
  constexpr int drawings = 4;
  PaintDrawing(brush, fmt::format("spells/bolt{}", 1 + Number(number) % drawings), brush.Whole());
}

// Paints fires side by side, which overlap a little.
void PaintFlames(Brush& brush) {
  const auto [width, height] = brush.Size();
  const int fires = std::max(1, static_cast<int>(width / height));
  for (int i = 0; i < fires; ++i) {
    const float middle = width * (i + 0.5f) / fires;
    PaintDrawing(brush, "spells/fire",
                 RectAround({middle, height / 2}, Vec2{0.55f, 0.5f} * height));
  }
}
