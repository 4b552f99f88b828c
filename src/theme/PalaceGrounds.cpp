#include "theme/PalaceGrounds.h"

#include <cstdlib>

#include "theme/Landmarks.h"
#include "theme/Landscape.h"
#include "theme/Sheet.h"
#include "theme/Vignettes.h"

namespace {

using namespace Palette;

constexpr Color tiles = Rgb(0x2d4a4c), wall = Rgb(0xf2ead8), pillar = Rgb(0xa83a30),
                stone = Rgb(0xb9b5a8), shadow = Rgb(0x5d6b66), glow = Rgb(0xffe9a8);

// Paints a house with red pillars on a stone base. `half` is half of the roof's width.
void House(const Sheet& sheet, Vec2 ridge, float half, float roofHeight) {
  constexpr float ground = 144;
  const float top = ridge.y + roofHeight * 0.8f, wide = half * 0.74f;  // of the walls
  sheet.Block({ridge.x - wide, top}, {2 * wide, ground - top}, wall);
  for (float x = ridge.x - wide; x <= ridge.x + wide + 1; x += wide * 2 / 3)
    sheet.Stroke({x, top + 2}, {x, ground}, 3.4f, pillar);
  sheet.Block({ridge.x - wide - 6, ground - 3}, {2 * wide + 12, 8}, stone, 2);
  sheet.Roof(ridge, half, roofHeight, tiles);
}

// Paints a tower with the foot at x = `middle`. `top` is the y position of its spire.
void Tower(const Sheet& sheet, float middle, float top, int storeys) {
  constexpr float ground = 142;
  PaintTower(sheet.brush, sheet.At(middle, ground), (ground - top) * sheet.Unit(), storeys);
}

// Paints a peach tree in blossom, with its first fruits.
void Tree(const Sheet& sheet, Vec2 foot, float height, int seed) {
  constexpr Color bark = Rgb(0x54392e), leaf = Rgb(0x6a8c5b), stalk = Rgb(0x55794f);
  constexpr Color peach = Rgb(0xf3c08d), redCheek = Rgb(0xd9594c);
  const Vec2 fork{foot.x + 2, foot.y - height * 0.42f};
  sheet.Stroke(foot, fork, 5, bark);
  for (const Vec2 bough : {Vec2{-0.30f, -0.24f}, {0.02f, -0.34f}, {0.30f, -0.20f}})
    sheet.Stroke(fork, fork + bough * height, 2.6f, bark);
  // The top of the tree is wide and flat, and its blossoms are lighter towards the sun.
  constexpr int clusters = 64;
  for (int i = 0; i < clusters; ++i) {
    const float number = static_cast<float>(i), up = number / clusters;
    const float half = 0.62f * std::sqrt(1 - 0.8f * up * up);
    const Vec2 at{foot.x + 2 + height * half * Noise(number * 1.7f, 0, seed),
                  foot.y - height * (0.56f + 0.36f * up + 0.04f * Noise(number, 3, seed))};
    const float light = std::clamp(up + 0.25f * Noise(number * 2.9f, 5, seed), 0.0f, 1.0f);
    sheet.Spot(at, height * 0.052f, Mix(Rgb(0xc8647c), Rgb(0xfdeae6), light), 0.7f);
    if (i % 5 == 1) sheet.Stroke(at, at + Vec2{4, -3}, 2, leaf);  // every fifth has a leaf
  }
  for (const Vec2 fruit : {Vec2{-0.28f, 0.52f}, {0.16f, 0.50f}, {0.36f, 0.58f}}) {
    const Vec2 at{foot.x + fruit.x * height, foot.y - fruit.y * height};
    sheet.Stroke({at.x, at.y - 3}, {at.x + 5, at.y - 6}, 2, stalk);
    sheet.Spot(at, 3.2f, peach, 0.5f);
    sheet.Spot({at.x + 0.9f, at.y - 0.6f}, 1.7f, redCheek, 1.6f);
  }
}

// Paints coloured clouds in a round golden frame: a magic mirror, or a passage to another world.
void Ring(const Sheet& sheet, Vec2 middle, float radius, Color upper, Color lower) {
  const Vec2 at = sheet.At(middle.x, middle.y);
  const float unit = sheet.Unit(), wide = radius * unit;
  sheet.Fill(Disc(at, wide), Soft([=](float x, float y) {
               const float down = 0.5f + (y - at.y) / wide / 2;
               return Mix(upper, lower, down + 0.5f * Cloud(x / wide * 2, y / wide, 5));
             }));
  sheet.Fill(Outline(Disc(at, wide), 6 * unit), gold);
  sheet.Fill(Outline(Disc(at, wide + 4 * unit), 1.5f * unit), wood);
}

constexpr std::pair<std::string_view, void (*)(const Sheet&)> buildings[] = {
    {"jianzao1001",  // tower that gathers spirit energy
     [](const Sheet& sheet) {
       Tower(sheet, 50, 46, 3);
       sheet.Spot({50, 52}, 9, glow, 10);
       sheet.Spot({50, 52}, 5, Rgb(0x69b9b0), 1);
     }},
    {"jianzao2001",  // training ground
     [](const Sheet& sheet) {
       sheet.Bowl({50, 132}, {48, 17}, 100, shadow);
       sheet.Bowl({50, 127}, {46, 15}, 100, Rgb(0xd9cfb8));
       sheet.Fill(Outline(Disc(sheet.At(50, 127), 9 * sheet.Unit()), 2), Thin(sealRed, 0.8f));
       for (const float side : {-1.0f, 1.0f}) {
         sheet.Stroke({50 + side * 38, 132}, {50 + side * 38, 66}, 3, wood);
         sheet.Block({side < 0 ? 14.0f : 66.0f, 68}, {20, 28}, sealRed);
         sheet.Stroke({50 - side * 22, 124}, {50 + side * 16, 72}, 3, wood);
         sheet.Stroke({50 + side * 16, 72}, {50 + side * 20, 66}, 5, Rgb(0xdfe3df));
       }
     }},
    {"jianzao3001",  // library
     [](const Sheet& sheet) {
       House(sheet, {50, 92}, 48, 20);
       sheet.Block({28, 76}, {44, 18}, wall);
       sheet.Roof({50, 62}, 34, 18, tiles);
       sheet.Block({38, 104}, {24, 12}, gold);
     }},
    {"jianzao4001",  // smithy
     [](const Sheet& sheet) {
       sheet.Smoke({74, 92}, 50, 4);
       House(sheet, {44, 92}, 42, 20);
       sheet.Block({68, 92}, {13, 50}, shadow);
       sheet.Spot({44, 132}, 9, Thin(Rgb(0xf0803a), 0.95f), 8);
     }},
    {"yushouyuan",  // garden of spirit beasts
     [](const Sheet& sheet) {
       PaintPine(sheet.brush, sheet.At(18, 138), 74 * sheet.Unit(), 0.15f, Rgb(0x3d5b4c));
       House(sheet, {58, 92}, 36, 18);
       for (float x = 4; x < 98; x += 10) sheet.Stroke({x, 134}, {x, 149}, 2.6f, wood);
       sheet.Stroke({2, 139}, {98, 139}, 2.2f, wood);
     }},
    {"jianzao6001",  // gold mine
     [](const Sheet& sheet) {
       PaintHall(sheet.brush, "洞");
       for (int i = 0; i < 6; ++i) {  // crystals, which lean a little to one side
         const float x = 14 + 14 * float(i), top = 147 - float(12 + 9 * (i * 5 % 3));
         const float lean = 4 * Noise(x, 1, 7);
         sheet.Stroke({x, 147}, {x + lean, top}, 6, Rgb(0x7fc4c6));
         sheet.Stroke({x + 1.5f, 145}, {x + 2 + lean, top}, 2, Rgb(0xe4fbf6));
       }
     }},
    {"pantaoyuan",
     [](const Sheet& sheet) {
       Tree(sheet, {37, 142}, 58, 3);
       Tree(sheet, {66, 144}, 54, 8);
       Tree(sheet, {50, 149}, 76, 12);
     }},
    {"jianzao8001",  // mirror that finds small worlds
     [](const Sheet& sheet) {
       sheet.Block({20, 138}, {60, 10}, stone, 3);
       sheet.Stroke({30, 140}, {40, 108}, 6, wood);
       sheet.Stroke({70, 140}, {60, 108}, 6, wood);
       Ring(sheet, {50, 84}, 32, Rgb(0x2c4a72), Rgb(0xb8dbe2));
     }},
    {"wanxianlou", [](const Sheet& sheet) { Tower(sheet, 50, 44, 5); }},
    {"jianzao11001",  // terrace where divine abilities are tested
     [](const Sheet& sheet) {
       for (int i = 0; i < 3; ++i)
         sheet.Block({6.0f + 9 * float(i), 138.0f - 9 * float(i)}, {88.0f - 18 * float(i), 10},
                     Mix(stone, lightPaper, 0.3f * float(i)), 2);
       for (const float x : {30.0f, 70.0f}) sheet.Block({x - 6, 78}, {12, 44}, Rgb(0x7fa79d), 3);
       sheet.Spot({50, 96}, 17, Thin(Rgb(0xa98bdc), 0.7f), 12);
       sheet.Spot({50, 96}, 7, lightPaper, 4);
     }},
    {"jianzao13001",
     [](const Sheet& sheet) {
       Tower(sheet, 27, 50, 4);
       Tower(sheet, 73, 58, 4);
     }},
    {"jianzao15001",  // market in the void
     [](const Sheet& sheet) {
       Ring(sheet, {50, 84}, 30, Rgb(0x4b3a78), Rgb(0xcfa7dc));
       House(sheet, {50, 104}, 46, 17);
       for (const float x : {20.0f, 50.0f, 80.0f}) sheet.Spot({x, 128}, 4.5f, Rgb(0xe0552f), 1);
     }},
    {"jianzao17001",  // ruined mansions
     [](const Sheet& sheet) {
       for (const float x : {18.0f, 40.0f, 64.0f, 84.0f})
         sheet.Block({x - 4, x > 70 ? 112.0f : 86.0f}, {8, x > 70 ? 36.0f : 62.0f}, stone, 2);
       sheet.Roof({40, 70}, 40, 18, shadow);
       sheet.Bowl({52, 146}, {46, 9}, 139, Rgb(0x7f9a72));
       sheet.Spot({52, 116}, 10, Thin(glow, 0.8f), 10);
     }},
    {"jianzao19001",  // pavilion for guests
     [](const Sheet& sheet) {
       for (const float x : {22, 41, 59, 78}) sheet.Stroke({x, 100}, {x, 144}, 5, pillar);
       sheet.Block({12, 139}, {76, 10}, stone, 3);
       sheet.Roof({50, 74}, 46, 28, tiles);
     }},
    {"jianzao21001",  // pool through which partners ascend
     [](const Sheet& sheet) {
       sheet.Bowl({50, 130}, {48, 18}, 100, stone);
       sheet.Bowl({50, 129}, {42, 14}, 100, Rgb(0x78bfc0));
       sheet.Fill(Box({sheet.At(38, 46), Vec2{24, 84} * sheet.Unit()}, 8), Thin(glow, 0.6f), 16);
       for (const float x : {22.0f, 50.0f, 76.0f}) sheet.Spot({x, 129}, 5.5f, Rgb(0xe9a3b0), 2);
     }},
    {"sanjietongdao",  // passage between the three realms
     [](const Sheet& sheet) {
       sheet.Block({8, 138}, {84, 10}, stone, 3);
       Ring(sheet, {50, 92}, 38, Rgb(0x8a5fb0), Rgb(0xf7d9a0));
       for (const float x : {10.0f, 90.0f}) {
         sheet.Stroke({x, 142}, {x, 70}, 8, wall);
         sheet.Roof({x, 60}, 13, 12, tiles);
       }
     }},
    {"lingguang",  // light above some of the buildings
     [](const Sheet& sheet) {
       sheet.Spot({50, 60}, 20, Thin(glow, 0.55f), 26);
       for (int i = 0; i < 5; ++i)
         sheet.Spot({22.0f + 14 * float(i), 50.0f + 9 * float(i % 2)}, 2, lightPaper, 2);
     }},
};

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

// Paints a building of the player's palace. Returns false if none has this name.
bool PaintPalaceBuilding(Brush& brush, std::string_view name) {
  const Vec2 size = brush.Size();
  const Rect face{{size.x * 0.09f, 0}, {size.x * 0.82f, size.y * 0.84f}};  // leaves a margin
  const auto found = std::ranges::find(buildings, name, [](auto& each) { return each.first; });
  if (found == std::end(buildings)) return false;
  found->second({brush, face});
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
  const Vec2 size = brush.Size(), middle{size.x / 2, size.y * 0.56f};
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
