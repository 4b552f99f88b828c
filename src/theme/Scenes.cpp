#include "theme/Scenes.h"

#include "theme/Brush.h"
#include "theme/Drawing.h"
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
  sheet.Fill(Disc(middle, 100 * unit), Interpolated([=](float x, float y) {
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

// Paints the stage for duels, between four banners with the words 仙道争锋 (immortals compete).
void PaintStage(Brush& brush) {
  constexpr float width = 540, height = 230;  // of the drawing
  PaintDrawing(brush, "places/stage", brush.Whole());
  const Vec2 size = brush.Size();
  const float unit = std::min(size.x / width, size.y / height);
  const Vec2 corner = (size - Vec2{width, height} * unit) * 0.5f;
  constexpr std::pair<const char*, Vec2> words[] = {
      {"仙", {56, 76}}, {"道", {142, 58}}, {"争", {398, 58}}, {"锋", {484, 76}}};
  for (const auto& [word, place] : words)
    brush.Write(word, Face::Heading, 40 * unit, corner + place * unit, Rgb(0xf3dca0));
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

// The same for an immortal: a golden ring with rays lies around the moon.
void PaintRadiantStep(Brush& brush) {
  PaintMoonStep(brush);
  const Vec2 size = brush.Size();
  const float side = 1.19f * size.x;  // so that the ring is as large as the moon
  const Vec2 corner{(size.x - side) / 2, size.y * 0.42f - side * 0.41f};
  PaintDrawing(brush, "people/radiance", {corner, {side, side}});
}
