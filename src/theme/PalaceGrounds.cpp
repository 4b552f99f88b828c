#include "theme/PalaceGrounds.h"

#include <cstdlib>

#include "theme/Brush.h"
#include "theme/Drawing.h"
#include "theme/Landmarks.h"
#include "theme/Palette.h"

namespace {

using namespace Palette;

// Paints the light above some of the buildings: a glow with five sparks in two rows.
void PaintLight(Brush& brush, Rect face) {
  const float unit = face.size.x / 100;
  const Vec2 left{face.min.x, face.Max().y - 90 * unit};  // on the height of the glow's middle
  brush.FillWithin(face, Disc(left + Vec2{50, 0} * unit, 20 * unit), Thin(Rgb(0xffe9a8), 0.55f),
                   /*softness=*/26 * unit);
  for (const Vec2 spark : {Vec2{22, -10}, {36, -1}, {50, -10}, {64, -1}, {78, -10}})
    brush.FillWithin(face, Disc(left + spark * unit, 2 * unit), lightPaper, /*softness=*/2 * unit);
}

}  // namespace

// Paints a building of the player's palace, or the light above one. Returns false if none has this
// name.
bool PaintPalaceBuilding(Brush& brush, std::string_view name) {
  const Vec2 size = brush.Size();
  const Rect face{{size.x * 0.09f, 0}, {size.x * 0.82f, size.y * 0.84f}};  // leaves a margin
  if (name == "lingguang")
    PaintLight(brush, face);
  else if (name == "wanxianlou")  // it also stands on islands, which are seen from above
    PaintLandmark(brush, "tower", size * Vec2{0.5f, 0.8f}, /*height=*/size.y * 0.7f);
  else
    return PaintListed(brush, "palace", name, face);
  return true;
}

// Returns how bright the Milky Way is at a point of the sky, whose corners are 0,0 and 1,1. It
// crosses the sky diagonally, as a band of light with dark dust in its middle. `bend` moves it.
static float MilkyWayAt(Vec2 point, float bend) {
  constexpr float halfWidth = 0.17f;
  const float below = point.y - 0.40f + 0.55f * (point.x - 0.5f);  // its middle rises to the right
  const float away = below / halfWidth + bend, along = point.x - 0.4f * point.y;
  const float folds = Cloud(5 * along + bend, 1.6f * away, /*seed=*/9);
  const float glow = std::exp(-away * away) * (0.50f + 0.45f * folds);
  const float dust = std::exp(-7 * away * away) * (0.45f + 0.9f * folds);  // in a narrower band
  return glow - 0.6f * dust;
}

// Paints the dark sky, and the Milky Way in it.
static void PaintMilkyWay(Brush& brush, float unit) {
  const Vec2 size = brush.Size();
  brush.Fill(Everywhere(), Interpolated([=](float x, float y) {
               const Vec2 at{x / size.x, y / size.y};
               const float bend = 0.3f * Noise(x / unit / 230, y / unit / 230, /*seed=*/3);
               const float light = MilkyWayAt(at, bend);
               const Color air = Mix(Rgb(0x0d1524), Rgb(0x30465c), at.y);  // paler downwards
               const Color stars =
                   Mix(Rgb(0x7d98b4), Rgb(0xe9dcc4), std::clamp(1.4f * light, 0.0f, 1.0f));
               return Mix(air, stars, std::clamp(light, 0.0f, 0.7f));
             }));
}

// Paints the night sky with many faint stars, and a few bright ones, which have a glow.
void PaintStars(Brush& brush) {
  const Vec2 size = brush.Size();
  const float unit = std::min(size.x, size.y) / 640;
  PaintMilkyWay(brush, unit);
  // Returns a number from 0 to 1. At whole numbers, the noise is random.
  const auto chance = [](int star, int seed) { return (Noise(star, 0, seed) + 1) / 2; };
  const int stars = static_cast<int>(size.x * size.y / (2600 * unit * unit));
  for (int i = 0; i < stars; ++i) {
    const Vec2 star = size * Vec2{chance(i, /*seed=*/21), chance(i, /*seed=*/22)};
    const float brightness = std::pow(chance(i, /*seed=*/23), 7.0f);  // mostly near 0
    const float radius = (0.6f + 1.6f * brightness) * unit;
    if (brightness > 0.4f)
      brush.FillDisc(star, 2 * radius, Thin(Rgb(0xbcd3ec), 0.3f), /*softness=*/14 * unit);
    brush.FillDisc(star, radius, Thin(Rgb(0xfff6dc), 0.4f + 0.6f * brightness), /*softness=*/unit);
  }
}

// Paints a spring of spiritual energy, from which light rises. `level` is from "1" to "4".
void PaintSpring(Brush& brush, std::string_view level) {
  constexpr const char* waters[] = {"#8fb7a8", "#4f9fb0", "#8a6cc0", "#d9a53a"};
  const int number = std::clamp(std::atoi(std::string(level).c_str()), 1, 4);
  PaintDrawing(brush, "places/spring", brush.Whole(), {{"water", waters[number - 1]}});
}
