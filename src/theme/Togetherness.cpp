#include "theme/Togetherness.h"

#include "theme/Brush.h"
#include "theme/Drawing.h"
#include "theme/Grounds.h"
#include "theme/Landmarks.h"
#include "theme/Landscape.h"
#include "theme/PalaceGrounds.h"
#include "theme/Palette.h"
#include "theme/Ridges.h"

using namespace Palette;

namespace {

void PaintFrame(Brush& brush, Color color) {
  brush.Fill(Rough(Outline(Box(brush.Whole(3), 5), 2.5f), 0.4f), color);
}

}  // namespace

constexpr Ridge darkMountains[] = {
    // base, height, width, colour, opacity, seed, gap, pagoda, rocks
    {0.74f, 0.10f, 0.24f, Rgb(0x4a6078), 0.85f, 91},
    {0.82f, 0.13f, 0.22f, Rgb(0x2c3d52), 0.95f, 94, 0.4f, 0, 0.4f}};

// Paints a meadow at night, `depth` high, on which two people can stand, with a pine at its side.
static void PaintNightMeadow(Brush& brush, float depth) {
  const Vec2 size = brush.Size();
  const auto edge = [=](float x) {          // its far edge, which is highest in the middle
    const float side = 2 * x / size.x - 1;  // from -1 to 1
    const float bumps = 5 * Noise(x / 50, 0, /*seed=*/215);
    return size.y - depth + bumps - 12 * side * side;
  };
  const auto grass = [=](float x, float y) {  // darker downwards
    const float down = (y - edge(x)) / depth;
    const float patches = 0.2f * Cloud(x / 90, y / 20, /*seed=*/216);
    const float dark = std::clamp(1.4f * down + patches, 0.0f, 1.0f);
    return Mix(Rgb(0x4b6270), Rgb(0x0f1722), dark);
  };
  brush.Fill(Below(edge), Interpolated(grass), /*softness=*/1.5f);
  constexpr int tufts = 18;
  for (int i = 0; i < tufts; ++i) {  // along the far edge
    const float x = size.x * (i + 0.8f * Random(i, /*seed=*/217)) / (tufts - 1);
    const float height = 22 + 10 * Random(i, /*seed=*/218);
    PaintTuft(brush, {x, edge(x) + 4}, height, Rgb(0x22303e), /*seed=*/i);
  }
  PaintCrookedPine(brush, {size.x * 0.97f, edge(size.x) + 22}, /*height=*/1.2f * depth);
}

// Paints the night sky over dark mountains, and a meadow before them.
void PaintStarryNight(Brush& brush) {
  const Vec2 size = brush.Size();
  PaintStars(brush);
  // Haze, which hides low stars. It begins at 64 % of the height, and gets thick quickly.
  brush.Fill(Everywhere(), Interpolated([size](float, float y) {
               return Thin(Rgb(0x2c4158), std::clamp(12 * y / size.y - 7.7f, 0.0f, 1.0f));
             }));
  for (const Ridge& mountains : darkMountains) PaintRidge(brush, mountains, /*unit=*/1);
  PaintNightMeadow(brush, /*depth=*/std::min(250.0f, 0.3f * size.y));
  const Rect land{{0, size.y * 0.5f}, {size.x, size.y * 0.5f}};
  brush.FillWithin(land, Everywhere(), Interpolated([size](float, float y) {  // darker downwards
                     return Thin(Rgb(0x14233a), std::clamp(2 * y / size.y - 1, 0.0f, 0.3f));
                   }));
}

// Paints a white star with four points and a glow.
void PaintStar(Brush& brush) {
  const Vec2 middle = brush.Size() * 0.5f;
  const float radius = std::min(middle.x, middle.y);
  // Returns about how far a point is from the edge, negative inside. The sides curve inwards
  // because of the roots. Without them, this would be a rhombus.
  const auto fourPoints = [=](float x, float y) {
    const float dx = std::abs(x - middle.x) / radius, dy = std::abs(y - middle.y) / radius;
    return (std::sqrt(dx) + std::sqrt(dy) - 0.95f) * radius * 0.5f;
  };
  brush.Fill(Disc(middle, radius * 0.3f), Thin(Rgb(0xbcd0ff), 0.55f), radius * 1.2f);
  brush.Fill(fourPoints, Rgb(0xfffbe8), 1.5f);
  brush.Fill(Disc(middle, radius * 0.24f), Rgb(0xffffff), 2);
}

// Paints a padlock in the shape of a heart. If `state` is "broken", it is grey and has a crack.
void PaintHeartLock(Brush& brush, std::string_view state) {
  const Inks broken{{"gold", "#8b8478"}, {"broken", "ink"}};
  PaintDrawing(brush, "places/heart-lock", brush.Whole(), state == "broken" ? broken : Inks{});
}

// Paints a picture of the place, in a frame in the colour of its quality.
void PaintOuting(Brush& brush, std::string_view words) {
  const std::string_view place = words.substr(std::min(words.size(), words.find(' ') + 1));
  PaintListed(brush, "places", place, brush.Whole(/*inset=*/3));
  PaintFrame(brush, PigmentOf(words));
}

// Paints letter paper with the name of a poem, from top to bottom, and a red seal. `words` are its
// quality and its name, for example "3 将进酒".
void PaintPoem(Brush& brush, std::string_view words) {
  constexpr size_t bytes = 3;  // of each character
  const std::string_view name = words.substr(std::min(words.size(), words.find(' ') + 1));
  const float characters = std::max(1.0f, static_cast<float>(name.size() / bytes));
  const Vec2 size = brush.Size();
  brush.Fill(Box(brush.Whole(/*inset=*/3), /*radius=*/5), Interpolated([size](float x, float y) {
               const float stains = 0.3f * Cloud(x / 40, y / 40, /*seed=*/31);
               const float dark = std::max(0.0f, stains + 0.25f * y / size.y);  // mostly below
               return Mix(lightPaper, shade, dark);
             }));
  for (const float x : {0.13f, 0.31f, 0.69f, 0.87f})  // red lines between the columns
    brush.Fill(Line({size.x * x, 14}, {size.x * x, size.y - 14}, 1), Thin(sealRed, 0.45f));
  const float height = std::min(0.34f * size.y, (size.y - 24) / characters);  // of each character
  Vec2 middle{size.x * 0.5f, (size.y - height * (characters - 1)) / 2};       // of the first one
  for (size_t at = 0; at + bytes <= name.size(); at += bytes) {
    brush.Write(name.substr(at, bytes), Face::Heading, 0.98f * height, middle, ink);
    middle.y += height;
  }
  const Vec2 seal = Vec2{0.11f, 0.11f} * size.y;
  brush.Fill(Rough(Box({size * Vec2{0.1f, 0.78f}, seal}, /*radius=*/2), 0.6f), sealRed);
  PaintFrame(brush, PigmentOf(words));
}
