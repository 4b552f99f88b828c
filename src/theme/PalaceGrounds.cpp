#include "theme/PalaceGrounds.h"

#include <cstdlib>

#include "theme/Drawing.h"
#include "theme/Landmarks.h"
#include "theme/Palette.h"
#include "theme/Sheet.h"

namespace {

using namespace Palette;

// Paints the light above some of the buildings.
void PaintLight(const Sheet& sheet) {
  sheet.Spot({50, 60}, 20, Thin(Rgb(0xffe9a8), 0.55f), 26);
  for (int i = 0; i < 5; ++i)
    sheet.Spot({22.0f + 14 * float(i), 50.0f + 9 * float(i % 2)}, 2, lightPaper, 2);
}

// Paints an oval pool between stones. `half` is half of its width.
void PaintPool(Brush& brush, Vec2 middle, float half, Color water, int seed) {
  const auto oval = [=](float scale) {
    const float wide = half * scale, deep = half * scale * 0.62f;
    return [=](float x, float y) {  // the distance from its edge, negative inside
      return (std::hypot((x - middle.x) / wide, (y - middle.y) / deep) - 1) * half;
    };
  };
  const auto stone = [=](float x, float y) {  // darker at the front
    const float dark = (y - middle.y) / half + 0.5f + 0.3f * Noise(x / 9, y / 9, 4);
    return Mix(Rgb(0x8d968c), Rgb(0x4a5552), dark);
  };
  const auto ripples = [=](float x, float y) {  // white in the middle
    const float away = std::hypot(x - middle.x, y - middle.y) / half;
    return Mix(lightPaper, water, away * 1.5f + 0.3f * Cloud(x / 16, y / 8, seed));
  };
  brush.Fill(Rough(oval(1.08f), 2.5f, seed), Soft(stone));
  brush.Fill(oval(0.82f), Soft(ripples));
}

}  // namespace

// Paints a building of the player's palace, or the light above one. Returns false if none has this
// name.
bool PaintPalaceBuilding(Brush& brush, std::string_view name) {
  const Vec2 size = brush.Size();
  const Rect face{{size.x * 0.09f, 0}, {size.x * 0.82f, size.y * 0.84f}};  // leaves a margin
  if (name == "lingguang")
    PaintLight({brush, face});
  else if (name == "wanxianlou")  // it also stands on islands, which are seen from above
    PaintTower(brush, {size.x / 2, size.y * 0.8f}, size.y * 0.7f, /*storeys=*/5);
  else
    return PaintListed(brush, "palace", name, face);
  return true;
}

void PaintStars(Brush& brush) {
  const Vec2 size = brush.Size();
  brush.Fill(Everywhere(), Soft([size](float x, float y) {
               const float away =  // from the Milky Way, which crosses the sky diagonally
                   (x / size.x - y / size.y) * 2.2f + 0.5f * Cloud(x / 160, y / 160, 3);
               const float light = std::max(0.0f, 1 - away * away * 3);
               return Mix(Mix(Rgb(0x141a33), Rgb(0x2a2350), y / size.y), Rgb(0x8a7fb8),
                          light * (0.45f + 0.4f * Cloud(x / 40, y / 40, 9)));
             }));
  constexpr float areaPerStar = 1500;
  for (int i = 0; i < int(size.x * size.y / areaPerStar); ++i) {
    const Vec2 at{(Noise(float(i) * 1.3f, 0, 21) + 1) / 2 * size.x,
                  (Noise(float(i) * 1.9f, 5, 22) + 1) / 2 * size.y};
    const float radius = 0.6f + 0.9f * std::abs(Noise(float(i), 7, 23));
    brush.FillWithin({at - Vec2{3, 3}, {6, 6}}, Disc(at, radius), Rgb(0xfff6dc), 1);
  }
}

// Paints a spring of spiritual energy, from which light rises. `level` is from "1" to "4".
void PaintSpring(Brush& brush, std::string_view level) {
  constexpr Color waters[] = {Rgb(0x8fb7a8), Rgb(0x4f9fb0), Rgb(0x8a6cc0), Rgb(0xd9a53a)};
  const int number = std::clamp(std::atoi(std::string(level).c_str()), 1, 4);
  const Color water = waters[number - 1];
  const Vec2 size = brush.Size(), middle{size.x / 2, size.y * 0.7f};
  const float half = size.x * 0.42f;  // of the pool's width
  PaintPool(brush, middle, half, water, /*seed=*/number);
  const float high = size.y * (0.16f + 0.09f * float(number));  // of the light
  const Rect beam{{middle.x - half * 0.3f, middle.y - high}, {half * 0.6f, high}};
  brush.Fill(Box(beam, half * 0.2f), Thin(Mix(water, lightPaper, 0.6f), 0.5f), half * 0.3f);
  for (int i = 0; i < 2 * number; ++i) {  // sparks in the light
    const float across = half * 0.7f * Noise(float(i) * 1.7f, 1, 5);
    const float up = high * (0.3f + 0.35f * float(i % 3));
    brush.Fill(Disc({middle.x + across, middle.y - up}, 1.8f), lightPaper, 1);
  }
}
