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

// Paints the night sky. The Milky Way crosses it diagonally, with dark dust in its middle.
void PaintStars(Brush& brush) {
  const Vec2 size = brush.Size();
  const float unit = std::min(size.x, size.y) / 640;
  brush.Fill(Everywhere(), Soft([=](float x, float y) {
               const float bend = 0.3f * Noise(x / unit / 230, y / unit / 230, /*seed=*/3);
               const float line = 0.55f * (x / size.x - 0.5f) + y / size.y - 0.40f;
               const float away = line / 0.17f + bend;  // from the middle of the Milky Way
               const float along = x / size.x - 0.4f * y / size.y;
               const float folds = Cloud(5 * along + bend, 1.6f * away, /*seed=*/9);
               const float dust = std::exp(-7 * away * away) * (0.45f + 0.9f * folds);
               const float light = std::exp(-away * away) * (0.50f + 0.45f * folds) - 0.6f * dust;
               const Color air = Mix(Rgb(0x0d1524), Rgb(0x30465c), y / size.y);
               return Mix(air, Mix(Rgb(0x7d98b4), Rgb(0xe9dcc4), 1.4f * light),
                          std::clamp(light, 0.0f, 0.7f));
             }));
  // At whole numbers, the noise is random.
  const auto chance = [](int star, int seed) { return (Noise(star, 0, seed) + 1) / 2; };
  const int stars = static_cast<int>(size.x * size.y / (2600 * unit * unit));
  for (int i = 0; i < stars; ++i) {  // many faint ones, and few bright ones with a glow
    const Vec2 at{chance(i, 21) * size.x, chance(i, 22) * size.y};
    const float bright = std::pow(chance(i, 23), 7.0f), radius = (0.6f + 1.6f * bright) * unit;
    const Rect region{at - Vec2{12, 12} * unit, Vec2{24, 24} * unit};
    if (bright > 0.4f)
      brush.FillWithin(region, Disc(at, 2 * radius), Thin(Rgb(0xbcd3ec), 0.3f), 14 * unit);
    brush.FillWithin({at - Vec2{4, 4} * unit, Vec2{8, 8} * unit}, Disc(at, radius),
                     Thin(Rgb(0xfff6dc), 0.4f + 0.6f * bright), unit);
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
