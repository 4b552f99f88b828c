#include "theme/Togetherness.h"

#include "theme/Brush.h"
#include "theme/Palette.h"
#include "theme/Vignettes.h"

using namespace Palette;

// Paints the night sky above hills.
void PaintStarryNight(Brush& brush) {
  const Vec2 size = brush.Size();
  brush.Fill(Everywhere(), Soft([size](float x, float y) {
               const Color air = Mix(Rgb(0x0d1430), Rgb(0x41507c), y / size.y * 1.15f);
               // The Milky Way crosses the sky.
               const float away = std::abs(y - size.y * 0.62f + x * 0.72f) / size.y;
               const float river =
                   std::max(0.0f, 0.8f - away * 5) * (0.6f + 0.5f * Cloud(x / 90, y / 70, 211));
               return Mix(air, Rgb(0xa9b4d8), std::clamp(0.42f * river, 0.0f, 1.0f));
             }));
  for (int i = 0; i < 190; ++i) {
    const Vec2 at{size.x * (Noise(i * 1.7f, 3, 212) + 1) / 2,
                  size.y * 0.8f * (Noise(i * 2.3f, 7, 213) + 1) / 2};
    const float bright = (Noise(i * 3.1f, 11, 214) + 1) / 2;
    brush.FillWithin({at - Vec2{4, 4}, {8, 8}}, Disc(at, 0.5f + 1.1f * bright),
                     Thin(Rgb(0xf6f1dc), 0.25f + 0.5f * bright), 1.5f);
  }
  constexpr Color ridges[] = {Rgb(0x2c3a60), Rgb(0x1d2846), Rgb(0x10172c)};
  for (int ridge = 0; ridge < 3; ++ridge) {
    const float top = size.y * (0.80f + 0.06f * ridge), high = size.y * 0.07f;
    brush.Fill(
        [=](float x, float y) {
          return top - high * (Noise(x / 130, ridge, 215) + 0.3f * Noise(x / 34, ridge, 216)) - y;
        },
        ridges[ridge], 2);
  }
}

void PaintStar(Brush& brush) {
  const Vec2 middle = brush.Size() * 0.5f;
  const float radius = std::min(middle.x, middle.y);
  brush.Fill(Disc(middle, radius * 0.3f), Thin(Rgb(0xbcd0ff), 0.55f), radius * 1.2f);
  brush.Fill(
      [=](float x, float y) {
        const float dx = std::abs(x - middle.x) / radius, dy = std::abs(y - middle.y) / radius;
        return (std::sqrt(dx) + std::sqrt(dy) - 0.95f) * radius * 0.5f;
      },
      Rgb(0xfffbe8), 1.5f);
  brush.Fill(Disc(middle, radius * 0.24f), Rgb(0xffffff), 2);
}

// Paints a baby in swaddling clothes.
void PaintBaby(Brush& brush) {
  const Vec2 size = brush.Size();
  const float unit = std::min(size.x, size.y) / 100;
  const Vec2 middle = size * 0.5f;
  const auto at = [=](float x, float y) { return middle + Vec2{(x - 50) * unit, (y - 50) * unit}; };
  const auto oval = [=](Vec2 center, float wide, float high) {
    return [=](float x, float y) {
      const float dx = (x - center.x) / (wide * unit), dy = (y - center.y) / (high * unit);
      return (std::sqrt(dx * dx + dy * dy) - 1) * std::min(wide, high) * unit;
    };
  };
  brush.Fill(oval(at(50, 92), 34, 5), Thin(ink, 0.25f), 4 * unit);
  brush.Fill(Rough(oval(at(50, 60), 27, 34), 0.6f), sealRed);
  brush.Fill(Rough(oval(at(50, 33), 24, 24), 0.5f), Darker(sealRed, 0.18f));
  brush.Fill(oval(at(50, 36), 18, 17), Rgb(0xf6dcc2));
  brush.Fill(oval(at(50, 21), 4, 5), ink);
  for (const float side : {-1.0f, 1.0f}) {
    brush.Fill(Line(at(50 + side * 10, 37), at(50 + side * 5, 37), 1.4f * unit), ink);
    brush.Fill(oval(at(50 + side * 11, 43), 3.4f, 2.4f), Thin(Rgb(0xe0776a), 0.6f), 2 * unit);
  }
  brush.Fill(Line(at(48, 46), at(52, 46), 1.3f * unit), sealRed);
  brush.Fill(Line(at(32, 52), at(58, 90), 1.4f * unit), Thin(lightPaper, 0.5f));
  brush.Fill(Line(at(68, 52), at(46, 84), 1.4f * unit), Thin(lightPaper, 0.5f));
  brush.Fill(Line(at(25, 68), at(75, 68), 5 * unit), gold);
  brush.Fill(oval(at(50, 68), 6, 5), Rgb(0xd9b45c));
}

// Paints a padlock in the shape of a heart. If `state` is "broken", it has a crack.
void PaintHeartLock(Brush& brush, std::string_view state) {
  const bool isBroken = state == "broken";
  const Vec2 size = brush.Size();
  const float unit = std::min(size.x, size.y) / 100;
  const Vec2 middle = size * 0.5f;
  const Color metal = isBroken ? Rgb(0x8b8478) : gold;
  const auto at = [=](float x, float y) { return middle + Vec2{(x - 50) * unit, (y - 50) * unit}; };
  const Vec2 ring = at(isBroken ? 60 : 50, isBroken ? 28 : 34);
  brush.FillWithin({at(0, 0), {100 * unit, 50 * unit}}, Outline(Disc(ring, 20 * unit), 7 * unit),
                   Darker(metal, 0.25f));
  const auto heart = [=](float x, float y) {
    const float dx = std::abs(x - middle.x) / (34 * unit), up = (at(0, 68).y - y) / (34 * unit);
    const float bent = up - 0.62f * std::sqrt(std::min(dx, 1.0f));
    // To save time, the brush skips as many pixels as this function returns. If that were more than
    // the distance to the heart's edge, the brush would miss the edge.
    return (std::sqrt(dx * dx + bent * bent * 1.3f) - 0.92f) * 20 * unit;
  };
  brush.Fill(Rough(heart, 0.4f), Soft([=](float x, float y) {
               return Mix(Mix(metal, lightPaper, 0.35f), Darker(metal, 0.2f),
                          (x + y - middle.x - middle.y) / (90 * unit) + 0.5f);
             }));
  if (isBroken) {
    for (const auto& [from, to] :
         {std::pair{at(50, 46), at(43, 62)}, {at(43, 62), at(56, 70)}, {at(56, 70), at(49, 92)}})
      brush.Fill(Line(from, to, 3 * unit), ink);
    return;
  }
  brush.Fill(Disc(at(50, 62), 6 * unit), ink);
  brush.Fill(Line(at(50, 62), at(50, 76), 5 * unit), ink);
}

namespace {

Color PigmentOf(std::string_view quality) {
  const size_t number = quality.empty() ? 0 : size_t(quality[0] - '0');
  return pigments[std::min(number, std::size(pigments) - 1)];
}

void Frame(Brush& brush, Color color) {
  brush.Fill(Rough(Outline(Box(brush.Whole(3), 5), 2.5f), 0.4f), color);
}

}  // namespace

void PaintOuting(Brush& brush, std::string_view quality) {
  const Vec2 size = brush.Size();
  const Color pigment = PigmentOf(quality);
  brush.Fill(Box(brush.Whole(3), 5), Soft([=](float, float y) {
               return Mix(Mix(lightPaper, pigment, 0.35f), lightPaper, y / size.y);
             }));
  brush.Fill(Disc({size.x * 0.72f, size.y * 0.3f}, size.y * 0.13f), sealRed, 1);
  PaintVignette(brush, brush.Whole(6), quality);  // hills, as for all words that it doesn't know
  Frame(brush, pigment);
}

// Paints a poem on paper with a red seal. Its characters are only random strokes.
void PaintPoem(Brush& brush, std::string_view quality) {
  const Vec2 size = brush.Size();
  const Color pigment = PigmentOf(quality);
  brush.Fill(Box(brush.Whole(3), 5), lightPaper);
  constexpr int columns = 4;
  for (int column = 0; column < columns; ++column) {
    const float x = size.x * (0.82f - 0.19f * static_cast<float>(column));
    const int signs = column == columns - 1 ? 3 : 5;
    for (int sign = 0; sign < signs; ++sign) {
      const Vec2 at{x, size.y * (0.19f + 0.155f * static_cast<float>(sign))};
      const float part = size.y * 0.045f;
      for (int stroke = 0; stroke < 3; ++stroke) {
        const float turn = Noise(column * 5.0f + sign, stroke * 3.0f, 221) * 3;
        const Vec2 way{std::cos(turn) * part, std::sin(turn) * part};
        brush.Fill(Line(at - way, at + way, size.y * 0.018f), ink);
      }
    }
  }
  brush.Fill(
      Rough(Box({{size.x * 0.19f, size.y * 0.68f}, {size.y * 0.14f, size.y * 0.14f}}, 2), 0.6f),
      sealRed);
  Frame(brush, pigment);
}
