#include "theme/RuinTiles.h"

#include "theme/Brush.h"
#include "theme/Drawing.h"
#include "theme/FightPictures.h"
#include "theme/Grounds.h"
#include "theme/Palette.h"
#include "theme/People.h"

using namespace Palette;

namespace {

constexpr Color stone = Rgb(0xc9bca0), joint = Rgb(0x9c8f76), rock = Rgb(0x46504b),
                bronze = Rgb(0x5f7f6c), lightning = Rgb(0x9fd8c4);

// Tiles come in variants, such as "ground 2". Returns a number for the word after the name.
int SeedOf(std::string_view word) {
  return word.empty() ? 1 : static_cast<uint8_t>(word.back()) % 16;
}

// Paints the shadow of a thing: a flat oval around its foot.
void PaintShadow(Brush& brush, float halfWidth) {
  const Vec2 foot = brush.Size() * Vec2{0.5f, 0.84f};
  brush.Fill(Oval(foot, Vec2{1, 0.3f} * halfWidth), Thin(ink, 0.35f), /*softness=*/6);
}

// Paints a part of a drawing so large that it fills the tile. `middle` is the point of the drawing
// that is in the middle of the tile, and `enlargement` is 1 for the whole drawing.
void PaintEnlarged(Brush& brush, std::string_view drawing, Vec2 middle, float enlargement,
                   const Inks& inks = {}) {
  const Vec2 size = brush.Size() * enlargement;
  PaintDrawing(brush, drawing, {brush.Size() * 0.5f - middle * size, size}, inks);
}

// Paints two scars that swords have left in a slab. They are deepest in their middle.
void PaintScars(Brush& brush) {
  const Vec2 size = brush.Size();
  constexpr Color dark = Rgb(0x5d5240);
  for (const float x : {0.20f, 0.35f}) {
    const Vec2 from = size * Vec2{x, 0.76f}, to = size * Vec2{x + 0.4f, 0.28f};
    const Vec2 quarter = (to - from) * 0.25f, light{1, 1};
    brush.Fill(Line(from + light, to + light, /*width=*/1.2f), Thin(lightPaper, 0.5f));
    brush.Fill(Line(from, to, /*width=*/1.1f), Thin(dark, 0.7f));
    brush.Fill(Line(from + quarter, to - quarter, /*width=*/2.2f), dark);
  }
}

// Paints a crack in the lower right half of a slab.
void PaintCrack(Brush& brush, int seed) {
  const float side = brush.Size().x;
  const auto crack = [=](float x, float y) {
    // The crack runs where the noise changes its sign. The noise changes by 1 in about 30 units.
    const float toCrack = 30 * std::abs(Noise(x / 30 + seed, y / 30, seed)) - 0.5f;
    const float toLowerRight = 1.3f * side - x - y;  // negative in this half
    return std::max(toCrack, toLowerRight);
  };
  brush.Fill(crack, Thin(Rgb(0x5d5240), 0.55f));
}

// Paints the floor of a cell: a worn slab with light on its upper edges. Its variant decides
// whether it is cracked, has scars of swords, or has grass in its joints.
void PaintGround(Brush& brush, std::string_view variant) {
  const int seed = SeedOf(variant);
  const Vec2 size = brush.Size();
  const Rect top{{3.4f, 3.6f}, size - Vec2{5.4f, 5.8f}};
  const auto worn = [=](float x, float y) {  // darker at the lower right
    const float stains = 0.35f + 0.55f * Cloud(x / 24, y / 24, seed);
    const float dark = stains + 0.14f * (x + y) / size.x;
    return Mix(stone, Rgb(0x9d8f74), std::clamp(dark, 0.0f, 1.0f));
  };
  brush.Fill(Everywhere(), Darker(joint, 0.45f));
  brush.Fill(Rough(Box(brush.Whole(1.8f), 5), 0.9f, seed), Mix(stone, lightPaper, 0.55f));
  brush.Fill(Rough(Box(top, 5), 0.8f, seed), Interpolated(worn, /*spacing=*/4));
  const bool isCracked = seed % 4 == 1, hasGrass = seed % 4 == 2, hasScars = seed % 3 == 0;
  const Vec2 grass = size * Vec2{0.84f, 0.93f};
  if (isCracked) PaintCrack(brush, seed);
  if (hasGrass) PaintTuft(brush, grass, /*height=*/size.y * 0.17f, Rgb(0x6f7d4d), seed);
  if (hasScars) PaintScars(brush);
}

// Paints a stone in the front of a wall, with light along its upper edge. `light` is from 0 to 1.
void PaintBlock(Brush& brush, Rect block, float light, int seed) {
  const Vec2 left = block.min + Vec2{3, 1.5f}, right{block.Max().x - 3, left.y};
  brush.Fill(Rough(Box(block, /*radius=*/2.5f), 0.6f, seed), Mix(Rgb(0x222a29), rock, light));
  brush.Fill(Line(left, right, /*width=*/1.1f), Thin(Rgb(0x93a198), 0.35f));
}

// Paints the front of a wall from y = `top` on: two rows of stones, of which the lower is darker.
void PaintWallFront(Brush& brush, float top, int seed) {
  const Vec2 size = brush.Size();
  const float rowHeight = (size.y - top) / 2, width = size.x / 2;  // of a stone
  const auto block = [&](float x, float y, float light, int number) {
    const Rect place{{x + 1, y + 1}, {width - 2, rowHeight - 1.5f}};
    PaintBlock(brush, place, light + 0.12f * Random(number, seed), seed + number);
  };
  for (int i = 0; i < 2; ++i) block(i * width, top, /*light=*/0.62f, i);
  for (int i = 0; i < 3; ++i)  // the lower row is shifted by half a stone
    block((i - 0.5f) * width, top + rowHeight, /*light=*/0.32f, 2 + i);
}

// Paints a wall that is seen from above: the rough slabs on its top, and its front below.
void PaintWall(Brush& brush, std::string_view variant) {
  const int seed = SeedOf(variant);
  const Vec2 size = brush.Size();
  const float front = size.y * 0.62f;  // where it begins
  brush.Fill(Everywhere(), Rgb(0x1b2120));
  PaintWallFront(brush, front, seed);
  const Rect edge{{0.8f, 0.8f}, {size.x - 1.6f, front - 1}};  // in the light
  const Rect top{edge.min + Vec2{1.6f, 1.8f}, edge.size - Vec2{3.2f, 3.8f}};
  const auto stained = [=](float x, float y) {
    return Mix(rock, Rgb(0x7f8c82), 0.45f + 0.6f * Cloud(x / 17, y / 17, seed + 5));
  };
  brush.Fill(Rough(Box(edge, 3), 1.2f, seed), Rgb(0x9fab9f));
  brush.Fill(Rough(Box(top, 3), 1.2f, seed), Interpolated(stained, /*spacing=*/4));
  const bool hasGrass = seed % 3 == 1;
  const Vec2 grass{size.x * 0.3f, front + 1};
  if (hasGrass) PaintTuft(brush, grass, /*height=*/size.y * 0.2f, Rgb(0x5c7350), seed);
}

// Paints an old sword that sticks in the ground. Its variants lean to different sides.
void PaintSword(Brush& brush, std::string_view variant) {
  const Vec2 size = brush.Size();
  const float lean = SeedOf(variant) % 2 ? 0.24f : -0.19f;  // to the right
  const Vec2 up{lean, -1}, across{1, lean};                 // along the blade, and along the guard
  const Vec2 foot = size * Vec2{0.5f, 0.80f};
  const Vec2 guard = foot + up * (0.46f * size.y), pommel = foot + up * (0.70f * size.y);
  PaintShadow(brush, /*halfWidth=*/size.x * 0.2f);
  const auto part = [&](Vec2 from, Vec2 to, float width, Color color) {  // with a contour
    brush.Fill(Line(from, to, width + 2.4f), ink);
    brush.Fill(Line(from, to, width), color);
  };
  const Vec2 left{-1.2f, 0};
  part(foot, guard, /*width=*/5.2f, Rgb(0x7f8d8c));
  brush.Fill(Line(foot + left, guard + left, /*width=*/1.4f), Rgb(0xe3ebe4));  // the lit edge
  part(guard, pommel, /*width=*/3.6f, Rgb(0x6d4a35));
  part(guard - across * 8.5f, guard + across * 8.5f, /*width=*/3.4f, bronze);
  brush.Fill(Disc(pommel, 3.6f), ink);
  brush.Fill(Disc(pommel, 2.4f), gold);
  PaintTuft(brush, foot + Vec2{6, 3}, size.y * 0.12f, Rgb(0x6f7048), /*seed=*/3);
}

void PaintGrass(Brush& brush, std::string_view) {
  const Vec2 size = brush.Size();
  PaintShadow(brush, size.x * 0.26f);
  PaintTuft(brush, size * Vec2{0.40f, 0.76f}, size.y * 0.40f, Rgb(0x55683f), 2);
  PaintTuft(brush, size * Vec2{0.62f, 0.80f}, size.y * 0.32f, Rgb(0x7d8450), 5);
}

void PaintChest(Brush& brush, std::string_view) {
  PaintShadow(brush, brush.Size().x * 0.44f);
  PaintEnlarged(brush, "items/chest", {0.5f, 0.52f}, 0.8f,
                {{"body", "#8a4526"}, {"metal", "gold"}});
}

// Paints stairs that lead down into the dark: each step is darker and narrower than the last.
void PaintStairs(Brush& brush, std::string_view) {
  const Vec2 size = brush.Size();
  constexpr int steps = 6;
  const float height = (size.y - 12) / steps;
  brush.Fill(Rough(Box(brush.Whole(1.5f), 4), 0.8f), Mix(stone, lightPaper, 0.5f));
  brush.Fill(Box(brush.Whole(4), 3), Rgb(0x15110f));
  for (int i = 0; i < steps; ++i) {
    const float down = 1.0f * i / steps, left = 5 + 13 * down;
    const Rect step{{left, 5 + height * i}, {size.x - 2 * left, height - 1.5f}};
    const Rect tread{step.min, {step.size.x, height * 0.5f}};  // the upper half
    const Color lit = Mix(Rgb(0xd9cbae), Rgb(0x2b2825), down);
    brush.Fill(Rough(Box(step, 1), 0.5f, /*seed=*/i), Darker(lit, 0.45f));
    brush.Fill(Rough(Box(tread, 1), 0.5f, /*seed=*/i), lit);
  }
}

// Paints a closed gate, which is locked with chains.
void PaintGate(Brush& brush, std::string_view) {
  PaintWall(brush, /*variant=*/"2");
  PaintEnlarged(brush, "places/sealed-door", {0.5f, 0.52f}, 1.55f);
}

// Paints a lever: a beast's face on a disc of bronze, and a ring in its mouth to pull.
void PaintLever(Brush& brush, std::string_view) {
  const Vec2 size = brush.Size(), middle = size * Vec2{0.5f, 0.44f};
  const float radius = size.x * 0.34f;
  const auto shining = [=](float x, float y) {  // from the upper left
    const float light = 0.5f + 0.35f * (middle.x - x + middle.y - y) / radius;
    return Mix(Darker(bronze, 0.45f), Rgb(0xa9cdb6), light);
  };
  PaintShadow(brush, /*halfWidth=*/radius);
  brush.Fill(Disc(middle, radius + 1.5f), ink);
  brush.Fill(Disc(middle, radius), Interpolated(shining, /*spacing=*/4));
  brush.Fill(Outline(Disc(middle, radius - 3), /*width=*/1.6f), Thin(ink, 0.6f));
  const Vec2 face = Vec2{1.45f, 1.45f} * radius;
  PaintDrawing(brush, "emblems/taotie", RectAround(middle, face * 0.5f));
  const auto ring = Disc(middle + Vec2{0, 0.80f * radius}, size.x * 0.13f);
  brush.Fill(Outline(ring, /*width=*/6), ink);
  brush.Fill(Outline(ring, /*width=*/3.6f), gold);
}

// Paints a stele with a glowing character. If `word` is 空 (empty), its treasure has been taken,
// and it is blank.
void PaintStele(Brush& brush, std::string_view word) {
  const Vec2 size = brush.Size(), middle = size * Vec2{0.5f, 0.46f};
  PaintShadow(brush, /*halfWidth=*/size.x * 0.4f);
  PaintEnlarged(brush, "halls/stele", {0.55f, 0.56f}, /*enlargement=*/1.2f);
  if (word == "空") return;
  brush.Fill(Disc(middle, size.x * 0.12f), Thin(lightning, 0.6f), /*softness=*/14);
  const float height = size.x * 0.32f;
  brush.Write(word, Face::Heading, height, middle + Vec2{1, 1.5f}, Rgb(0x23443c));  // its shadow
  brush.Write(word, Face::Heading, height, middle, Rgb(0xf4fff6));
}

// Paints a portal: rings of light on the ground, from which a pillar of light and sparks rise.
void PaintPortal(Brush& brush, std::string_view) {
  const Vec2 size = brush.Size(), foot = size * Vec2{0.5f, 0.70f}, half = size * Vec2{0.43f, 0.19f};
  constexpr Color white = Rgb(0xf0fff8);
  for (const float scale : {1.0f, 0.62f}) {
    const auto ring = Outline(Oval(foot, half * scale), /*width=*/1.8f);
    brush.Fill(ring, Thin(jade, 0.75f), /*softness=*/9);
    brush.Fill(ring, white, /*softness=*/1);
  }
  const auto pillar = [=](float x, float y) {  // fades upwards and to the sides
    const float side = (x - foot.x) / half.x, up = (foot.y - y) / foot.y;
    const float rays = 0.75f + 0.5f * Noise(x / 4, 0, /*seed=*/5);
    const float light = (1 - side * side) * (1 - up) * rays;
    return Thin(Mix(lightning, white, 0.4f), std::clamp(light, 0.0f, 0.8f));
  };
  brush.FillWithin({{foot.x - half.x, 0}, {2 * half.x, foot.y}}, Everywhere(), pillar);
  constexpr int sparks = 9;
  for (int i = 1; i <= sparks; ++i) {  // each higher than the last
    const float aside = 0.9f * half.x * Random(i, /*seed=*/1), up = 0.09f * foot.y * i;
    brush.FillDisc(foot + Vec2{aside, -up}, /*radius=*/1.3f, white, /*softness=*/1);
  }
}

// Paints the gate through which the player leaves the ruin, with daylight behind it.
void PaintExit(Brush& brush, std::string_view) {
  const Vec2 size = brush.Size();
  brush.Fill(Disc(size * Vec2{0.5f, 0.62f}, size.x * 0.24f), Thin(Rgb(0xfff3c4), 0.95f), 22);
  PaintEnlarged(brush, "halls/gate", {0.5f, 0.55f}, 1.12f);
}

void PaintOre(Brush& brush, std::string_view) {
  PaintShadow(brush, brush.Size().x * 0.4f);
  PaintEnlarged(brush, "items/ore", {0.5f, 0.60f}, 0.82f, {{"grade", "3"}});
  for (const Vec2 glint : {Vec2{0.44f, 0.46f}, {0.66f, 0.58f}, {0.32f, 0.60f}})
    brush.Fill(Disc(glint * brush.Size(), 1.6f), Rgb(0xf3f9ff), /*softness=*/2);
}

// Paints an iron spike that has come out of a hole in the floor.
void PaintSpike(Brush& brush, Vec2 foot, float halfWidth, float height) {
  const Vec2 tip = foot - Vec2{0, height};
  const auto iron = [=](float x, float) {  // lit from the left
    return Mix(Rgb(0xd5dcd8), Rgb(0x4b5352), 0.5f + 0.5f * (x - foot.x) / halfWidth);
  };
  brush.Fill(Oval(foot, Vec2{2.6f, 1.2f} * halfWidth), Rgb(0x1a1614));
  brush.Fill(Cone(tip - Vec2{0, 3}, foot, /*from=*/0.4f, /*to=*/halfWidth + 1.6f), ink);  // contour
  brush.Fill(Cone(tip, foot - Vec2{0, 1}, /*from=*/0, /*to=*/halfWidth),
             Interpolated(iron, /*spacing=*/2, /*columns=*/2));
}

void PaintTrap(Brush& brush, std::string_view) {
  const Vec2 size = brush.Size();
  constexpr Vec2 feet[] = {
      {0.3f, 0.45f}, {0.7f, 0.45f}, {0.5f, 0.62f}, {0.24f, 0.8f}, {0.76f, 0.8f}};
  for (const Vec2 foot : feet)  // from back to front
    PaintSpike(brush, foot * size, /*halfWidth=*/0.036f * size.x, /*height=*/0.34f * size.y);
}

struct Tile {
  std::string_view name;
  void (*paint)(Brush&, std::string_view word);
};
constexpr Tile tiles[] = {{"ground", PaintGround}, {"wall", PaintWall},   {"sword", PaintSword},
                          {"grass", PaintGrass},   {"chest", PaintChest}, {"stairs", PaintStairs},
                          {"gate", PaintGate},     {"lever", PaintLever}, {"stele", PaintStele},
                          {"portal", PaintPortal}, {"exit", PaintExit},   {"ore", PaintOre},
                          {"trap", PaintTrap},     {"foe", PaintFoe},     {"person", PaintFigure}};

}  // namespace

void PaintTile(Brush& brush, std::string_view what) {
  const size_t space = std::min(what.find(' '), what.size());
  const auto tile = std::ranges::find(tiles, what.substr(0, space), &Tile::name);
  if (tile != std::end(tiles)) tile->paint(brush, what.substr(std::min(space + 1, what.size())));
}
