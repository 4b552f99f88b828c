#include "theme/Festivals.h"

#include <fmt/format.h>

#include <cstdio>
#include <string>

#include "theme/Brush.h"
#include "theme/Drawing.h"
#include "theme/Grounds.h"
#include "theme/Landscape.h"
#include "theme/PalaceGrounds.h"
#include "theme/Palette.h"
#include "theme/Places.h"
#include "theme/Ridges.h"

using namespace Palette;

namespace {

constexpr float turn = 6.2832f;
constexpr float outside = 9;  // what shapes return for points that are surely outside

// Returns the colours of the full moon, with its dark spots.
auto Moonlit(Color light, Color dark) {
  return Interpolated(
      [=](float x, float y) { return Mix(light, dark, 0.4f + 0.45f * Cloud(x / 42, y / 42, 13)); });
}

constexpr float sandTop = 0.27f;  // where the sand of the race track begins: a part of the height

// Paints the people who watch the race, and the bamboo fence before them, whose rails begin at
// y = `fence`.
void PaintSpectators(Brush& brush, float fence) {
  const float width = brush.Size().x, half = width / 2;
  constexpr Color bamboo = Rgb(0xb59a5a), shadow = Rgb(0x6d5a30);
  for (const float left : {0.0f, half})
    PaintDrawing(brush, "places/crowd",
                 {{left, fence + 18 - 0.264f * half}, {half, 0.264f * half}});
  const auto pole = [&](Rect place) {
    brush.FillWithin({place.min - Vec2{2, 2}, place.size + Vec2{4, 4}}, Box(place, 2), shadow);
    brush.FillWithin(place, Box({place.min, place.size - Vec2{1.5f, 1.5f}}, 2), bamboo);
  };
  for (const float rail : {0.0f, 12.0f}) pole({{-9, fence + 3 + rail}, {width + 18, 5}});
  for (int post = 0; post < 8; ++post) pole({{width * (post + 0.5f) / 8 - 3, fence - 3}, {6, 28}});
}

// Paints a small disc. To save time, the brush skips the rest of the picture.
void PaintDot(Brush& brush, Vec2 center, float radius, Color color, float softness) {
  const Vec2 reach = Vec2{1, 1} * (radius + softness);
  brush.FillWithin({center - reach, reach * 2}, Disc(center, radius), color, softness);
}

// Paints lotus lanterns that float on a river, with their light on the water. Near ones are larger.
void PaintFarLanterns(Brush& brush, float horizon) {
  constexpr int lanterns = 15;
  for (int i = 0; i < lanterns; ++i) {
    const float near = static_cast<float>(i) / lanterns;
    const float down = 7 + 0.30f * brush.Size().y * near * near, width = 9 + 44 * near * near;
    const Vec2 lantern{(0.5f + 0.56f * Noise(i, 0, /*seed=*/79)) * brush.Size().x, horizon + down};
    PaintLight(brush, lantern, 1.1f * width, 0.35f);
    const Vec2 gleam = lantern + Vec2{0, 0.9f * width}, half = Vec2{0.18f, 0.7f} * width;
    brush.FillWithin({gleam - half * 2, half * 4}, Oval(gleam, half), Thin(Rgb(0xffb45a), 0.34f),
                     /*softness=*/0.3f * width);
    PaintDrawing(brush, "places/lotus-lantern",
                 {lantern - Vec2{0.5f, 0.7f} * width, Vec2{1, 1} * width});
  }
}

}  // namespace

// Paints a round paper lantern with ribs and a tassel. It is red, gold, or dim (not lit).
void PaintLantern(Brush& brush, std::string_view kind) {
  struct {
    Color light, dark, cord, metal;
  } colors{Rgb(0xffc27a), Rgb(0xb3261f), sealRed, gold};
  if (kind == "gold") colors = {Rgb(0xffe9a8), Rgb(0xd08a25), sealRed, gold};
  if (kind == "dim") colors = {Rgb(0xc9bfae), Rgb(0x8d8376), Rgb(0x7d746a), Rgb(0x7d746a)};
  const Vec2 size = brush.Size();
  const float unit = std::min(size.x / 100, size.y / 130);
  const Vec2 middle{size.x / 2, size.y / 2 - 8 * unit}, half{39 * unit, 31 * unit};
  if (kind != "dim") PaintLight(brush, middle, 42 * unit, 0.5f);
  brush.Fill(Line({middle.x, 2}, middle - Vec2{0, 36 * unit}, 1.6f * unit), colors.cord);
  brush.Fill(Oval(middle, half), [=](float x, float y) {  // it glows in the middle
    const float out = std::hypot((x - middle.x) / half.x, (y - middle.y) / half.y);
    return Mix(colors.light, colors.dark, 0.1f + out * out);
  });
  for (const float place : {0.0f, 0.42f, 0.78f}) {  // from the middle to the edge
    const auto ribs = [=](float x, float y) {       // one on each side, curved like the edge
      if (std::abs(y - middle.y) > half.y) return outside;
      const float curve = std::sqrt(std::max(0.0f, 1 - std::pow((y - middle.y) / half.y, 2.0f)));
      return std::abs(std::abs(x - middle.x) - place * half.x * curve) - 0.45f * unit;
    };
    brush.Fill(ribs, Thin(colors.dark, 0.7f));
  }
  for (const float side : {-1.0f, 1.0f})  // the rings at the top and the bottom
    brush.Fill(Box({middle + Vec2{-17, side * 32 - 4} * unit, Vec2{34, 8} * unit}, 2 * unit),
               colors.metal);
  const Vec2 knot = middle + Vec2{0, 40 * unit};
  for (int hair = -3; hair <= 3; ++hair)  // the tassel
    brush.Fill(Line(knot, knot + Vec2{hair * 1.8f * unit, 25 * unit}, 1.1f * unit), colors.cord);
  brush.Fill(Disc(knot, 3.4f * unit), colors.metal);
}

// Paints a river at night, with the full moon and lanterns that people have set afloat.
void PaintNightRiver(Brush& brush) {
  const Vec2 size = brush.Size();
  const float horizon = size.y * 0.5f;
  PaintStars(brush);
  const Vec2 moon{size.x / 2, horizon - 130};
  const Rect sky{moon - Vec2{190, 190}, {380, 380}};
  brush.FillWithin(sky, Disc(moon, 100), Thin(Rgb(0xffeec2), 0.20f),
                   /*softness=*/150);  // its light
  brush.FillWithin(sky, Disc(moon, 80), Moonlit(Rgb(0xfdf3d6), Rgb(0xdccb9d)), /*softness=*/1.5f);
  PaintRidge(brush, {0.51f, 0.10f, 0.24f, Rgb(0x43566b), 0.9f, 91, 0.5f}, 1);
  PaintRidge(brush, {0.525f, 0.09f, 0.20f, Rgb(0x26374a), 0.98f, 94, 0.8f, 0, 0.4f}, 1);
  PaintMoonlitWater(brush, horizon, /*moon=*/0.5f, Rgb(0x14212f), Rgb(0xc3c0a8));
  PaintFarLanterns(brush, horizon);
}

// Paints a galloping bull with his number on his blanket. `which` is the number and the picture, of
// which `picturesPerLeap` show one leap.
void PaintBull(Brush& brush, std::string_view which) {
  int number = 1, picture = 0;
  std::sscanf(std::string(which).c_str(), "%d %d", &number, &picture);
  constexpr std::string_view cloths[] = {"red", "blue", "jade"};
  const Inks inks{{"legs", fmt::format("bull{}", picture % picturesPerLeap)},
                  {"cloth", std::string(cloths[std::clamp(number, 1, 3) - 1])}};
  PaintDrawing(brush, "foes/racebull", brush.Whole(), inks);
  const Vec2 blanket{brush.Size().x * 0.385f, brush.Size().y * 0.41f};
  brush.Write(std::to_string(number), Face::Heading, brush.Size().y * 0.2f, blanket, lightPaper);
}

// Paints a piece of the race track: spectators behind a fence, sand with the ruts of many races,
// and grass on both sides.
void PaintRaceTrack(Brush& brush) {
  const Vec2 size = brush.Size();
  const float fence = size.y * 0.20f;
  // Pictures of the track stand side by side, so the noise must be equal at both edges.
  const auto looped = [=](float x, float y, float width, int seed) {
    return (1 - x / size.x) * Noise(x / width, y, seed) +
           x / size.x * Noise((x - size.x) / width, y, seed);
  };
  const auto sand = [=](float x, float y) {
    const float wave = looped(x, y / 26, 90, 12), ruts = std::max(0.0f, looped(x, y / 5, 120, 11));
    return Mix(Rgb(0xdcc496), Rgb(0x9a784c), 0.25f + 0.22f * wave + 0.5f * ruts);
  };
  const auto grass = [=](float x, float y) {
    return Mix(Rgb(0x9fae84), Rgb(0x5f7550), 0.4f + 0.5f * looped(x, y / 6, 26, 3));
  };
  brush.Fill(Box({{-9, fence}, {size.x + 18, size.y}}),
             Interpolated(grass, /*spacing=*/2, /*columns=*/4));
  PaintSpectators(brush, fence);
  const auto sandEdge = [=](float x) { return size.y * sandTop + 4 * looped(x, 1, 40, 9); };
  brush.Fill(Below(sandEdge), Interpolated(sand, /*spacing=*/2), /*softness=*/3);
  const auto grassEdge = [=](float x) { return size.y * 0.955f + 4 * looped(x, 2, 26, 15); };
  brush.FillWithin({{0, size.y * 0.93f}, {size.x, size.y * 0.07f}}, Below(grassEdge),
                   Interpolated(grass, /*spacing=*/2, /*columns=*/4), /*softness=*/2);
  constexpr int tufts = 15;
  for (int i = 0; i < tufts; ++i) {
    const float x = 20 + (size.x - 40) * i / (tufts - 1), chance = Noise(i * 1.9f, 0, /*seed=*/17);
    PaintTuft(brush, {x + 9 * chance, size.y * 0.975f}, 18 + 7 * chance, Rgb(0x4a5c3e), i);
  }
}

void PaintShade(Brush& brush) {
  const Vec2 half = brush.Size() * 0.5f;
  brush.Fill(Oval(half, half * 0.8f), Thin(ink, 0.4f), half.y * 0.5f);
}

// Paints a line of lime across the race track, with a red banner above it that shows `word`.
void PaintRaceGate(Brush& brush, std::string_view word) {
  const Vec2 size = brush.Size();
  const float middle = size.x / 2;
  constexpr float side = 62;  // of the banner
  const auto line = [=](float x, float y) {
    const float edge = 2.5f * Noise(y / 9, x > middle ? 1 : 0, /*seed=*/18);
    return std::max(std::abs(x - middle) - 8 + edge, size.y * (sandTop + 0.01f) - y);
  };
  const auto lime = [](float x, float y) {  // thin where hoofs have scattered it
    return Thin(lightPaper, std::clamp(0.75f + 0.6f * Noise(x / 7, y / 9, 19), 0.2f, 0.95f));
  };
  brush.FillWithin({{0, 0}, {size.x, size.y * 0.96f}}, line, lime, /*softness=*/2);
  brush.Fill(Box({{middle - 4, size.y * 0.1f}, {8, size.y * 0.2f}}), Rgb(0x5d4232));  // a post
  const Rect banner{{middle - side / 2, 4}, {side, side}};
  brush.Fill(Rough(Box(banner, 5), 0.8f), sealRed);
  brush.Fill(Outline(Box({banner.min + Vec2{4, 4}, banner.size - Vec2{8, 8}}, 3), 1.4f), gold);
  brush.Write(word, Face::Heading, 42, banner.Center(), lightPaper);
}

// Paints a smiling snowman, who stands on the picture's lower edge. `scarf` is "jade" or "red".
void PaintSnowman(Brush& brush, std::string_view scarf) {
  const Vec2 size = brush.Size();
  const float side = std::min(size.x, size.y);
  PaintDrawing(brush, "foes/snowman", {{(size.x - side) / 2, size.y - side}, {side, side}},
               {{"face", "snow-smile"}, {"scarf", std::string(scarf)}});
}

// Paints hills in pale light, with deep snow before them and falling flakes.
void PaintSnowfield(Brush& brush) {
  PaintHills(brush);
  const Vec2 size = brush.Size();
  brush.Fill(Everywhere(), Interpolated([](float, float) { return Thin(Rgb(0xdfe8ec), 0.42f); }));
  const auto top = [=](float x) {  // the upper edge of the snow
    return size.y * 0.62f + 16 * Noise(x / 170, 0, 21) + 4 * Noise(x / 40, 1, 22);
  };
  const auto snow = [=](float x, float y) {  // bluer towards the bottom
    const float part = (y - top(x)) / size.y;
    return Mix(Rgb(0xfbfdfd), Rgb(0xc9d8df), part * 1.8f + 0.12f * Noise(x / 90, y / 20, 23));
  };
  brush.Fill(Below(top), Interpolated(snow), /*softness=*/4);
  for (int i = 0; i < 110; ++i) {
    const Vec2 flake{(Noise(i * 1.7f, 2, 24) * 0.72f + 0.5f) * size.x,
                     (Noise(i * 2.9f, 6, 25) * 0.72f + 0.5f) * size.y};
    PaintDot(brush, flake, 1.2f + i % 3, Thin(Rgb(0xffffff), 0.85f), /*softness=*/1.5f);
  }
}

// Paints a red paper envelope with a flap, in which people give money at festivals.
void PaintRedEnvelope(Brush& brush) {
  constexpr Color goldPaint = Rgb(0xe6b95a), darkRed = Rgb(0xa3211c);
  const Vec2 size = brush.Size(), seal{size.x / 2, size.y * 0.36f};
  const Rect paper{{5, 4}, size - Vec2{10, 11}};
  const auto sheet = Box(paper, 7);
  brush.Fill(Box({paper.min + Vec2{1, 4}, paper.size}, 7), Thin(ink, 0.4f), 5);  // the shadow
  brush.Fill(sheet, Interpolated([=](float x, float y) {
               return Mix(Rgb(0xd23a2e), darkRed, y / size.y + 0.15f * Noise(x / 30, y / 30));
             }));
  const auto flap = [=](float x, float y) {  // above a curve, which is lowest in the middle
    const float out = (x - seal.x) / (paper.size.x / 2);
    return y - seal.y + size.y * 0.1f * out * out;
  };
  // Returns the part of a shape that is on the sheet. Only there are both distances negative.
  const auto onSheet = [=](auto shape) {
    return [=](float x, float y) { return std::max(sheet(x, y), shape(x, y)); };
  };
  brush.Fill(onSheet(flap), Rgb(0xbf2b24));
  brush.Fill(onSheet(Outline(flap, 1.8f)), goldPaint);
  const float radius = size.x * 0.19f;
  brush.Fill(Disc(seal, radius), goldPaint);
  brush.Fill(Outline(Disc(seal, radius - 2.5f), 1), darkRed);
  brush.Write("福", Face::Heading, radius * 1.35f, seal, darkRed);
  brush.Fill(Outline(Box({paper.min + Vec2{3, 3}, paper.size - Vec2{6, 6}}, 5), 0.9f),
             Thin(goldPaint, 0.7f));
}

// Paints the full moon above clouds, with a pagoda and a pine before it.
void PaintMoonPalace(Brush& brush) {
  const Vec2 size = brush.Size(), moon{size.x * 0.74f, size.y * 0.52f};
  const float radius = size.y * 0.43f;
  brush.Fill(Everywhere(), Interpolated([=](float x, float y) {
               const float part = y / size.y + 0.15f * Cloud(x / 120, y / 40, 8);
               return Mix(Rgb(0x1d2b3d), Rgb(0x51627a), part);
             }));
  brush.Fill(Disc(moon, radius * 1.1f), Thin(Rgb(0xfff0c2), 0.30f), radius);  // its light
  brush.Fill(Disc(moon, radius), Moonlit(Rgb(0xfff6d8), Rgb(0xe9cf93)), 1.5f);
  PaintPagoda(brush, moon + Vec2{-0.15f, 0.78f} * radius, radius * 1.15f, Rgb(0x33414f));
  PaintPine(brush, moon + Vec2{0.48f, 0.82f} * radius, radius * 0.8f, -0.2f, Rgb(0x2b3843));
  for (int layer = 0; layer < 2; ++layer) {
    const auto clouds = [=](float x, float y) {
      const float top = size.y * (0.84f + 0.08f * layer);
      return top + 8 * Noise(x / 46, 0, 31 + layer) + 4 * Noise(x / 17, 3, 33 + layer) - y;
    };
    brush.Fill(clouds, Thin(layer ? Rgb(0xd9dfe3) : Rgb(0x9fb0bf), 0.85f), /*softness=*/7);
  }
  brush.FadeEdges(10);
}

// Paints a square with red guide lines, in which one character of a copybook is written.
void PaintCopySquare(Brush& brush) {
  const Vec2 size = brush.Size();
  const Rect square = brush.Whole(3);
  const Color red = Thin(sealRed, 0.75f), faint = Thin(sealRed, 0.35f);
  brush.Fill(Box(square, 2), lightPaper);
  const auto dashes = [&](Vec2 from, Vec2 to) {
    for (int dash = 0; dash < 10; ++dash) {
      const Vec2 step = (to - from) * 0.1f, start = from + step * static_cast<float>(dash);
      brush.Fill(Line(start + step * 0.2f, start + step * 0.8f, 1), faint);
    }
  };
  const Vec2 low = square.min, high = square.Max();
  dashes(low, high);
  dashes({low.x, high.y}, {high.x, low.y});
  dashes({size.x / 2, low.y}, {size.x / 2, high.y});
  dashes({low.x, size.y / 2}, {high.x, size.y / 2});
  brush.Fill(Outline(Rough(Box(square, 2), 0.4f), 2), red);
}

// Paints a drum of the lottery, which turns like that of a slot machine.
void PaintDrum(Brush& brush) {
  const Vec2 size = brush.Size();
  brush.Fill(Box({{3, 5}, size - Vec2{6, 7}}, 8), Thin(ink, 0.5f), 5);
  brush.Fill(Box(brush.Whole(3), 7), gold);
  // Seen from the side, the drum is a box. Its dark upper and lower edges make it look round.
  brush.Fill(Box(brush.Whole(6), 5), [=](float, float y) {
    constexpr float brightest = 0.46f;  // above the middle, because light falls from above
    const float away = std::abs(y / size.y - brightest) * 2;
    return Mix(lightPaper, Rgb(0x8a7458), away * away * away);
  });
  for (const float y : {0.2f, 0.8f})  // thin lines above and below the digit
    brush.Fill(Line({8, size.y * y}, {size.x - 8, size.y * y}, 1), Thin(wood, 0.35f));
  brush.Fill(Outline(Box(brush.Whole(6), 5), 1.4f), Thin(ink, 0.8f));
}
