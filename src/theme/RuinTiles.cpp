#include "theme/RuinTiles.h"

#include "theme/Brush.h"
#include "theme/FightPictures.h"
#include "theme/Palette.h"
#include "theme/People.h"
#include "theme/Sheet.h"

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

// Paints the floor of a cell: a stone slab, in some variants with scratches.
void PaintGround(Brush& brush, std::string_view variant) {
  const int seed = SeedOf(variant);
  brush.Fill(Everywhere(), joint);
  brush.Fill(Rough(Box(brush.Whole(1.2f), 4), 0.7f, seed), Soft([=](float x, float y) {
               return Mix(stone, Rgb(0xa99c82), 0.35f + 0.4f * Cloud(x / 26, y / 26, seed));
             }));
  if (seed % 3 != 0) return;  // the others have two scratches
  for (int i = 0; i < 2; ++i) {
    const Vec2 low{0.2f + 0.14f * i, 0.74f}, high{0.62f + 0.16f * i, 0.26f};
    brush.Fill(Line(brush.Size() * low, brush.Size() * high, 1.6f), Thin(Rgb(0x6d614c), 0.8f));
  }
}

// Paints a wall that is seen from above: its light top, and its dark front below.
void PaintWall(Brush& brush, std::string_view variant) {
  const Vec2 size = brush.Size(), edge{size.x, size.y * 0.66f};
  const int seed = SeedOf(variant);
  brush.Fill(Everywhere(), Soft([=](float x, float y) {
               return Mix(Darker(rock, 0.45f), rock, 0.3f + 0.4f * Cloud(x / 18, y / 30, seed));
             }));
  brush.Fill(Rough(Box({{0, 0}, edge}, 3), 1.6f, seed), Soft([=](float x, float y) {
               return Mix(rock, Rgb(0x7d8a80), 0.42f + 0.5f * Cloud(x / 22, y / 22, seed + 5));
             }));
  brush.Fill(Line({3, edge.y}, {edge.x - 3, edge.y}, 1.6f), Thin(night, 0.7f));
}

// Paints a sword that sticks in the ground. Its variants lean to different sides.
void PaintSword(Brush& brush, std::string_view variant) {
  const Vec2 size = brush.Size();
  const float lean = SeedOf(variant) % 2 ? 0.16f : -0.12f;
  const Vec2 foot{size.x * 0.5f, size.y * 0.78f}, top = foot + Vec2{lean, -0.62f} * size.y;
  const Vec2 guard = foot + (top - foot) * 0.68f;
  PaintShadow(brush, size.x * 0.16f);
  brush.Fill(Line(foot, top, 4.4f), Rgb(0x6f766f));
  brush.Fill(Line(foot, guard, 1.4f), Rgb(0xc5cdc4));  // the bright blade
  brush.Fill(Line(guard - Vec2{7, -lean * 7}, guard + Vec2{7, -lean * 7}, 3.4f), Rgb(0x59473a));
}

void PaintGrass(Brush& brush, std::string_view) {
  const Vec2 size = brush.Size(), foot{size.x * 0.5f, size.y * 0.76f};
  for (int i = -3; i <= 3; ++i)
    brush.Fill(
        Line(foot + Vec2{i * 3.0f, 0}, foot + Vec2{i * 6.5f, -size.y * (0.3f - 0.03f * i * i)}, 2),
        i % 2 ? Rgb(0x7c7a4e) : Rgb(0x5f6b48));
}

void PaintChest(Brush& brush, std::string_view) {
  const Vec2 size = brush.Size();
  const Rect chest{{size.x * 0.17f, size.y * 0.34f}, {size.x * 0.66f, size.y * 0.48f}};
  const Rect lid{chest.min, {chest.size.x, chest.size.y * 0.42f}};
  const Rect lock{{size.x / 2 - 5, chest.min.y + chest.size.y * 0.32f}, {10, 13}};
  PaintShadow(brush, size.x * 0.4f);
  brush.Fill(Rough(Box(chest, 5), 0.6f), Rgb(0x8a4f2a));
  brush.Fill(Box(lid, 5), Rgb(0xa9673a));
  brush.Fill(Outline(Box(chest, 5), 3), gold);
  brush.Fill(Line({lid.min.x, lid.Max().y}, lid.Max(), 3), gold);
  brush.Fill(Box(lock, 3), Rgb(0xf0cf6a));
}

// Paints stairs that lead down into the dark: each step is darker and narrower than the last.
void PaintStairs(Brush& brush, std::string_view) {
  const Vec2 size = brush.Size();
  constexpr int steps = 5;
  const float height = size.y - 14;  // of all steps
  brush.Fill(Box(brush.Whole(4), 4), night);
  for (int i = 0; i < steps; ++i) {
    const float part = 1.0f * i / steps, inset = 6 + 11 * part;
    const Rect step{{inset, 6 + height * part}, {size.x - 2 * inset, height / steps - 2}};
    brush.Fill(Box(step, 1), Mix(Rgb(0xe9dcc0), Rgb(0x4a463e), part));
  }
}

// Paints a closed gate in a wall. Light shines through between its wings.
void PaintGate(Brush& brush, std::string_view) {
  const Vec2 size = brush.Size();
  PaintWall(brush, /*variant=*/"2");
  brush.Fill(Box(brush.Whole(7), 3), Soft([](float x, float y) {
               return Mix(Rgb(0x8c8a78), Rgb(0x5c5f55), 0.5f + 0.5f * Cloud(x / 12, y / 12, 9));
             }));
  brush.Fill(Line({size.x / 2, 7}, {size.x / 2, size.y - 7}, 2), lightning);
  for (const float side : {0.32f, 0.68f})  // two rings to pull
    brush.Fill(Outline(Disc({size.x * side, size.y / 2}, 6), 2.4f), gold);
}

// Paints a lever as a bronze face with two golden eyes, and a ring below them to pull.
void PaintLever(Brush& brush, std::string_view) {
  const Vec2 size = brush.Size(), middle{size.x / 2, size.y * 0.46f};
  PaintShadow(brush, size.x * 0.34f);
  brush.Fill(Rough(Disc(middle, size.x * 0.33f), 0.8f), bronze);
  brush.Fill(Disc(middle - Vec2{4, 5}, size.x * 0.2f), Thin(Rgb(0xa9cdb6), 0.5f), 8);
  for (const float side : {-1.0f, 1.0f})
    brush.Fill(Disc(middle + Vec2{side * size.x * 0.13f, -size.y * 0.07f}, 3.4f), Rgb(0xf0cf6a));
  brush.Fill(Outline(Disc(middle + Vec2{0, size.y * 0.22f}, size.x * 0.13f), 4), gold);
}

// Paints a stele with a glowing character. After the player has taken its treasure, it is blank.
void PaintStele(Brush& brush, std::string_view word) {
  const Vec2 size = brush.Size();
  const Rect slab{{size.x * 0.27f, size.y * 0.08f}, {size.x * 0.46f, size.y * 0.76f}};
  const Rect base{{size.x * 0.18f, size.y * 0.78f}, {size.x * 0.64f, size.y * 0.1f}};
  PaintShadow(brush, size.x * 0.34f);
  brush.Fill(Rough(Box(slab, 8), 0.8f), Rgb(0x58605a));
  brush.Fill(Box({slab.min + Vec2{3, 3}, slab.size - Vec2{6, 6}}, 6), Rgb(0x737d75));
  brush.Fill(Box(base, 2), Rgb(0x4b524d));
  if (word == "空") return;  // "empty"
  brush.Fill(Disc(slab.Center(), size.x * 0.16f), Thin(lightning, 0.5f), 12);
  brush.Write(word, Face::Heading, size.x * 0.34f, slab.Center(), Rgb(0xf4fff6));
}

// Paints a portal: three rings of light, surrounded by golden points.
void PaintPortal(Brush& brush, std::string_view) {
  const Vec2 size = brush.Size(), middle = size * 0.5f;
  brush.Fill(Disc(middle, size.x * 0.4f), Thin(jade, 0.4f), 10);
  for (int i = 0; i < 3; ++i)
    brush.Fill(Outline(Disc(middle, size.x * (0.14f + 0.11f * i)), 3 - 0.6f * i),
               Mix(Rgb(0xe8fff2), lightning, i / 2.0f));
  for (int i = 0; i < 8; ++i) {
    const float angle = i * 0.7854f;  // an eighth of a turn
    brush.Fill(Disc(middle + Vec2{std::cos(angle), std::sin(angle)} * (size.x * 0.43f), 2.4f),
               gold);
  }
}

// Paints the gate through which the player leaves the ruin.
void PaintExit(Brush& brush, std::string_view) {
  const Sheet sheet{brush, brush.Whole()};
  const float height = brush.Size().y;
  constexpr Color post = Rgb(0x3b2a22), roof = Rgb(0x27312f);
  sheet.Fill(Box({sheet.At(22, 76), Vec2{56, 66} * sheet.Unit()}), Soft([=](float, float y) {
               return Thin(Mix(Rgb(0xfffbe8), Rgb(0xf2c873), y / height), 0.95f);  // light
             }));
  for (const float x : {18.0f, 74.0f}) {
    sheet.Block({x, 68}, {8, 74}, post);
    sheet.Block({x - 2.5f, 139}, {13, 6}, stone, 2);  // the foot of the post
  }
  sheet.Block({14, 72}, {72, 6}, post);
  sheet.Roof({50, 56}, 47, 25, roof);
  sheet.Block({41, 55}, {18, 8}, roof, 2);  // the ridge
  brush.Write("出", Face::Heading, 36 * sheet.Unit(), sheet.At(50, 112), sealRed);
}

void PaintOre(Brush& brush, std::string_view) {
  const Vec2 size = brush.Size();
  PaintShadow(brush, size.x * 0.36f);
  constexpr Vec2 lumps[] = {{0.36f, 0.62f}, {0.64f, 0.64f}, {0.5f, 0.46f}};
  for (int i = 0; i < 3; ++i)
    brush.Fill(Rough(Disc(lumps[i] * size, size.x * 0.18f), 2.4f, i), Soft([=](float x, float y) {
                 return Mix(Rgb(0x2f3540), Rgb(0x7c8ba6), 0.4f + 0.6f * Cloud(x / 9, y / 9, i));
               }));
  for (const Vec2 glint : {Vec2{0.44f, 0.4f}, {0.7f, 0.58f}, {0.34f, 0.56f}})
    brush.Fill(Disc(glint * size, 2.2f), Rgb(0xf3f9ff));
}

void PaintTrap(Brush& brush, std::string_view) {
  const Vec2 size = brush.Size();
  for (int i = 0; i < 4; ++i)
    brush.Fill(Line({size.x * (0.2f + 0.18f * i), size.y * 0.8f},
                    {size.x * (0.3f + 0.18f * i), size.y * 0.2f}, 3),
               Thin(sealRed, 0.8f));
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
