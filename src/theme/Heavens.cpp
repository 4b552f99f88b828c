#include "theme/Heavens.h"

#include <fmt/format.h>

#include "theme/Backdrop.h"
#include "theme/Brush.h"
#include "theme/Drawing.h"
#include "theme/Palette.h"
#include "theme/Ridges.h"
#include "theme/Wash.h"

using namespace Palette;

static int Number(std::string_view text) {
  return std::atoi(std::string(text).c_str());
}

// Paints the mountains of a sect, one behind the other. The page puts its halls on their edges.
void PaintSectMountain(Brush& brush) {
  PaintBackdrop(brush, "sunrise");
  // The y positions of the halls, from the middle of the picture. On the last mountain is none.
  constexpr float halls[] = {-206, -58, 90, 238, 394, 560};
  const float height = brush.Size().y;
  for (int i = 0; i < 6; ++i) {
    const Ridge mountain{.base = 0.5f + halls[i] / height,
                         .height = 95 / height,
                         .width = 0.24f,
                         .color = Mix(Rgb(0x7f8d87), Rgb(0x2c3836), i / 5.0f),  // near ones darker
                         .opacity = 0.9f,
                         .seed = 44 + 7 * i,
                         .rocks = 0.5f};
    PaintRidge(brush, mountain, /*unit=*/1);
  }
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
