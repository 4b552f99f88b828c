#include "theme/Vignettes.h"

#include "theme/Brush.h"
#include "theme/Drawing.h"
#include "theme/Landscape.h"
#include "theme/Palette.h"
#include "theme/Sheet.h"

namespace {

using namespace Palette;

constexpr Color dark = Rgb(0x2f3836), gray = Rgb(0x66736d), pale = Rgb(0xa3ada4);
constexpr Color redWood = Rgb(0x8c3b31), water = Rgb(0x79b3b5), bronze = Rgb(0x4a5a52);

void PaintPalace(const Sheet& sheet) {
  sheet.Hills(116, 26, /*seed=*/3, pale);
  PaintPagoda(sheet.brush, sheet.At(34, 118), 74 * sheet.Unit(), gray);
  sheet.Hills(138, 16, /*seed=*/8, dark);
}

void PaintCave(const Sheet& sheet) {
  sheet.Hills(116, 34, /*seed=*/46, pale);
  sheet.Hills(124, 30, /*seed=*/21, gray);
  sheet.Spot({38, 122}, 15, dark, 2);  // the mouth of the cave, with a round top
  sheet.Block({23, 122}, {30, 20}, dark);
  sheet.Spot({38, 124}, 6, Thin(Rgb(0xe7a45a), 0.75f), 9);  // a fire inside
  for (int i = 0; i < 3; ++i)                               // steps
    sheet.Stroke({22.0f - 4 * i, 141 + 3.5f * i}, {54.0f + 4 * i, 141 + 3.5f * i}, 1.6f, gray);
}

// Paints a cauldron on a fire. The sheet is 100 units wide and 150 high.
void PaintCauldron(const Sheet& sheet) {
  constexpr float middle = 41;
  for (const float x : {30.0f, 40.0f, 52.0f}) sheet.Smoke({x, 92}, /*height=*/46, /*seed=*/int(x));
  for (const float x : {24.0f, middle, 58.0f})  // legs, which spread towards the ground
    sheet.Stroke({x, 124}, {x + (x - middle) * 0.18f, 145}, 4.5f, dark);
  sheet.Spot({middle, 143}, 6, Thin(Rgb(0xd8572e), 0.85f), /*softness=*/8);  // the fire
  sheet.Bowl({middle, 104}, {27, 25}, /*cut=*/99, bronze);
  sheet.Block({12, 95}, {58, 6}, dark, 2);  // the rim
  for (const float x : {18.0f, 56.0f})      // handles
    sheet.Fill(Outline(Box({sheet.At(x, 84), Vec2{8, 11} * sheet.Unit()}, 2), 2.2f), dark);
  sheet.Fill(Outline(Disc(sheet.At(middle, 112), 7 * sheet.Unit()), 1.4f), Thin(gold, 0.9f));
}

void PaintMarketStall(const Sheet& sheet) {
  sheet.Hills(112, 22, /*seed=*/33, pale);
  sheet.Stroke({20, 52}, {20, 146}, 2.6f, dark);  // the flagpole
  sheet.Stroke({16, 58}, {48, 58}, 2, dark);
  sheet.Block({25, 60}, {20, 36}, sealRed);  // the flag
  sheet.brush.Write("市", Face::Heading, 16 * sheet.Unit(), sheet.At(35, 77), lightPaper);
  sheet.Roof({58, 108}, 38, 15, dark);  // the stall
  sheet.Block({32, 122}, {50, 22}, Thin(gray, 0.75f));
  for (const float x : {38.0f, 57.0f, 76.0f}) sheet.Spot({x, 127}, 4.2f, Rgb(0xc8452f), 1);
  sheet.Stroke({10, 146}, {92, 146}, 1.6f, gray);  // the ground
}

void PaintTeapotAndCups(const Sheet& sheet) {
  sheet.Smoke({66, 112}, 34, /*seed=*/2);
  sheet.Smoke({84, 116}, 26, /*seed=*/5);
  const auto handle = Outline(Disc(sheet.At(13, 117), 10 * sheet.Unit()), 3 * sheet.Unit());
  sheet.Fill(handle, dark);
  sheet.Stroke({46, 122}, {60, 106}, 4.5f, bronze);  // the spout
  sheet.Bowl({33, 119}, {20, 18}, 103, bronze);
  sheet.Block({22, 100}, {22, 4}, dark, 2);  // the lid and its knob
  sheet.Spot({33, 98}, 3, sealRed);
  for (const float x : {66.0f, 84.0f}) sheet.Bowl({x, 126}, {8, 11}, 126, gray);  // cups
  sheet.Stroke({6, 140}, {94, 139}, 2.4f, dark);                                  // the table
}

void PaintHut(const Sheet& sheet) {
  sheet.Spot({32, 66}, 15, Thin(Rgb(0xe2b45c), 0.55f), 2);  // the sun
  sheet.Hills(112, 30, /*seed=*/46, pale);
  PaintPine(sheet.brush, sheet.At(22, 132), 52 * sheet.Unit(), 0.2f, dark);
  sheet.Roof({64, 114}, 20, 12, gray);
  sheet.Block({52, 125}, {24, 14}, Thin(gray, 0.7f));  // the walls, and a light in the door
  sheet.Spot({64, 132}, 3.5f, Thin(Rgb(0xe7a45a), 0.9f), 3);
  sheet.Hills(144, 14, /*seed=*/50, dark);
}

void PaintSwordInGround(const Sheet& sheet) {
  sheet.Hills(124, 24, /*seed=*/55, pale);
  constexpr float bladeLength = 67.7f;
  const Vec2 tip{52, 138}, guard{30, 74}, upwards = (guard - tip) * (1 / bladeLength);
  const Vec2 pommel = guard + upwards * 17, knot{14, 76};
  sheet.Stroke(tip, guard, 5, gray);  // the blade, and the light on it
  sheet.Stroke(tip + Vec2{0.8f, 0}, guard + Vec2{0.8f, 0}, 1.6f, lightPaper);
  sheet.Stroke(guard + Vec2{-10, 3.4f}, guard + Vec2{10, -3.4f}, 4, gold);
  sheet.Stroke(guard, pommel, 4, dark);
  sheet.Stroke(pommel, knot, 1.2f, sealRed);
  sheet.Stroke(knot, {13, 92}, 3.4f, sealRed);
  sheet.Hills(143, 14, /*seed=*/61, dark);
}

void PaintSectGate(const Sheet& sheet) {
  sheet.Hills(116, 30, /*seed=*/68, pale);
  for (const Vec2 postTop : {Vec2{14, 114}, {33, 100}, {59, 100}, {78, 114}})
    sheet.Stroke(postTop, {postTop.x, 147}, 4, redWood);
  for (const float x : {17.0f, 75.0f}) sheet.Roof({x, 108}, 17, 10, dark);
  sheet.Roof({46, 87}, 30, 14, dark);
  sheet.Stroke({33, 113}, {59, 113}, 3, redWood);  // a beam
  sheet.Block({37, 101}, {18, 10}, gold);          // the sign
  for (int i = 0; i < 4; ++i)                      // steps
    sheet.Stroke({39 - 1.5f * i, 130.0f + 5 * i}, {53 + 1.5f * i, 130.0f + 5 * i}, 1.6f, gray);
}

void PaintMeditation(const Sheet& sheet) {
  sheet.Spot({44, 74}, 20, Thin(Rgb(0xe2b45c), 0.45f), 6);  // the sun
  sheet.Hills(112, 20, /*seed=*/78, pale);
  sheet.Bowl({44, 132}, {30, 9}, 120, Rgb(0x8b6a45));  // the mat
  sheet.Bowl({44, 128}, {24, 13}, 112, dark);          // crossed legs
  sheet.Stroke({44, 122}, {44, 98}, 13, gray);         // the body
  sheet.Spot({44, 88}, 7.5f, Rgb(0xd8b591));           // the head, and the knot of hair on it
  sheet.Spot({44, 80}, 4, dark);
  sheet.Smoke({78, 132}, 42, /*seed=*/3);
  sheet.Block({74, 132}, {8, 10}, dark, 2);
}

void PaintHerbBeds(const Sheet& sheet) {
  sheet.Hills(108, 24, /*seed=*/81, pale);
  for (int row = 0; row < 3; ++row) {
    const float y = 118.0f + 12 * row;
    sheet.Stroke({8, y}, {92, y - 1}, 5, Thin(Rgb(0x7a5c42), 0.85f));  // the earth
    for (float x = 14.0f + 5 * (row % 2); x < 92; x += 13) {
      sheet.Stroke({x, y - 2}, {x, y - 9}, 1.6f, jade);
      sheet.Stroke({x, y - 5}, {x - 4, y - 10}, 2.2f, jade);
      sheet.Stroke({x, y - 5}, {x + 4, y - 10}, 2.2f, jade);
      if (int(x) % 3 == 0) sheet.Spot({x, y - 11}, 2.2f, Rgb(0xc8452f));  // every third has a berry
    }
  }
}

// Paints a lotus in a round pool. The sheet is 100 units wide and 150 high.
void PaintLotusPool(const Sheet& sheet) {
  const auto oval = [&](Vec2 middle, Vec2 half, Color color) {
    sheet.Bowl(middle, half, /*cut=*/0, color);  // nothing of this bowl is cut off
  };
  sheet.Hills(/*valleys=*/106, /*height=*/30, /*seed=*/84, pale);
  oval({48, 130}, {42, 13}, dark);  // the rim
  oval({48, 130}, {38, 10}, water);
  sheet.Spot({48, 112}, 15, Thin(Rgb(0xf6dc8c), 0.6f), /*softness=*/14);  // the shine
  for (const float lean : {-10.0f, -5.0f, 0.0f, 5.0f, 10.0f})             // petals
    sheet.Stroke({48, 126}, {48 + lean, 113 + std::abs(lean) * 0.5f}, 4.5f, Rgb(0xd99aa6));
  for (const float x : {22.0f, 74.0f}) oval({x, 131}, {8, 3}, jade);  // leaves
}

void PaintJadeBed(const Sheet& sheet) {
  sheet.Spot({48, 112}, 26, Thin(Rgb(0xa9dcd8), 0.5f), 16);  // the shine
  for (const float x : {26.0f, 48.0f, 68.0f}) sheet.Smoke({x, 112}, 34, /*seed=*/int(x));
  sheet.Block({10, 112}, {76, 13}, Rgb(0x8fc4bd), 3);  // the slab, and the light on its edge
  sheet.Block({10, 112}, {76, 4}, Rgb(0xd3efe8), 2);
  for (const float x : {16.0f, 72.0f}) sheet.Block({x, 125}, {9, 15}, Rgb(0x5f938d), 1);
  sheet.Block({14, 104}, {18, 8}, Rgb(0xe9f4ec), 3);  // the pillow
}

void PaintCabinet(const Sheet& sheet) {
  sheet.Block({12, 86}, {56, 58}, Rgb(0x5b3a2a), 2);
  for (int row = 0; row < 3; ++row)
    for (int column = 0; column < 3; ++column) {
      const Vec2 drawer{15.0f + 17 * column, 90.0f + 17.5f * row};
      sheet.Block(drawer, {16, 15}, Rgb(0x8d6444), 1);
      sheet.Spot(drawer + Vec2{8, 8}, 1.6f, gold);  // its knob
    }
}

void PaintZither(const Sheet& sheet) {
  sheet.Hills(104, 24, /*seed=*/88, pale);
  sheet.Stroke({10, 116}, {90, 110}, 11, Rgb(0x4e3126));
  for (int i = 0; i < 4; ++i)  // strings
    sheet.Stroke({11, 113.0f + 1.8f * i}, {89, 107.0f + 1.8f * i}, 0.6f, lightPaper);
  sheet.Stroke({24, 120}, {22, 144}, 4, dark);  // legs
  sheet.Stroke({76, 117}, {78, 144}, 4, dark);
  sheet.Stroke({88, 112}, {90, 128}, 1.6f, sealRed);  // a tassel
}

void PaintAnvil(const Sheet& sheet) {
  sheet.Spot({45, 98}, 12, Thin(Rgb(0xf0a04a), 0.6f), 12);  // the glow of the iron
  sheet.Block({20, 104}, {52, 12}, dark, 3);                // the anvil, from above to its foot
  sheet.Block({36, 116}, {20, 12}, gray, 1);
  sheet.Block({28, 128}, {36, 14}, dark, 2);
  sheet.Stroke({24, 101}, {66, 99}, 4, Rgb(0xe8783a));    // the hot iron
  sheet.Stroke({50, 92}, {84, 70}, 3.4f, Rgb(0x7a5c42));  // the hammer
  sheet.Stroke({44, 88}, {56, 96}, 11, gray);
  for (const Vec2 spark : {Vec2{32, 88}, {25, 93}, {38, 80}, {66, 90}})
    sheet.Spot(spark, 1.5f, Rgb(0xf6c45c));
}

void PaintBook(const Sheet& sheet) {
  sheet.Spot({46, 102}, 28, Thin(Rgb(0xf3d884), 0.55f), 16);  // it shines
  sheet.Block({14, 98}, {66, 34}, Rgb(0x35524f), 2);
  sheet.Block({18, 94}, {29, 34}, Rgb(0xfdf6e2), 1);  // two open pages
  sheet.Block({48, 94}, {29, 34}, Rgb(0xf3e8cf), 1);
  for (int i = 0; i < 5; ++i) {  // lines of writing
    sheet.Stroke({22.0f + 5 * i, 99}, {22.0f + 5 * i, 122}, 1.1f, gray);
    sheet.Stroke({53.0f + 5 * i, 99}, {53.0f + 5 * i, 118}, 1.1f, gray);
  }
}

constexpr std::pair<std::string_view, void (*)(const Sheet&)> vignettes[] = {
    {"道场", PaintPalace},        {"副本", PaintCave},          {"炼器", PaintCauldron},
    {"坊市", PaintMarketStall},   {"社交", PaintTeapotAndCups}, {"洞府", PaintHut},
    {"挑战", PaintSwordInGround}, {"门派", PaintSectGate},      {"潜修", PaintMeditation},
    {"药园", PaintHerbBeds},      {"仙元", PaintLotusPool},     {"玉床", PaintJadeBed},
    {"储物", PaintCabinet},       {"古琴", PaintZither},        {"锻造", PaintAnvil},
    {"丹炉", PaintCauldron},      {"天书", PaintBook}};

// Returns half of a brush stroke's width, which is thick in the middle and thin at both ends. The
// stroke begins where `part` is 0, and ends where it is 1.
float HalfWidthOfStroke(float part) {
  constexpr float thickest = 4.6f;
  const float angle = std::min(1.0f, part * 1.04f) * 2.9f + 0.2f;  // nearly from 0 to half a turn
  return thickest * std::sqrt(std::sin(angle));
}

// Paints a ring with one stroke of a brush that runs out of ink.
void PaintInkRing(Brush& brush, Vec2 middle, float radius) {
  constexpr float fullTurn = 6.2832f, start = 0.35f, farOff = 12;
  const auto ring = [=](float x, float y) {
    const float dx = x - middle.x, dy = y - middle.y, away = std::hypot(dx, dy);
    if (std::abs(away - radius) > farOff) return farOff;
    const float turn = std::atan2(dy, dx) / fullTurn + start;
    const float part = turn - std::floor(turn);  // 0 where the stroke begins, 1 where it ends
    // Dry hairs of the brush leave thin, long gaps. These get wider as the ink runs out.
    const float dryHairs = std::max(0.0f, Noise(away / 1.1f, part * 9, /*seed=*/5) + 0.25f);
    const float gaps = part * part * 6 * dryHairs;
    const float drift = 2.5f * part;  // the stroke ends a little outside its beginning
    return std::abs(away - radius - drift) - HalfWidthOfStroke(part) + gaps;
  };
  brush.Fill(ring, Thin(ink, 0.55f), 1.4f);
}

}  // namespace

// Paints a building of a sect, with space for its name at the bottom.
void PaintHall(Brush& brush, std::string_view kind) {
  constexpr float name = 26;
  const Vec2 size = brush.Size();
  const Rect shadow{{size.x * 0.1f, size.y - name - 10}, {size.x * 0.8f, 10}};
  brush.Fill(Box(shadow, 5), Thin(Rgb(0x1f2b28), 0.5f), 8);
  PaintListed(brush, "halls", kind, {{0, 0}, {size.x, size.y - name}});
}

// Paints a pine in a ring of ink.
void PaintStillness(Brush& brush) {
  const Vec2 size = brush.Size(), middle{size.x / 2, size.y * 0.5f};
  const float radius = std::min(size.x, size.y) * 0.42f, unit = radius / 60;
  PaintInkRing(brush, middle, radius);
  const Vec2 root = middle + Vec2{-12, 42} * unit;
  PaintPine(brush, middle + Vec2{-14, 42} * unit, 70 * unit, 0.28f, Thin(dark, 0.85f));
  for (const Vec2 end : {Vec2{-46, 41}, {30, 43}})  // the ground to the left and right
    brush.Fill(Rough(Line(root, middle + end * unit, 2.6f * unit), 0.7f), Thin(dark, 0.7f));
}

// Paints the cover of an old Chinese book: blue, and sewn with thread.
void PaintThreadBound(Brush& brush) {
  const Rect cover{{4, 4}, brush.Size() - Vec2{10, 12}};
  brush.Fill(Box({cover.min + Vec2{2, 5}, cover.size}, 4), Thin(ink, 0.45f), 6);           // shadow
  brush.Fill(Box({cover.min + Vec2{2, 4}, cover.size}, 3), Mix(lightPaper, shade, 0.5f));  // pages
  brush.Fill(Rough(Box(cover, 3), 0.4f), Soft([](float x, float y) {
               return Mix(Rgb(0x2f4b5c), Rgb(0x47697a), 0.5f + 0.5f * Cloud(x / 50, y / 50, 12));
             }));
  const Color thread = Thin(lightPaper, 0.8f);
  const float seam = cover.Max().x - 11;
  brush.Fill(Line({seam, cover.min.y}, {seam, cover.Max().y}, 1.2f), thread);
  for (const float part : {0.08f, 0.36f, 0.64f, 0.92f}) {  // stitches from the seam to the edge
    const float y = cover.min.y + part * cover.size.y;
    brush.Fill(Line({seam, y}, {cover.Max().x, y}, 1.2f), thread);
  }
}

void PaintVignette(Brush& brush, Rect face, std::string_view word) {
  const Sheet sheet{brush, face};
  for (const auto& [known, paint] : vignettes)
    if (known == word) return paint(sheet);
  sheet.Hills(120, 40, /*seed=*/5, pale);
  sheet.Hills(140, 30, /*seed=*/9, gray);
}
