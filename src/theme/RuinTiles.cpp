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

// Paints the shadow of a thing: a flat oval around its foot. `half` is half of the shadow's width.
void PaintShadow(Brush& brush, float half) {
  constexpr float flatness = 0.3f;
  const Vec2 foot = brush.Size() * Vec2{0.5f, 0.84f};
  const auto oval = [=](float x, float y) {
    const float dx = (x - foot.x) / half, dy = (y - foot.y) / (half * flatness);
    return (std::sqrt(dx * dx + dy * dy) - 1) * half * flatness;
  };
  brush.Fill(oval, Thin(ink, 0.35f), /*softness=*/6);
}

// Paints a part of a drawing so large that it fills the tile. `middle` is the point of the drawing
// that is in the middle of the tile, and `enlargement` is 1 for the whole drawing.
void PaintEnlarged(Brush& brush, std::string_view drawing, Vec2 middle, float enlargement,
                   const Inks& inks = {}) {
  const Vec2 size = brush.Size() * enlargement;
  PaintDrawing(brush, drawing, {brush.Size() * 0.5f - middle * size, size}, inks);
}

// Paints the floor of a cell: a worn slab with light on its upper edges. Some are cracked, some
// have scars of swords, and moss grows from the joints of others.
void PaintGround(Brush& brush, std::string_view variant) {
  const int seed = SeedOf(variant);
  const Vec2 size = brush.Size();
  const auto slab = Rough(Box(brush.Whole(1.8f), 5), 0.9f, seed);
  brush.Fill(Everywhere(), Darker(joint, 0.45f));
  brush.Fill(slab, Mix(stone, lightPaper, 0.55f));
  const Rect worn{{3.4f, 3.6f}, size - Vec2{5.4f, 5.8f}};
  brush.Fill(Rough(Box(worn, 5), 0.8f, seed),
             Interpolated(
                 [=](float x, float y) {
                   const float stains = 0.35f + 0.55f * Cloud(x / 24, y / 24, seed);
                   return Mix(stone, Rgb(0x9d8f74), stains + 0.14f * (x + y) / size.x);
                 },
                 /*spacing=*/4));
  const auto crack = [&](float x, float y, float width) {
    return std::abs(Noise(x / 30 + seed, y / 30, seed)) * 30 - width;
  };
  if (seed % 4 == 1)
    brush.Fill([&](float x, float y) { return std::max(crack(x, y, 0.5f), size.x * 1.3f - x - y); },
               Thin(Rgb(0x5d5240), 0.55f));
  if (seed % 4 == 2)
    PaintTuft(brush, size * Vec2{0.84f, 0.93f}, size.y * 0.17f, Rgb(0x6f7d4d), seed);
  if (seed % 3 != 0) return;  // the others have two scars, deep in the middle
  for (int i = 0; i < 2; ++i) {
    const Vec2 low = size * Vec2{0.20f + 0.15f * i, 0.76f},
               high = size * Vec2{0.60f + 0.15f * i, 0.28f};
    const Vec2 quarter = (high - low) * 0.25f;
    brush.Fill(Line(low + Vec2{1, 1}, high + Vec2{1, 1}, 1.2f), Thin(lightPaper, 0.5f));
    brush.Fill(Line(low, high, 1.1f), Thin(Rgb(0x5d5240), 0.7f));
    brush.Fill(Line(low + quarter, high - quarter, 2.2f), Rgb(0x5d5240));
  }
}

// Paints a wall that is seen from above: the rough slabs on its top, and its front of two rows of
// stones below, which is darker at the foot.
void PaintWall(Brush& brush, std::string_view variant) {
  const Vec2 size = brush.Size();
  const float edge = size.y * 0.62f, row = (size.y - edge) / 2;
  const int seed = SeedOf(variant);
  brush.Fill(Everywhere(), Rgb(0x1b2120));
  for (int i = 0; i < 5; ++i) {  // the stones of the front; those of the lower row are shifted
    const bool isLower = i >= 2;
    const float width = size.x / 2, x = isLower ? (i - 2.5f) * width : i * width;
    const Rect block{{x + 1, edge + (isLower ? row : 0) + 1}, {width - 2, row - 1.5f}};
    const float light = 0.62f - (isLower ? 0.3f : 0) + 0.12f * Noise(i * 2.7f, seed);
    brush.Fill(Rough(Box(block, 2.5f), 0.6f, seed + i), Mix(Rgb(0x222a29), rock, light));
    brush.Fill(Line(block.min + Vec2{3, 1.5f}, {block.Max().x - 3, block.min.y + 1.5f}, 1.1f),
               Thin(Rgb(0x93a198), 0.35f));
  }
  const Rect top{{0.8f, 0.8f}, {size.x - 1.6f, edge - 1}};
  brush.Fill(Rough(Box(top, 3), 1.2f, seed), Rgb(0x9fab9f));  // light on its edge
  const Rect surface{top.min + Vec2{1.6f, 1.8f}, top.size - Vec2{3.2f, 3.8f}};
  brush.Fill(Rough(Box(surface, 3), 1.2f, seed),
             Interpolated(
                 [=](float x, float y) {
                   const float stains = 0.45f + 0.6f * Cloud(x / 17, y / 17, seed + 5);
                   return Mix(rock, Rgb(0x7f8c82), stains);
                 },
                 /*spacing=*/4));
  if (seed % 3 == 1)
    PaintTuft(brush, {size.x * 0.3f, edge + 1}, size.y * 0.2f, Rgb(0x5c7350), seed);
}

// Paints an old sword that sticks in the ground. Its variants lean to different sides.
void PaintSword(Brush& brush, std::string_view variant) {
  const Vec2 size = brush.Size();
  const float lean = SeedOf(variant) % 2 ? 0.17f : -0.13f;
  const Vec2 foot{size.x * 0.5f, size.y * 0.80f}, top = foot + Vec2{lean, -0.70f} * size.y;
  const Vec2 guard = foot + (top - foot) * 0.66f, across{8.5f, -lean * 8.5f};
  PaintShadow(brush, size.x * 0.2f);
  const auto part = [&](Vec2 from, Vec2 to, float width, Color color) {
    brush.Fill(Line(from, to, width + 2.4f), ink);
    brush.Fill(Line(from, to, width), color);
  };
  part(foot, guard, 5.2f, Rgb(0x7f8d8c));
  brush.Fill(Line(foot - Vec2{1.2f, 0}, guard - Vec2{1.2f, 0}, 1.4f), Rgb(0xe3ebe4));
  part(guard, top, 3.6f, Rgb(0x6d4a35));
  part(guard - across, guard + across, 3.4f, bronze);
  brush.Fill(Disc(top, 3.6f), ink);
  brush.Fill(Disc(top, 2.4f), gold);
  PaintTuft(brush, foot + Vec2{6, 3}, size.y * 0.12f, Rgb(0x6f7048), 3);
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
    const float part = 1.0f * i / steps, inset = 5 + 13 * part, y = 5 + height * i;
    const Color tread = Mix(Rgb(0xd9cbae), Rgb(0x2b2825), part);
    const Rect step{{inset, y}, {size.x - 2 * inset, height - 1.5f}};
    brush.Fill(Rough(Box(step, 1), 0.5f, i), Darker(tread, 0.45f));
    brush.Fill(Rough(Box({step.min, {step.size.x, height * 0.5f}}, 1), 0.5f, i), tread);
  }
}

// Paints a closed gate, which is locked with chains.
void PaintGate(Brush& brush, std::string_view) {
  PaintWall(brush, /*variant=*/"2");
  PaintEnlarged(brush, "places/sealed-door", {0.5f, 0.52f}, 1.55f);
}

// Paints a lever as a beast's face of bronze, and a ring in its mouth to pull.
void PaintLever(Brush& brush, std::string_view) {
  const Vec2 size = brush.Size(), middle{size.x / 2, size.y * 0.44f};
  const float radius = size.x * 0.34f;
  PaintShadow(brush, radius);
  brush.Fill(Disc(middle, radius + 1.5f), ink);
  brush.Fill(Disc(middle, radius), Interpolated(
                                       [=](float x, float y) {
                                         const float light =
                                             0.5f + (middle.x - x + middle.y - y) / radius * 0.35f;
                                         return Mix(Darker(bronze, 0.45f), Rgb(0xa9cdb6), light);
                                       },
                                       /*spacing=*/4));
  brush.Fill(Outline(Disc(middle, radius - 3), 1.6f), Thin(ink, 0.6f));
  const Vec2 face = Vec2{1, 1} * (1.45f * radius);
  PaintDrawing(brush, "emblems/taotie", {middle - face * 0.5f, face});
  const Vec2 ring = middle + Vec2{0, radius * 0.80f};
  brush.Fill(Outline(Disc(ring, size.x * 0.13f), 6), ink);
  brush.Fill(Outline(Disc(ring, size.x * 0.13f), 3.6f), gold);
}

// Paints a stele with a glowing character. After the player has taken its treasure, it is blank.
void PaintStele(Brush& brush, std::string_view word) {
  const Vec2 size = brush.Size(), middle = size * Vec2{0.5f, 0.46f};
  PaintShadow(brush, size.x * 0.4f);
  PaintEnlarged(brush, "halls/stele", {0.55f, 0.56f}, 1.2f);
  if (word == "空") return;  // "empty"
  brush.Fill(Disc(middle, size.x * 0.12f), Thin(lightning, 0.6f), 14);
  brush.Write(word, Face::Heading, size.x * 0.32f, middle + Vec2{1, 1.5f}, Rgb(0x23443c));
  brush.Write(word, Face::Heading, size.x * 0.32f, middle, Rgb(0xf4fff6));
}

// Paints a portal: rings of light on the ground, from which a pillar of light rises.
void PaintPortal(Brush& brush, std::string_view) {
  const Vec2 size = brush.Size(), foot = size * Vec2{0.5f, 0.70f}, half = size * Vec2{0.43f, 0.19f};
  constexpr Color core = Rgb(0xf0fff8);
  const auto pillar = [=](float x, float y) {
    const float aside = std::abs(x - foot.x) / half.x, up = (foot.y - y) / foot.y;
    const float rays = 0.75f + 0.5f * Noise(x / 4, 0, /*seed=*/5);
    return Thin(Mix(lightning, core, 0.4f),
                std::clamp((1 - aside * aside) * (1 - up) * rays, 0.0f, 0.8f));
  };
  for (const float part : {1.0f, 0.62f}) {
    const auto ring = Outline(Oval(foot, half * part), 1.8f);
    brush.Fill(ring, Thin(jade, 0.75f), /*softness=*/9);
    brush.Fill(ring, core, /*softness=*/1);
  }
  brush.FillWithin({{foot.x - half.x, 0}, {2 * half.x, foot.y}}, Everywhere(), pillar);
  for (int i = 0; i < 9; ++i) {  // sparks that rise
    const Vec2 spark = foot + Vec2{half.x * 0.9f * Noise(i * 2.3f, 1), -foot.y * 0.09f * (i + 1)};
    brush.Fill(Disc(spark, 1.3f), core, /*softness=*/1);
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

// Paints iron spikes that have come out of the floor.
void PaintTrap(Brush& brush, std::string_view) {
  const Vec2 size = brush.Size();
  constexpr Vec2 feet[] = {
      {0.3f, 0.45f}, {0.7f, 0.45f}, {0.5f, 0.62f}, {0.24f, 0.8f}, {0.76f, 0.8f}};
  for (const Vec2 place : feet) {  // from back to front
    const Vec2 foot = place * size, top = foot - Vec2{0, 0.34f * size.y};
    const float half = 0.036f * size.x;
    brush.Fill(Oval(foot, Vec2{2.6f, 1.2f} * half), Rgb(0x1a1614));
    brush.Fill(Cone(top - Vec2{0, 3}, foot, 0.4f, half + 1.6f), ink);
    brush.Fill(Cone(top, foot - Vec2{0, 1}, 0, half),
               Interpolated(
                   [=](float x, float) {
                     return Mix(Rgb(0xd5dcd8), Rgb(0x4b5352), 0.5f + (x - foot.x) / half * 0.5f);
                   },
                   /*spacing=*/2, /*columns=*/2));
  }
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
