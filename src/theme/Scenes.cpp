#include "theme/Scenes.h"

#include "theme/Brush.h"
#include "theme/Landscape.h"
#include "theme/Palette.h"
#include "theme/Places.h"

using namespace Palette;

namespace {

constexpr float fullTurn = 6.2832f;
constexpr Color dark = Rgb(0x2f3836), white = Rgb(0xffffff), green = Rgb(0x6fc3a4),
                red = Rgb(0xe8705a), ivory = Rgb(0xe9e6da), blue = Rgb(0x7fa6dc);

// Paints a picture that is `width` units wide and `height` units high into a bitmap of any size.
// The picture stands in the middle of the bitmap's lower edge.
struct Standing {
  Standing(Brush& brush, float width, float height)
      : brush(brush), unit(std::min(brush.Size().x / width, brush.Size().y / height)) {}

  // Converts a position to one in the bitmap. x counts from the middle, y up from the lower edge.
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
  void Ellipse(Vec2 at, Vec2 half, Color color, float softness = 0) const {
    Fill(Oval(At(at.x, at.y), half * unit), color, softness);
  }
  void Block(Vec2 corner, Vec2 size, Color color, float radius = 1) const {
    Fill(Rough(Box({At(corner.x, corner.y + size.y), size * unit}, radius * unit), 0.35f), color);
  }
  // Returns a shape that is 2 * `from` wide above, and 2 * `to` below. `curve` bends its sides.
  auto Trapezoid(Vec2 top, Vec2 foot, float from, float to, float curve = 1) const {
    return Cone(At(top.x, top.y), At(foot.x, foot.y), from * unit, to * unit, curve);
  }
  // Paints a flame, which sways a little. It is yellow at its foot, and red at its tip.
  void Fire(Vec2 at, float wide, float high) const {
    const Vec2 low = At(at.x, at.y);
    const float half = wide * unit, tall = high * unit;
    const auto flame = [=](float x, float y) {
      const float up = (low.y - y) / tall;  // 0 at the foot, 1 at the tip
      if (up < 0 || up > 1) return 9.0f;    // outside
      const float sway = half * 0.3f * std::sin(up * 6);
      const float reach = half * 1.6f * std::sqrt(up + 0.06f) * (1 - up);  // to both sides
      return std::abs(x - low.x - sway) - reach;
    };
    const auto glow = [=](float, float y) {
      return Mix(Rgb(0xffe39a), Rgb(0xd8472c), (low.y - y) / tall * 1.5f - 0.15f);
    };
    Fill(flame, glow, 2);
  }

  Brush& brush;
  float unit;
  Vec2 foot{brush.Size().x / 2, brush.Size().y};
};

// Each of the four mythical beasts is a constellation. Lines join its stars in this order.
struct Beast {
  const char* name;
  Color color;
  Vec2 stars[7];
};
constexpr Beast beasts[] = {
    {"龙", green, {{54, 46}, {66, 32}, {56, 18}, {70, 4}, {58, -12}, {68, -28}, {54, -44}}},
    {"雀", red, {{-44, 56}, {-28, 66}, {-14, 54}, {0, 74}, {14, 54}, {28, 66}, {44, 56}}},
    {"虎", ivory, {{-56, 44}, {-70, 34}, {-60, 16}, {-72, 0}, {-58, -8}, {-70, -28}, {-56, -42}}},
    {"武", blue, {{-42, -58}, {-24, -50}, {-18, -70}, {0, -78}, {18, -70}, {24, -50}, {42, -58}}}};

// Paints a round piece of the night sky in a golden frame.
void PaintRoundSky(const Standing& sheet, Vec2 center) {
  const float unit = sheet.unit;
  const Vec2 middle = sheet.At(center.x, center.y);
  sheet.Fill(Disc(middle, 103 * unit), Thin(ink, 0.5f), 8);
  sheet.Fill(Disc(middle, 100 * unit), Soft([=](float x, float y) {
               const float away = std::hypot(x - middle.x, y - middle.y) / (100 * unit);
               const float clouds = 0.35f * Cloud(x / (40 * unit), y / (40 * unit), 351);
               return Mix(Rgb(0x35476a), Rgb(0x111728), away + clouds);
             }));
  for (const float ring : {99.0f, 86.0f, 24.0f})
    sheet.Fill(Outline(Disc(middle, ring * unit), (ring > 90 ? 2.6f : 1) * unit), gold);
  for (int i = 0; i < 60; ++i) {  // small stars
    const float way = fullTurn * Noise(i * 3.1f, 1, 352);
    const float far = 84 * std::sqrt(std::abs(Noise(i * 1.7f, 4, 353)));
    const Vec2 star = center + Vec2{std::cos(way) * far, std::sin(way) * far};
    sheet.Spot(star, 0.6f, Thin(lightPaper, 0.6f));
  }
  // Astronomers divided the sky into 28 parts, seven for each beast. The frame has a mark for each.
  for (int part = 0; part < 28; ++part) {
    const float way = fullTurn * (static_cast<float>(part) + 0.5f) / 28;
    const Vec2 out{std::cos(way), std::sin(way)};
    const auto mark = Line(middle + out * (88 * unit), middle + out * (97 * unit), unit);
    sheet.Fill(mark, Thin(gold, 0.7f));
  }
}

// Paints a tent with a flag, 2 * `half` wide. `toFire` is 1 if the fire is to its right, or -1.
void PaintTent(const Standing& sheet, float x, float half, float high, Color cloth, float toFire) {
  constexpr float ground = 14;
  const float unit = sheet.unit, flag = x + toFire * 10, door = x + toFire * half * 0.25f;
  sheet.Stroke({x, high + 8}, {x, high + 30}, 2, dark);  // the pole
  sheet.Fill(sheet.Trapezoid({flag, high + 29}, {flag, high + 17}, 9, 9), sealRed);
  const auto tent = sheet.Trapezoid({x, high + ground}, {x, ground}, 2, half, /*curve=*/1.25f);
  sheet.Fill(tent, [=, origin = sheet.foot.x](float at, float) {  // brighter towards the fire
    const float fromPole = at - origin - x * unit;
    const float light = fromPole * toFire / (half * unit);  // from -1 to 1, at the fire's side
    return Mix(cloth, Darker(cloth, 0.45f), 0.5f - 0.6f * light);
  });
  const float doorTop = high * 0.62f + ground;
  sheet.Fill(sheet.Trapezoid({door, doorTop}, {door, ground}, 1, half * 0.24f), Rgb(0x2a1f1a));
}

// Paints a padlock in the shape of a heart. `at` is the middle of its shackle.
void PaintPadlock(const Standing& sheet, Vec2 at, Color metal, bool hasRibbon) {
  const float unit = sheet.unit;
  sheet.Fill(Outline(Disc(sheet.At(at.x, at.y), 5 * unit), 2.2f * unit), Darker(metal, 0.3f));
  for (const float side : {-1.0f, 1.0f}) sheet.Spot(at + Vec2{side * 4.2f, -8}, 5.6f, metal);
  sheet.Fill(sheet.Trapezoid(at - Vec2{0, 9}, at - Vec2{0, 23}, 9.3f, 0, 0.9f), metal);
  sheet.Spot(at - Vec2{0, 10}, 1.6f, Rgb(0x2b1c18));  // the keyhole
  if (!hasRibbon) return;
  for (Vec2 end : {Vec2{-6, -32}, {5, -30}}) sheet.Stroke(at - Vec2{0, 1}, at + end, 2, sealRed);
}

// Paints the straws on the near side of a nest. They lie in an arc, which is lowest in the middle.
void PaintStraws(const Standing& sheet) {
  for (int i = 0; i < 46; ++i) {
    const float x = 86 * (i / 45.0f - 0.5f);  // from -43 to 43
    const float arc = 22 - 10 * (1 - x * x / 2900), y = arc + 11 * Noise(i * 1.9f, 0, 362);
    const Color straw = Mix(Rgb(0xc9a163), Rgb(0x6b4b2d), 0.5f + 0.5f * Noise(i * 2.7f, 2, 363));
    const Vec2 left{x - 13, y + 5 * Noise(i * 1.3f, 4, 364)};
    const Vec2 right{x + 13, y + 5 * Noise(i * 1.1f, 6, 365)};
    sheet.Stroke(left, right, 3.2f, straw);
  }
}

}  // namespace

// Paints the constellations of the four mythical beasts around the pole star.
void PaintFourBeasts(Brush& brush) {
  const Standing sheet(brush, 220, 220);
  constexpr Vec2 pole{0, 110};
  PaintRoundSky(sheet, pole);
  for (const Beast& beast : beasts) {
    for (int i = 0; i < 7; ++i) {
      const Vec2 star = pole + beast.stars[i];
      if (i < 6) sheet.Stroke(star, pole + beast.stars[i + 1], 1.1f, Thin(beast.color, 0.75f));
      sheet.Spot(star, 4, Thin(beast.color, 0.5f), 5);
      sheet.Spot(star, 2.3f, Mix(beast.color, white, 0.5f));
    }
    // The name stands between the pole and the middle star. In the bitmap, y grows downwards.
    const Vec2 way = beast.stars[3] * (40 / std::hypot(beast.stars[3].x, beast.stars[3].y));
    const Vec2 place = sheet.At(pole.x, pole.y) + Vec2{way.x, -way.y} * sheet.unit;
    brush.Write(beast.name, Face::Heading, 21 * sheet.unit, place, beast.color);
  }
  sheet.Spot(pole, 9, Thin(Rgb(0xfff0c0), 0.8f), 16);
  sheet.Spot(pole, 4, white, 2);
}

// Paints an egg in a nest. `kind` decides its colour, for example 铁 (iron).
void PaintNest(Brush& brush, std::string_view kind) {
  const Standing sheet(brush, 120, 120);
  const float unit = sheet.unit;
  const Color shell = kind == "铁" ? Rgb(0x6f8ca8) : kind == "木" ? Rgb(0x78a877) : Rgb(0xcf9158);
  sheet.Ellipse({0, 10}, {52, 8}, Thin(ink, 0.35f), 6);  // the shadow
  sheet.Ellipse({0, 28}, {50, 17}, Rgb(0x4a3524));       // the inside of the nest
  sheet.Spot({0, 62}, 40, Thin(Mix(shell, Rgb(0xfff2c4), 0.6f), 0.5f), 24);  // a glow
  constexpr float halfWidth = 28, halfHeight = 38;                           // of the egg
  const Vec2 middle = sheet.At(0, 58);
  const auto egg = [=](float x, float y) {  // the distance from its outline, negative inside
    const float up = (middle.y - y) / (halfHeight * unit);   // 1 at its tip, -1 at its foot
    const float half = halfWidth * unit * (1 - 0.17f * up);  // gets narrower upwards
    return (std::hypot((x - middle.x) / half, up) - 1) * halfWidth * unit;
  };
  const auto speckled = [=](float x, float y) {  // the light falls on it from the upper left
    const float dim = std::hypot(x - middle.x + 9 * unit, y - middle.y + 13 * unit) / (46 * unit);
    const Color plain = Mix(Mix(shell, white, 0.62f), Darker(shell, 0.25f), dim);
    const bool isSpeckle = Noise(x / (3.2f * unit), y / (3.2f * unit), 361) > 0.5f;
    return isSpeckle ? Mix(plain, Darker(shell, 0.4f), 0.55f) : plain;
  };
  sheet.Fill(egg, speckled);
  PaintStraws(sheet);
}

// Paints tents around a fire, for pages on which players form a team.
void PaintCamp(Brush& brush) {
  const Standing sheet(brush, 330, 150);
  sheet.Ellipse({0, 13}, {154, 7}, Thin(dark, 0.4f), 5);
  PaintLight(brush, sheet.At(0, 34), 92 * sheet.unit, 0.6f);
  PaintTent(sheet, -104, 52, 84, Rgb(0xd5c49c), 1);
  PaintTent(sheet, 106, 46, 72, Rgb(0xa9b7a4), -1);
  for (const float side : {-1.0f, 1.0f}) {
    sheet.Stroke({side * 34, 14}, {side * 4, 68}, 2.6f, dark);          // poles for the kettle
    sheet.Stroke({-18 * side, 12}, {18 * side, 19}, 6, Rgb(0x59402e));  // logs
  }
  sheet.Fire({0, 17}, 13, 34);
  sheet.Stroke({0, 64}, {0, 56}, 1.2f, dark);
  sheet.Ellipse({0, 49}, {12, 8}, dark);  // the kettle
  for (int i = 0; i < 7; ++i)             // sparks
    sheet.Spot({22 * Noise(i * 2.9f, 0, 371), 66.0f + 11 * i}, 1.3f, Thin(Rgb(0xf09a4a), 0.8f), 1);
}

// Paints a tree with roots, which stands for a character's talent for cultivation.
void PaintSpiritRoot(Brush& brush) {
  const Standing sheet(brush, 260, 220);
  constexpr Color bark = Rgb(0x5a4030);
  constexpr Color elements[] = {Rgb(0xd9b04a), Rgb(0x58a06b), Rgb(0x4a8fc4), Rgb(0xd4553c),
                                Rgb(0x9a6f42)};
  sheet.Spot({0, 130}, 62, Thin(Rgb(0xf6e3a6), 0.8f), 50);
  // The tree has five roots. Each of them ends in a light with the colour of an element.
  for (int i = 0; i < 5; ++i) {
    const float side = static_cast<float>(i) - 2;
    Vec2 from{side * 4, 84};
    for (int step = 1; step <= 14; ++step) {
      const float part = static_cast<float>(step) / 14;  // of the root's length
      const float winding = 7 * std::sin(part * 9 + i * 2.0f) * part;
      const float depth = (64 - 7 * std::abs(side)) * std::pow(part, 0.8f);
      const Vec2 to{side * (4 + 46 * part) + winding, 84 - depth};
      const float width = 12 * sheet.unit * (1 - 0.75f * part);
      sheet.Fill(Line(sheet.At(from.x, from.y), sheet.At(to.x, to.y), width),
                 Mix(bark, elements[i], part * 1.6f));
      from = to;
    }
    sheet.Spot(from, 12, Thin(elements[i], 0.55f), 14);
    sheet.Spot(from, 5, Mix(elements[i], white, 0.45f), 2);
  }
  sheet.Fill(sheet.Trapezoid({0, 150}, {0, 78}, 6, 13, 2.5f), bark);
  for (const Vec2 bough : {Vec2{-44, 168}, {-20, 188}, {18, 190}, {46, 166}})
    sheet.Stroke({0, 128}, bough, 5, bark);
  // The leaves lie in a spiral, like the seeds of a sunflower. So they fill the crown evenly.
  constexpr float goldenSection = 0.382f;
  for (int i = 0; i < 90; ++i) {
    const float way = fullTurn * i * goldenSection, far = std::sqrt(i / 90.0f);
    const Vec2 at{76 * far * std::cos(way), 166 + 36 * far * std::sin(way)};
    const float light = 0.5f + 0.4f * std::sin(way) + 0.3f * Noise(i * 1.7f, 0, 381);
    sheet.Spot(at, 9, Mix(Rgb(0x3c7466), Rgb(0xc4e0b4), light), 4);
  }
  for (int i = 0; i < 15; ++i)  // lights between the leaves
    sheet.Spot({74 * Noise(i * 2.9f, 1, 382), 166 + 34 * Noise(i * 3.7f, 3, 383)}, 2.4f,
               Mix(elements[i % 5], white, 0.4f), 1);
}

// Paints the stage for duels: a platform of wood and stone, with stairs, between four banners.
void PaintStage(Brush& brush) {
  const Standing sheet(brush, 380, 190);
  const float unit = sheet.unit;
  constexpr Color post = Rgb(0x6d2f27), joint = Thin(ink, 0.5f);
  // Banners with the words 仙道争锋 (immortals compete).
  const char* const words[] = {"仙", "道", "争", "锋"};
  const float places[] = {-158, -104, 104, 158}, tops[] = {158, 176, 176, 158};
  const auto cloth = Soft([=](float x, float y) {
    return Mix(sealRed, Rgb(0x6d1f1c), 0.4f + 0.5f * Noise(x / (7 * unit), y / (60 * unit), 391));
  });
  for (int i = 0; i < 4; ++i) {
    const float x = places[i], top = tops[i];
    sheet.Stroke({x, 40}, {x, top}, 4, post);
    sheet.Stroke({x - 19, top - 6}, {x + 19, top - 6}, 3, post);
    sheet.Fill(Rough(Box({sheet.At(x - 16, top - 8), Vec2{32, 78} * unit}, unit), unit), cloth);
    brush.Write(words[i], Face::Heading, 25 * unit, sheet.At(x, top - 44), Rgb(0xf3dca0));
  }
  sheet.Fill(sheet.Trapezoid({0, 76}, {0, 44}, 136, 176), Soft([=](float x, float y) {  // planks
               return Mix(Rgb(0xc9a878), Rgb(0x8c6644),
                          0.5f + 0.6f * Noise(x / (60 * unit), y / (3 * unit), 392));
             }));
  sheet.Fill(sheet.Trapezoid({0, 74}, {0, 46}, 84, 108), Rgb(0xa33a31));  // a carpet
  sheet.Fill(Outline(Oval(sheet.At(0, 60), Vec2{46, 9} * unit), 2 * unit), Rgb(0xe3bd6c));
  sheet.Fill(Rough(Box({sheet.At(-178, 46), Vec2{356, 34} * unit}, 2 * unit), 0.6f),  // a wall
             Soft([=, bottom = sheet.foot.y](float x, float y) {
               const float down = (y - bottom + 46 * unit) / (40 * unit);
               const float stains = 0.25f * Cloud(x / (18 * unit), y / (18 * unit), 393);
               return Mix(Rgb(0x8f9a91), Rgb(0x56615c), down + stains);
             }));
  for (int i = -5; i <= 5; ++i) {
    const float x = 32.0f * static_cast<float>(i);
    sheet.Stroke({x, 44}, {x, 30}, 1, joint);
    sheet.Stroke({x + 16, 29}, {x + 16, 14}, 1, joint);
  }
  sheet.Stroke({-176, 29.5f}, {176, 29.5f}, 1, joint);
  for (int step = 0; step < 4; ++step)  // stairs, which get wider downwards
    sheet.Block({-40.0f - 5 * step, 34.0f - 9 * step}, {80.0f + 10 * step, 9},
                Mix(Rgb(0xb9c1b6), Rgb(0x6d7872), 0.3f * static_cast<float>(step)));
}

// Paints the padlocks that couples have hung on chains as a sign of their love.
void PaintLoversChain(Brush& brush) {
  const Standing sheet(brush, 420, 170);
  const float unit = sheet.unit;
  constexpr Color stone = Rgb(0x6f7b75);
  constexpr float firstPost = -195, distance = 130;  // from post to post
  sheet.Fill(Rough(Box({sheet.At(-206, 16), Vec2{412, 14} * unit}, 2 * unit), 1.4f, 3), stone);
  for (const float height : {118.0f, 74.0f})
    for (int post = 0; post < 3; ++post) {
      const float left = firstPost + distance * post;
      PaintChain(brush, sheet.At(left, height), sheet.At(left + distance, height), 5 * unit);
      for (int i = 1; i < 5; ++i) {
        const float part = i / 5.0f, slack = 20 * part * (1 - part);  // how far the chain sags
        PaintPadlock(sheet, {left + distance * part, height - slack - 6},
                     (i + post) % 3 ? Rgb(0xc79a3c) : sealRed, /*hasRibbon=*/(i + post) % 2);
      }
    }
  for (int post = 0; post < 4; ++post) {
    const float x = firstPost + distance * post;
    sheet.Block({x - 9, 12}, {18, 122}, stone, 2);
    sheet.Block({x - 9, 12}, {5, 122}, Rgb(0x9aa59d), 1);  // its bright side
    sheet.Block({x - 12, 128}, {24, 8}, Rgb(0x56615c), 2);
    sheet.Spot({x, 144}, 10, Rgb(0x84908a));
  }
}

// Paints the moon in a dark sky, which fades into the page, and clouds that drift over a low step.
void PaintMoonStep(Brush& brush) {
  const Vec2 size = brush.Size(), moon{size.x / 2, size.y * 0.42f};
  const float radius = size.x * 0.36f, foot = size.y * 0.84f;
  const Color sky = Rgb(0x6d8586);
  const auto fromEdge = [=](float x, float y) {  // 0 at the picture's edge, 1 farther inside
    return std::clamp(std::min({x, size.x - x, y, size.y - y}) / 36, 0.0f, 1.0f);
  };
  const auto wash = [=](float x, float y) {  // thinner further away from the moon
    const float away = std::hypot(x - moon.x, y - moon.y) / radius;
    const float thin = std::clamp(1.36f - away + 0.22f * Cloud(x / 45, y / 30, 4), 0.0f, 1.0f);
    return Thin(sky, std::min(0.55f, 1.5f * thin) * fromEdge(x, y));
  };
  brush.Fill(Everywhere(), wash);
  brush.Fill(
      Disc(moon, radius),
      [=](float x, float y) {
        return Mix(Rgb(0xfdf8ea), Rgb(0xe6dfc8),
                   std::clamp(0.25f + 0.6f * Cloud(x / 40, y / 40, 9), 0.0f, 1.0f));
      },
      /*softness=*/2);
  // Long thin clouds, most of them near the ground.
  const auto clouds = [=](float x, float y) {
    const float low = std::clamp((y - moon.y) / (foot - moon.y), 0.0f, 1.0f);
    const float dense = Cloud(x / 70, y / 11, 21) + 1.3f * low - 0.9f;
    return Thin(Mix(sky, lightPaper, 0.35f), std::clamp(dense, 0.0f, 0.62f) * fromEdge(x, y));
  };
  brush.Fill(Everywhere(), clouds);
  const Vec2 middle{size.x / 2, foot}, half{size.x * 0.35f, size.y * 0.042f};
  const Vec2 lower = middle + Vec2{0, 9};
  brush.Fill(Oval(lower, half + Vec2{2, 1}), Rgb(0x4b4a46), /*softness=*/1.5f);
  const auto stone = [](float x, float y) {
    return Mix(Rgb(0xa9a697), Rgb(0xd6d1bf), 0.5f + 0.5f * Cloud(x / 30, y / 6, 13));
  };
  brush.Fill(Oval(middle, half), stone);
}
