#include "theme/Scenes.h"

#include "theme/Brush.h"
#include "theme/Landscape.h"
#include "theme/Palette.h"
#include "theme/Places.h"

using namespace Palette;

namespace {

constexpr float turn = 6.2832f;

// Paints a picture that is `width` units wide and `height` units high into a bitmap of any size.
// The picture stands in the middle of the bitmap's lower edge.
struct Standing {
  Standing(Brush& brush, float width, float height)
      : brush(brush),
        unit(std::min(brush.Size().x / width, brush.Size().y / height)),
        foot{brush.Size().x / 2, brush.Size().y} {}

  // Converts a position in the picture to one in the bitmap. In the picture, x begins in the
  // middle, and y at the lower edge (upwards).
  Vec2 At(float x, float y) const { return foot + Vec2{x, -y} * unit; }
  template <class Shape, class Paint>
  void Fill(Shape shape, Paint paint, float softness = 0) const {
    brush.Fill(shape, paint, softness * unit);
  }
  void Stroke(Vec2 from, Vec2 to, float width, Color color) const {
    Fill(Rough(Line(At(from.x, from.y), At(to.x, to.y), width * unit), 0.4f), color);
  }
  void Spot(Vec2 at, float radius, Color color, float softness = 0) const {
    Fill(Disc(At(at.x, at.y), radius * unit), color, softness);
  }
  void Block(Vec2 corner, Vec2 size, Color color, float radius = 1) const {
    Fill(Rough(Box({At(corner.x, corner.y + size.y), size * unit}, radius * unit), 0.35f), color);
  }
  void Glow(Vec2 at, float radius, float strength) const {
    PaintLight(brush, At(at.x, at.y), radius * unit, strength);
  }
  void Fire(Vec2 at, float wide, float high) const {
    const Vec2 low = At(at.x, at.y);
    const float half = wide * unit, tall = high * unit;
    Fill(
        [=](float x, float y) {
          const float up = (low.y - y) / tall;
          if (up < 0 || up > 1) return 9.0f;
          const float sway = half * 0.3f * std::sin(up * 6);
          return std::abs(x - low.x - sway) - half * 1.6f * std::sqrt(up + 0.06f) * (1 - up);
        },
        [=](float, float y) {
          return Mix(Rgb(0xffe39a), Rgb(0xd8472c), (low.y - y) / tall * 1.5f - 0.15f);
        },
        2);
  }

  Brush& brush;
  float unit;
  Vec2 foot;
};

}  // namespace

// Paints somebody who meditates under a pine at sunrise, for pages about cultivation.
void PaintMeditation(Brush& brush) {
  const Standing sheet(brush, 220, 200);
  constexpr Color robe = Rgb(0x3f6069), hair = Rgb(0x1d1b1c), rock = Rgb(0x37423f);
  sheet.Spot({0, 112}, 74, Thin(Rgb(0xe9a765), 0.55f), 5);
  sheet.Spot({0, 112}, 62, Thin(Rgb(0xf6d9a0), 0.75f), 14);
  PaintPine(brush, sheet.At(-62, 16), 142 * sheet.unit, 0.25f, Rgb(0x2c3f3b));
  sheet.Fill(
      [=](float x, float y) {
        const float out = (x - sheet.foot.x) / (100 * sheet.unit);
        const float top = sheet.foot.y -
                          27 * sheet.unit * std::sqrt(std::max(0.0f, 1 - out * out)) +
                          2.5f * sheet.unit * Noise(x / (9 * sheet.unit), 0, 3);
        return std::max(top - y, (std::abs(out) - 1) * 100 * sheet.unit);
      },
      Soft([=](float x, float y) {
        return Mix(Rgb(0x8f9b92), rock,
                   1.1f + (y - sheet.foot.y) / (26 * sheet.unit) +
                       0.4f * Noise(x / (11 * sheet.unit), y / (30 * sheet.unit), 5));
      }));
  sheet.Fill(Oval(sheet.At(0, 26), Vec2{50, 9} * sheet.unit), Rgb(0x9a7748));
  sheet.Fill(Oval(sheet.At(0, 28), Vec2{45, 6} * sheet.unit), Rgb(0xb8935c));
  const auto cloth = [&](float light) {
    return Soft([=](float x, float y) {
      return Mix(Rgb(0x7b9ba0), robe,
                 light + 0.5f * Noise((x - sheet.foot.x) / (8 * sheet.unit),
                                      (y - sheet.foot.y) / (40 * sheet.unit), 8));
    });
  };
  sheet.Fill(Rough(Oval(sheet.At(0, 36), Vec2{43, 12} * sheet.unit), 0.5f), cloth(0.9f));
  sheet.Fill(Cone(sheet.At(0, 94), sheet.At(0, 34), 9 * sheet.unit, 24 * sheet.unit, 0.55f),
             cloth(0.7f), 1);
  for (const float side : {-1.0f, 1.0f}) {
    sheet.Fill(Line(sheet.At(side * 17, 82), sheet.At(side * 29, 50), 15 * sheet.unit),
               cloth(0.55f), 1);
    sheet.Fill(Line(sheet.At(side * 29, 50), sheet.At(side * 14, 42), 13 * sheet.unit),
               cloth(0.75f), 1);
  }
  sheet.Block({-21, 47}, {42, 6}, sealRed);
  sheet.Fill(Cone(sheet.At(0, 112), sheet.At(0, 62), 9 * sheet.unit, 4 * sheet.unit, 2), hair, 1);
  sheet.Spot({0, 108}, 11, hair);
  sheet.Spot({0, 122}, 5.5f, hair);
  sheet.Stroke({-11, 123}, {12, 120}, 1.8f, gold);
  for (int i = 0; i < 9; ++i)
    sheet.Spot({(i % 2 ? 1 : -1) * (34 + 24 * Noise(i * 2.3f, 0, 341)), 60.0f + 13 * i},
               1.6f + (i % 3) * 0.5f, Thin(Rgb(0xfff2c4), 0.9f), 2);
}

// Paints the constellations of the four mythical beasts around the pole star.
void PaintFourBeasts(Brush& brush) {
  const Standing sheet(brush, 220, 220);
  const Vec2 middle = sheet.At(0, 110);
  const float unit = sheet.unit;
  sheet.Fill(Disc(middle, 103 * unit), Thin(ink, 0.5f), 8);
  sheet.Fill(Disc(middle, 100 * unit), Soft([=](float x, float y) {
               const float away = std::hypot(x - middle.x, y - middle.y) / (100 * unit);
               return Mix(Rgb(0x35476a), Rgb(0x111728),
                          away + 0.35f * Cloud(x / (40 * unit), y / (40 * unit), 351));
             }));
  for (const float ring : {99.0f, 86.0f, 24.0f})
    sheet.Fill(Outline(Disc(middle, ring * unit), (ring > 90 ? 2.6f : 1) * unit), gold);
  for (int i = 0; i < 60; ++i) {
    const float way = turn * Noise(i * 3.1f, 1, 352),
                far = 84 * std::sqrt(std::abs(Noise(i * 1.7f, 4, 353)));
    sheet.Spot({std::cos(way) * far, 110 + std::sin(way) * far}, 0.6f, Thin(lightPaper, 0.6f));
  }
  for (int lodge = 0; lodge < 28; ++lodge) {
    const float way = turn * (static_cast<float>(lodge) + 0.5f) / 28;
    const Vec2 out{std::cos(way), std::sin(way)};
    sheet.Fill(Line(middle + out * (88 * unit), middle + out * (97 * unit), unit),
               Thin(gold, 0.7f));
  }
  struct Beast {
    const char* name;
    Color color;
    Vec2 stars[7];
  };
  // Each of the four beasts is a constellation of seven stars. Lines join the stars in this order.
  static constexpr Beast beasts[] = {
      {"龙",
       Rgb(0x6fc3a4),
       {{54, 46}, {66, 32}, {56, 18}, {70, 4}, {58, -12}, {68, -28}, {54, -44}}},
      {"雀",
       Rgb(0xe8705a),
       {{-44, 56}, {-28, 66}, {-14, 54}, {0, 74}, {14, 54}, {28, 66}, {44, 56}}},
      {"虎",
       Rgb(0xe9e6da),
       {{-56, 44}, {-70, 34}, {-60, 16}, {-72, 0}, {-58, -8}, {-70, -28}, {-56, -42}}},
      {"武",
       Rgb(0x7fa6dc),
       {{-42, -58}, {-24, -50}, {-18, -70}, {0, -78}, {18, -70}, {24, -50}, {42, -58}}}};
  for (const Beast& beast : beasts) {
    for (int i = 0; i < 7; ++i) {
      const Vec2 star{beast.stars[i].x, 110 + beast.stars[i].y};
      if (i < 6)
        sheet.Stroke(star, {beast.stars[i + 1].x, 110 + beast.stars[i + 1].y}, 1.1f,
                     Thin(beast.color, 0.75f));
      sheet.Spot(star, 4, Thin(beast.color, 0.5f), 5);
      sheet.Spot(star, 2.3f, Mix(beast.color, Rgb(0xffffff), 0.5f));
    }
    const Vec2 way = beast.stars[3] * (40 / std::hypot(beast.stars[3].x, beast.stars[3].y));
    brush.Write(beast.name, Face::Heading, 21 * unit, middle + Vec2{way.x, -way.y} * unit,
                beast.color);
  }
  sheet.Spot({0, 110}, 9, Thin(Rgb(0xfff0c0), 0.8f), 16);
  sheet.Spot({0, 110}, 4, Rgb(0xffffff), 2);
}

// Paints an egg in a nest. `kind` decides its colour, for example 铁 (iron).
void PaintNest(Brush& brush, std::string_view kind) {
  const Standing sheet(brush, 120, 120);
  const float unit = sheet.unit;
  const Color shell = kind == "铁" ? Rgb(0x6f8ca8) : kind == "木" ? Rgb(0x78a877) : Rgb(0xcf9158);
  sheet.Fill(Oval(sheet.At(0, 10), Vec2{52, 8} * unit), Thin(ink, 0.35f), 6);
  sheet.Fill(Oval(sheet.At(0, 28), Vec2{50, 17} * unit), Rgb(0x4a3524));
  sheet.Spot({0, 62}, 40, Thin(Mix(shell, Rgb(0xfff2c4), 0.6f), 0.5f), 24);
  const Vec2 egg = sheet.At(0, 58);
  sheet.Fill(
      [=](float x, float y) {
        const float up = (egg.y - y) / (38 * unit);
        return (std::hypot((x - egg.x) / (28 * unit * (1 - 0.17f * up)), up) - 1) * 28 * unit;
      },
      [=](float x, float y) {
        const float light = std::hypot(x - egg.x + 9 * unit, y - egg.y + 13 * unit) / (46 * unit);
        const Color body = Mix(Mix(shell, Rgb(0xffffff), 0.62f), Darker(shell, 0.25f), light);
        const float spot = Noise(x / (3.2f * unit), y / (3.2f * unit), 361);
        return spot > 0.5f ? Mix(body, Darker(shell, 0.4f), 0.55f) : body;
      });
  for (int i = 0; i < 46; ++i) {
    const float x = 86 * (static_cast<float>(i) / 45 - 0.5f), bend = 1 - x * x / 2900;
    const float y = 22 - 10 * bend + 11 * Noise(i * 1.9f, 0, 362);
    const Color straw = Mix(Rgb(0xc9a163), Rgb(0x6b4b2d), 0.5f + 0.5f * Noise(i * 2.7f, 2, 363));
    sheet.Stroke({x - 13, y + 5 * Noise(i * 1.3f, 4, 364)},
                 {x + 13, y + 5 * Noise(i * 1.1f, 6, 365)}, 3.2f, straw);
  }
}

// Paints tents around a fire, for pages on which players form a team.
void PaintCamp(Brush& brush) {
  const Standing sheet(brush, 330, 150);
  const float unit = sheet.unit;
  constexpr Color dark = Rgb(0x2f3836);
  sheet.Fill(Oval(sheet.At(0, 13), Vec2{154, 7} * unit), Thin(dark, 0.4f), 5);
  sheet.Glow({0, 34}, 92, 0.6f);
  const auto tent = [&](float x, float half, float high, Color cloth, float side) {
    sheet.Stroke({x, high + 8}, {x, high + 30}, 2, dark);
    sheet.Fill(Cone(sheet.At(x + side * 10, high + 29), sheet.At(x + side * 10, high + 17),
                    9 * unit, 9 * unit),
               sealRed);
    sheet.Fill(Cone(sheet.At(x, high + 14), sheet.At(x, 14), 2 * unit, half * unit, 1.25f),
               [=](float at, float) {
                 const float way = (at - sheet.foot.x - x * unit) * side / (half * unit);
                 return Mix(cloth, Darker(cloth, 0.45f), 0.5f - 0.6f * way);
               });
    sheet.Fill(Cone(sheet.At(x + side * half * 0.25f, high * 0.62f + 14),
                    sheet.At(x + side * half * 0.25f, 14), unit, half * 0.24f * unit),
               Rgb(0x2a1f1a));
  };
  tent(-104, 52, 84, Rgb(0xd5c49c), 1);
  tent(106, 46, 72, Rgb(0xa9b7a4), -1);
  for (const float side : {-1.0f, 1.0f}) {
    sheet.Stroke({side * 34, 14}, {side * 4, 68}, 2.6f, dark);
    sheet.Stroke({-18 * side, 12}, {18 * side, 19}, 6, Rgb(0x59402e));
  }
  sheet.Fire({0, 17}, 13, 34);
  sheet.Stroke({0, 64}, {0, 56}, 1.2f, dark);
  sheet.Fill(Oval(sheet.At(0, 49), Vec2{12, 8} * unit), dark);
  for (int i = 0; i < 7; ++i)
    sheet.Spot({22 * Noise(i * 2.9f, 0, 371), 66.0f + 11 * i}, 1.3f, Thin(Rgb(0xf09a4a), 0.8f), 1);
}

// Paints a tree with roots, which stands for a character's talent for cultivation.
void PaintSpiritRoot(Brush& brush) {
  const Standing sheet(brush, 260, 220);
  const float unit = sheet.unit;
  constexpr Color elements[] = {Rgb(0xd9b04a), Rgb(0x58a06b), Rgb(0x4a8fc4), Rgb(0xd4553c),
                                Rgb(0x9a6f42)};
  sheet.Spot({0, 130}, 62, Thin(Rgb(0xf6e3a6), 0.8f), 50);
  // The tree has five roots. Each of them ends in a light with the colour of an element.
  for (int i = 0; i < 5; ++i) {
    const float side = static_cast<float>(i) - 2;
    Vec2 from{side * 4, 84};
    for (int step = 1; step <= 14; ++step) {
      const float part = static_cast<float>(step) / 14;
      const Vec2 to{side * (4 + 46 * part) + 7 * std::sin(part * 9 + i * 2.0f) * part,
                    84 - (64 - 7 * std::abs(side)) * std::pow(part, 0.8f)};
      const Color color = Mix(Rgb(0x5a4030), elements[i], part * 1.6f);
      sheet.Fill(
          Line(sheet.At(from.x, from.y), sheet.At(to.x, to.y), 12 * unit * (1 - 0.75f * part)),
          color);
      from = to;
    }
    sheet.Spot(from, 12, Thin(elements[i], 0.55f), 14);
    sheet.Spot(from, 5, Mix(elements[i], Rgb(0xffffff), 0.45f), 2);
  }
  sheet.Fill(Cone(sheet.At(0, 150), sheet.At(0, 78), 6 * unit, 13 * unit, 2.5f), Rgb(0x5a4030));
  for (const Vec2 bough : {Vec2{-44, 168}, {-20, 188}, {18, 190}, {46, 166}})
    sheet.Stroke({0, 128}, bough, 5, Rgb(0x5a4030));
  for (int i = 0; i < 90; ++i) {
    const float way = turn * static_cast<float>(i) * 0.382f,
                far = std::sqrt(static_cast<float>(i) / 90);
    const Vec2 at{76 * far * std::cos(way), 166 + 36 * far * std::sin(way)};
    const float light = 0.5f + 0.4f * std::sin(way) + 0.3f * Noise(i * 1.7f, 0, 381);
    sheet.Spot(at, 9, Mix(Rgb(0x3c7466), Rgb(0xc4e0b4), light), 4);
  }
  for (int i = 0; i < 15; ++i)
    sheet.Spot({74 * Noise(i * 2.9f, 1, 382), 166 + 34 * Noise(i * 3.7f, 3, 383)}, 2.4f,
               Mix(elements[i % 5], Rgb(0xffffff), 0.4f), 1);
}

// Paints the stage for duels.
void PaintStage(Brush& brush) {
  const Standing sheet(brush, 380, 190);
  const float unit = sheet.unit;
  constexpr Color post = Rgb(0x6d2f27), stone = Rgb(0x8f9a91);
  const char* const words[] = {"仙", "道", "争", "锋"};
  const float places[] = {-158, -104, 104, 158};
  for (int i = 0; i < 4; ++i) {
    const float x = places[i], high = i % 3 ? 176.0f : 158.0f;
    sheet.Stroke({x, 40}, {x, high}, 4, post);
    sheet.Stroke({x - 19, high - 6}, {x + 19, high - 6}, 3, post);
    sheet.Fill(Rough(Box({sheet.At(x - 16, high - 8), Vec2{32, 78} * unit}, unit), unit),
               Soft([=](float at, float y) {
                 return Mix(sealRed, Rgb(0x6d1f1c),
                            0.4f + 0.5f * Noise(at / (7 * unit), y / (60 * unit), 391));
               }));
    brush.Write(words[i], Face::Heading, 25 * unit, sheet.At(x, high - 44), Rgb(0xf3dca0));
  }
  sheet.Fill(Cone(sheet.At(0, 76), sheet.At(0, 44), 136 * unit, 176 * unit),
             Soft([=](float x, float y) {
               return Mix(Rgb(0xc9a878), Rgb(0x8c6644),
                          0.5f + 0.6f * Noise(x / (60 * unit), y / (3 * unit), 392));
             }));
  sheet.Fill(Cone(sheet.At(0, 74), sheet.At(0, 46), 84 * unit, 108 * unit), Rgb(0xa33a31));
  sheet.Fill(Outline(Oval(sheet.At(0, 60), Vec2{46, 9} * unit), 2 * unit), Rgb(0xe3bd6c));
  sheet.Fill(Rough(Box({sheet.At(-178, 46), Vec2{356, 34} * unit}, 2 * unit), 0.6f),
             Soft([=](float x, float y) {
               return Mix(stone, Rgb(0x56615c),
                          (y - sheet.foot.y + 46 * unit) / (40 * unit) +
                              0.25f * Cloud(x / (18 * unit), y / (18 * unit), 393));
             }));
  for (int i = -5; i <= 5; ++i) {
    const float x = 32.0f * static_cast<float>(i);
    sheet.Stroke({x, 44}, {x, 30}, 1, Thin(ink, 0.5f));
    sheet.Stroke({x + 16, 29}, {x + 16, 14}, 1, Thin(ink, 0.5f));
  }
  sheet.Stroke({-176, 29.5f}, {176, 29.5f}, 1, Thin(ink, 0.5f));
  for (int step = 0; step < 4; ++step)
    sheet.Block({-40.0f - 5 * step, 34.0f - 9 * step}, {80.0f + 10 * step, 9},
                Mix(Rgb(0xb9c1b6), Rgb(0x6d7872), 0.3f * static_cast<float>(step)));
}

// Paints the padlocks that couples have hung on chains as a sign of their love.
void PaintLoversChain(Brush& brush) {
  const Standing sheet(brush, 420, 170);
  const float unit = sheet.unit;
  constexpr Color stone = Rgb(0x6f7b75);
  sheet.Fill(Rough(Box({sheet.At(-206, 16), Vec2{412, 14} * unit}, 2 * unit), 1.4f, 3), stone);
  const auto hang = [](float part) { return 20 * part * (1 - part); };
  for (const float height : {118.0f, 74.0f})
    for (int span = 0; span < 3; ++span) {
      const float left = -195.0f + 130 * span;
      PaintChain(brush, sheet.At(left, height), sheet.At(left + 130, height), 5 * unit);
      for (int i = 1; i < 5; ++i) {
        const float part = static_cast<float>(i) / 5;
        const Vec2 at{left + 130 * part, height - hang(part) - 6};
        const Color metal = (i + span) % 3 ? Rgb(0xc79a3c) : sealRed;
        sheet.Fill(Outline(Disc(sheet.At(at.x, at.y), 5 * unit), 2.2f * unit), Darker(metal, 0.3f));
        for (const float side : {-1.0f, 1.0f}) sheet.Spot(at + Vec2{side * 4.2f, -8}, 5.6f, metal);
        sheet.Fill(Cone(sheet.At(at.x, at.y - 9), sheet.At(at.x, at.y - 23), 9.3f * unit, 0, 0.9f),
                   metal);
        sheet.Spot(at + Vec2{0, -10}, 1.6f, Rgb(0x2b1c18));
        if ((i + span) % 2) {
          sheet.Stroke(at + Vec2{0, -1}, at + Vec2{-6, -32}, 2, sealRed);
          sheet.Stroke(at + Vec2{0, -1}, at + Vec2{5, -30}, 2, sealRed);
        }
      }
    }
  for (int i = 0; i < 4; ++i) {
    const float x = -195.0f + 130 * i;
    sheet.Block({x - 9, 12}, {18, 122}, stone, 2);
    sheet.Block({x - 9, 12}, {5, 122}, Rgb(0x9aa59d), 1);
    sheet.Block({x - 12, 128}, {24, 8}, Rgb(0x56615c), 2);
    sheet.Spot({x, 144}, 10, Rgb(0x84908a));
  }
}
