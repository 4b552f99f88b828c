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

// Returns the colours of the full moon, with its dark spots.
auto Moonlit(Color light, Color dark) {
  return Interpolated(
      [=](float x, float y) { return Mix(light, dark, 0.4f + 0.45f * Cloud(x / 42, y / 42, 13)); });
}

constexpr float sandTop = 0.27f;  // where the sand of the race track begins: a part of the height

// Paints the people who watch the race, behind a bamboo fence that begins at y = `fence`.
void PaintSpectators(Brush& brush, float fence) {
  const float width = brush.Size().x;
  const Vec2 crowd = Vec2{0.5f, 0.132f} * width;  // the size of the drawing, which is there twice
  const float feet = fence + 18;                  // behind the fence
  for (const float left : {0.0f, crowd.x})
    PaintDrawing(brush, "places/crowd", {{left, feet - crowd.y}, crowd});
  const auto pole = [&](Rect place) {
    const Rect lit{place.min, place.size - Vec2{1.5f, 1.5f}};
    brush.FillWithin(place, Box(place, /*radius=*/2), Rgb(0x6d5a30));
    brush.FillWithin(place, Box(lit, /*radius=*/2), Rgb(0xb59a5a));
  };
  for (const float rail : {3.0f, 15.0f}) pole({{-9, fence + rail}, {width + 18, 5}});
  constexpr int posts = 8;
  for (int i = 0; i < posts; ++i) pole({{width * (i + 0.5f) / posts - 3, fence - 3}, {6, 28}});
}

// Paints a lotus lantern that floats on water, with its light around it and its reflection below.
void PaintLotusLantern(Brush& brush, Vec2 lantern, float width) {
  PaintLight(brush, lantern, /*radius=*/1.1f * width, /*strength=*/0.35f);
  const Vec2 reflection = lantern + Vec2{0, 0.9f * width}, half = Vec2{0.18f, 0.7f} * width;
  brush.FillWithin(RectAround(reflection, half * 2), Oval(reflection, half),
                   Thin(Rgb(0xffb45a), 0.34f), /*softness=*/0.3f * width);
  PaintDrawing(brush, "places/lotus-lantern",
               {lantern - Vec2{0.5f, 0.7f} * width, Vec2{1, 1} * width});
}

// Paints lanterns on a river, whose far shore is the horizon. Near ones are larger.
void PaintLanternsOnRiver(Brush& brush, float horizon) {
  const Vec2 size = brush.Size();
  constexpr int lanterns = 15;
  for (int i = 0; i < lanterns; ++i) {  // from back to front
    const float part = static_cast<float>(i) / lanterns;
    const float near = part * part;  // most of them are far away
    const float across = 0.5f + 0.56f * Noise(i, 0, /*seed=*/79);
    const Vec2 lantern{across * size.x, horizon + 7 + 0.30f * size.y * near};
    PaintLotusLantern(brush, lantern, /*width=*/9 + 44 * near);
  }
}

}  // namespace

// Paints a round paper lantern with a tassel. It is red, gold, or dim (not lit).
void PaintLantern(Brush& brush, std::string_view kind) {
  const Vec2 size = brush.Size();
  const float unit = std::min(size.x / 100, size.y / 130);
  const bool isLit = kind != "dim";
  if (isLit)
    PaintLight(brush, size * 0.5f - Vec2{0, 8} * unit, /*radius=*/42 * unit, /*strength=*/0.5f);
  Inks inks;  // the drawing is red
  if (kind == "gold") inks = {{"paper", "#d08a25"}, {"light", "#ffe9a8"}};
  if (!isLit)
    inks = {{"paper", "#8d8376"}, {"light", "#c9bfae"}, {"cord", "#7d746a"}, {"metal", "#7d746a"}};
  PaintDrawing(brush, "places/paper-lantern", brush.Whole(), inks);
}

constexpr Ridge shoreAtNight[] = {
    // base, height, width, colour, opacity, seed, gap, pagoda, rocks
    {0.510f, 0.10f, 0.24f, Rgb(0x43566b), 0.90f, 91, 0.5f},
    {0.525f, 0.09f, 0.20f, Rgb(0x26374a), 0.98f, 94, 0.8f, 0, 0.4f}};

// Paints a river at night, with the full moon and lanterns that people have set afloat.
void PaintNightRiver(Brush& brush) {
  const Vec2 size = brush.Size();
  const float horizon = size.y * 0.5f;
  PaintStars(brush);
  const Vec2 moon{size.x / 2, horizon - 130};
  brush.FillDisc(moon, 100, Thin(Rgb(0xffeec2), 0.20f), /*softness=*/150);  // its light
  brush.FillDisc(moon, 80, Moonlit(Rgb(0xfdf3d6), Rgb(0xdccb9d)), /*softness=*/1.5f);
  for (const Ridge& hills : shoreAtNight) PaintRidge(brush, hills, /*unit=*/1);
  PaintMoonlitWater(brush, horizon, /*moon=*/0.5f, /*dark=*/Rgb(0x14212f), /*light=*/Rgb(0xc3c0a8));
  PaintLanternsOnRiver(brush, horizon);
}

// Paints a galloping bull with his number on his blanket. `which` is this number, from 1 to 3, and
// that of the picture. `picturesPerLeap` of them show one leap.
void PaintBull(Brush& brush, std::string_view which) {
  int number = 1, picture = 0;
  std::sscanf(std::string(which).c_str(), "%d %d", &number, &picture);
  constexpr const char* cloths[] = {"red", "blue", "jade"};
  const Vec2 size = brush.Size(), blanket = size * Vec2{0.385f, 0.41f};
  PaintDrawing(brush, "foes/racebull", brush.Whole(),
               {{"legs", fmt::format("bull{}", picture % picturesPerLeap)},
                {"cloth", cloths[std::clamp(number, 1, 3) - 1]}});
  brush.Write(std::to_string(number), Face::Heading, size.y * 0.2f, blanket, lightPaper);
}

// Returns noise that is equal at the left and the right edge of a picture, so that copies of the
// picture can stand side by side.
static float LoopedNoise(float x, float y, float pictureWidth, float waveLength, int seed) {
  const float part = x / pictureWidth;
  return (1 - part) * Noise(x / waveLength, y, seed) +
         part * Noise((x - pictureWidth) / waveLength, y, seed);
}

// Paints grass from y = `top` to y = `bottom`. Its upper edge is uneven.
static void PaintTrackGrass(Brush& brush, float top, float bottom) {
  const float width = brush.Size().x;
  const auto edge = [=](float x) {
    return top + 4 * LoopedNoise(x, 2, width, /*waveLength=*/26, /*seed=*/15);
  };
  const auto grass = [=](float x, float y) {
    const float blades = LoopedNoise(x, y / 6, width, /*waveLength=*/26, /*seed=*/3);
    return Mix(Rgb(0x9fae84), Rgb(0x5f7550), 0.4f + 0.5f * blades);
  };
  brush.FillWithin({{0, top - 10}, {width, bottom - top + 10}}, Below(edge),
                   Interpolated(grass, /*spacing=*/2, /*columns=*/4), /*softness=*/2);
}

// Paints the sand of the race track, with the ruts of many races.
static void PaintTrackSand(Brush& brush) {
  const Vec2 size = brush.Size();
  const auto edge = [=](float x) {
    return size.y * sandTop + 4 * LoopedNoise(x, 1, size.x, /*waveLength=*/40, /*seed=*/9);
  };
  const auto sand = [=](float x, float y) {
    const float waves = LoopedNoise(x, y / 26, size.x, /*waveLength=*/90, /*seed=*/12);
    const float ruts = LoopedNoise(x, y / 5, size.x, /*waveLength=*/120, /*seed=*/11);
    return Mix(Rgb(0xdcc496), Rgb(0x9a784c), 0.25f + 0.22f * waves + 0.5f * std::max(0.0f, ruts));
  };
  brush.Fill(Below(edge), Interpolated(sand, /*spacing=*/2), /*softness=*/3);
}

// Paints a piece of the race track, with spectators behind a fence, and grass on both sides.
void PaintRaceTrack(Brush& brush) {
  const Vec2 size = brush.Size();
  const float fence = size.y * 0.20f;
  PaintTrackGrass(brush, /*top=*/fence, /*bottom=*/size.y * 0.35f);
  PaintSpectators(brush, fence);
  PaintTrackSand(brush);
  PaintTrackGrass(brush, /*top=*/size.y * 0.955f, /*bottom=*/size.y);
  constexpr int tufts = 15;
  for (int i = 0; i < tufts; ++i) {
    const float chance = Random(i, /*seed=*/17);  // from -1 to 1
    const float x = 20 + (size.x - 40) * i / (tufts - 1) + 9 * chance;
    PaintTuft(brush, {x, size.y * 0.975f}, /*height=*/18 + 7 * chance, Rgb(0x4a5c3e), /*seed=*/i);
  }
}

void PaintShade(Brush& brush) {
  const Vec2 half = brush.Size() * 0.5f;
  brush.Fill(Oval(half, half * 0.8f), Thin(ink, 0.4f), half.y * 0.5f);
}

// Paints a line of lime across the race track. It is thin where hoofs have scattered it.
static void PaintLimeLine(Brush& brush) {
  const Vec2 size = brush.Size();
  const float middle = size.x / 2, top = size.y * (sandTop + 0.01f);
  const auto line = [=](float x, float y) {
    const float side = x > middle ? 1 : 0;  // its two edges are uneven in different ways
    const float unevenness = 2.5f * Noise(y / 9, side, /*seed=*/18);
    return std::max(std::abs(x - middle) - 8 + unevenness, top - y);
  };
  const auto lime = [](float x, float y) {
    return Thin(lightPaper,
                std::clamp(0.75f + 0.6f * Noise(x / 7, y / 9, /*seed=*/19), 0.2f, 0.95f));
  };
  brush.FillWithin({{0, 0}, {size.x, size.y * 0.96f}}, line, lime, /*softness=*/2);
}

// Paints the start or the finish of a race: a line on the track, and a red banner that shows
// `word`.
void PaintRaceGate(Brush& brush, std::string_view word) {
  PaintLimeLine(brush);
  const Vec2 size = brush.Size();
  const float middle = size.x / 2;
  brush.Fill(Box({{middle - 4, size.y * 0.1f}, {8, size.y * 0.2f}}), Rgb(0x5d4232));  // a post
  const Rect banner{{middle - 31, 4}, {62, 62}};
  const Rect border{banner.min + Vec2{4, 4}, banner.size - Vec2{8, 8}};
  brush.Fill(Rough(Box(banner, /*radius=*/5), 0.8f), sealRed);
  brush.Fill(Outline(Box(border, /*radius=*/3), /*width=*/1.4f), gold);
  brush.Write(word, Face::Heading, 42, banner.Center(), lightPaper);
}

// Paints a smiling snowman, who stands on the picture's lower edge. `scarf` is "jade" or "red".
void PaintSnowman(Brush& brush, std::string_view scarf) {
  const Vec2 size = brush.Size();
  const float side = std::min(size.x, size.y);
  PaintDrawing(brush, "foes/snowman", {{(size.x - side) / 2, size.y - side}, {side, side}},
               {{"face", "snow-smile"}, {"scarf", std::string(scarf)}});
}

// Paints flakes of snow all over the picture.
static void PaintFallingSnow(Brush& brush) {
  constexpr int flakes = 110;
  for (int i = 0; i < flakes; ++i) {  // some are beside the picture
    const Vec2 flake{0.5f + 0.72f * Random(i, /*seed=*/24), 0.5f + 0.72f * Random(i, /*seed=*/25)};
    const float radius = 1.2f + i % 3;
    brush.FillDisc(flake * brush.Size(), radius, Thin(Rgb(0xffffff), 0.85f), /*softness=*/1.5f);
  }
}

// Paints hills in pale light, with deep snow before them and falling flakes.
void PaintSnowfield(Brush& brush) {
  PaintHills(brush);
  brush.Fill(Everywhere(), Thin(Rgb(0xdfe8ec), 0.42f));
  const Vec2 size = brush.Size();
  const auto top = [=](float x) {  // the upper edge of the snow
    return size.y * 0.62f + 16 * Noise(x / 170, 0, /*seed=*/21) + 4 * Noise(x / 40, 1, /*seed=*/22);
  };
  const auto snow = [=](float x, float y) {  // bluer towards the bottom
    const float down = (y - top(x)) / size.y, drifts = 0.12f * Noise(x / 90, y / 20, /*seed=*/23);
    return Mix(Rgb(0xfbfdfd), Rgb(0xc9d8df), std::clamp(1.8f * down + drifts, 0.0f, 1.0f));
  };
  brush.Fill(Below(top), Interpolated(snow), /*softness=*/4);
  PaintFallingSnow(brush);
}

// Paints a red paper envelope, in which people give money at festivals. 福 (good luck) stands on
// its seal.
void PaintRedEnvelope(Brush& brush) {
  PaintDrawing(brush, "places/red-envelope", brush.Whole());
  const Vec2 size = brush.Size(), seal = size * Vec2{0.5f, 0.36f};
  brush.Write("福", Face::Heading, size.x * 0.26f, seal, Rgb(0xa3211c));
}

// Paints a layer of clouds, which covers the picture from y = `top` downwards.
static void PaintCloudLayer(Brush& brush, float top, Color color, int seed) {
  const auto edge = [=](float x) {
    return top + 8 * Noise(x / 46, 0, seed) + 4 * Noise(x / 17, 3, seed + 2);
  };
  brush.Fill(Below(edge), Thin(color, 0.85f), /*softness=*/7);
}

// Paints the full moon above clouds, with a pagoda and a pine before it.
void PaintMoonPalace(Brush& brush) {
  const Vec2 size = brush.Size(), moon = size * Vec2{0.74f, 0.52f};
  const float radius = size.y * 0.43f;
  brush.Fill(Everywhere(), Interpolated([=](float x, float y) {  // the sky, lighter downwards
               const float down = y / size.y + 0.15f * Cloud(x / 120, y / 40, /*seed=*/8);
               return Mix(Rgb(0x1d2b3d), Rgb(0x51627a), std::clamp(down, 0.0f, 1.0f));
             }));
  brush.Fill(Disc(moon, radius * 1.1f), Thin(Rgb(0xfff0c2), 0.30f), /*softness=*/radius);
  brush.Fill(Disc(moon, radius), Moonlit(Rgb(0xfff6d8), Rgb(0xe9cf93)), /*softness=*/1.5f);
  PaintPagoda(brush, moon + Vec2{-0.15f, 0.78f} * radius, /*height=*/radius * 1.15f, Rgb(0x33414f));
  PaintPine(brush, moon + Vec2{0.48f, 0.82f} * radius, /*height=*/radius * 0.8f, /*lean=*/-0.2f,
            Rgb(0x2b3843));
  PaintCloudLayer(brush, /*top=*/size.y * 0.84f, Rgb(0x9fb0bf), /*seed=*/31);
  PaintCloudLayer(brush, /*top=*/size.y * 0.92f, Rgb(0xd9dfe3), /*seed=*/32);
  brush.FadeEdges(10);
}

// Paints a square in which one character of a copybook is written. Dashed lines cross in its middle
// and guide the hand.
void PaintCopySquare(Brush& brush) {
  const auto dashes = [&](Vec2 from, Vec2 to) {
    constexpr int count = 10;
    const Vec2 step = (to - from) * (1.0f / count);
    for (int i = 0; i < count; ++i) {
      const Vec2 start = from + step * (i + 0.2f), end = from + step * (i + 0.8f);
      brush.Fill(Line(start, end, /*width=*/1), Thin(sealRed, 0.35f));
    }
  };
  const Rect square = brush.Whole(/*inset=*/3);
  const Vec2 low = square.min, high = square.Max(), middle = square.Center();
  brush.Fill(Box(square, /*radius=*/2), lightPaper);
  dashes(low, high);
  dashes({low.x, high.y}, {high.x, low.y});
  dashes({middle.x, low.y}, {middle.x, high.y});
  dashes({low.x, middle.y}, {high.x, middle.y});
  brush.Fill(Outline(Rough(Box(square, 2), 0.4f), /*width=*/2), Thin(sealRed, 0.75f));
}

// Paints a drum of the lottery, which turns like that of a slot machine. The page puts a digit on
// it.
void PaintDrum(Brush& brush) {
  const Vec2 size = brush.Size();
  const Rect window = brush.Whole(/*inset=*/6);
  brush.Fill(Box({{3, 5}, size - Vec2{6, 7}}, /*radius=*/8), Thin(ink, 0.5f), /*softness=*/5);
  brush.Fill(Box(brush.Whole(/*inset=*/3), /*radius=*/7), gold);
  brush.Fill(Box(window, /*radius=*/5), [=](float, float y) {  // dark above and below: it is round
    constexpr float brightest = 0.46f;  // above the middle, because light falls from above
    const float away = 2 * std::abs(y / size.y - brightest);
    return Mix(lightPaper, Rgb(0x8a7458), std::min(1.0f, std::pow(away, 3.0f)));
  });
  for (const float y : {0.2f * size.y, 0.8f * size.y})  // lines above and below the digit
    brush.Fill(Line({8, y}, {size.x - 8, y}, /*width=*/1), Thin(wood, 0.35f));
  brush.Fill(Outline(Box(window, /*radius=*/5), /*width=*/1.4f), Thin(ink, 0.8f));
}
