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

// Astronomers divided the sky into 28 parts, seven for each beast. Paints a mark for each of them
// on the frame of the round sky.
void PaintMarks(const Standing& sheet, Vec2 middle) {
  constexpr int parts = 28;
  for (int part = 0; part < parts; ++part) {
    const float angle = fullTurn * (static_cast<float>(part) + 0.5f) / parts;
    const Vec2 outwards = Vec2{std::cos(angle), std::sin(angle)} * sheet.unit;
    const auto mark = Line(middle + outwards * 88, middle + outwards * 97, /*width=*/sheet.unit);
    sheet.Fill(mark, Thin(gold, 0.7f));
  }
}

// Paints small stars all over the round sky.
void ScatterSmallStars(const Standing& sheet, Vec2 center) {
  constexpr int stars = 60;
  constexpr float farthest = 84;  // just inside the frame
  for (int i = 0; i < stars; ++i) {
    const float angle = fullTurn * Random(i, /*seed=*/352);
    // Without the root, most stars would be near the middle.
    const float away = farthest * std::sqrt(std::abs(Random(i, /*seed=*/353)));
    const Vec2 star = center + Vec2{std::cos(angle), std::sin(angle)} * away;
    sheet.Spot(star, /*radius=*/0.6f, Thin(lightPaper, 0.6f));
  }
}

// Paints a round piece of the night sky in a golden frame. Its radius is 100 units of the sheet.
void PaintRoundSky(const Standing& sheet, Vec2 center) {
  const float unit = sheet.unit;
  const Vec2 middle = sheet.At(center.x, center.y);
  const auto disc = [=](float radius) { return Disc(middle, radius * unit); };
  sheet.Fill(disc(103), Thin(ink, 0.5f), /*softness=*/8);     // the shadow
  sheet.Fill(disc(100), Interpolated([=](float x, float y) {  // darker towards the edge
               const float away = std::hypot(x - middle.x, y - middle.y) / (100 * unit);
               const float clouds = 0.35f * Cloud(x / (40 * unit), y / (40 * unit), /*seed=*/351);
               return Mix(Rgb(0x35476a), Rgb(0x111728), std::clamp(away + clouds, 0.0f, 1.0f));
             }));
  sheet.Fill(Outline(disc(99), /*width=*/2.6f * unit), gold);
  for (const float ring : {86.0f, 24.0f}) sheet.Fill(Outline(disc(ring), /*width=*/unit), gold);
  PaintMarks(sheet, middle);
  ScatterSmallStars(sheet, center);
}

// Paints the straws on the near side of a nest. They lie in an arc, which is lowest in the middle.
void PaintStraws(const Standing& sheet) {
  constexpr int straws = 46;
  for (int i = 0; i < straws; ++i) {
    const float side = 2.0f * i / (straws - 1) - 1;  // from -1 (left) to 1 (right)
    const float x = 43 * side, y = 12 + 6.4f * side * side + 11 * Random(i, /*seed=*/362);
    const float tone = 0.5f + 0.5f * Random(i, /*seed=*/363);
    const Vec2 left{x - 13, y + 5 * Random(i, /*seed=*/364)};
    const Vec2 right{x + 13, y + 5 * Random(i, /*seed=*/365)};
    sheet.Stroke(left, right, /*width=*/3.2f, Mix(Rgb(0xc9a163), Rgb(0x6b4b2d), tone));
  }
}

}  // namespace

// Paints the constellation of a mythical beast: seven stars around the pole, with lines between
// them, and the beast's name.
static void PaintConstellation(const Standing& sheet, Vec2 pole, const Beast& beast) {
  for (size_t i = 1; i < std::size(beast.stars); ++i)
    sheet.Stroke(pole + beast.stars[i - 1], pole + beast.stars[i], /*width=*/1.1f,
                 Thin(beast.color, 0.75f));
  for (const Vec2 star : beast.stars) {
    sheet.Spot(pole + star, /*radius=*/4, Thin(beast.color, 0.5f), /*softness=*/5);
    sheet.Spot(pole + star, /*radius=*/2.3f, Mix(beast.color, white, 0.5f));
  }
  // The names of all beasts are this far from the pole, each towards the beast's middle star.
  constexpr float toName = 40;
  const Vec2 middleStar = beast.stars[3];
  const Vec2 name = pole + middleStar * (toName / std::hypot(middleStar.x, middleStar.y));
  sheet.brush.Write(beast.name, Face::Heading, 21 * sheet.unit, sheet.At(name.x, name.y),
                    beast.color);
}

// Paints the constellations of the four mythical beasts around the pole star.
void PaintFourBeasts(Brush& brush) {
  const Standing sheet(brush, /*width=*/220, /*height=*/220);
  constexpr Vec2 pole{0, 110};
  PaintRoundSky(sheet, pole);
  for (const Beast& beast : beasts) PaintConstellation(sheet, pole, beast);
  sheet.Spot(pole, /*radius=*/9, Thin(Rgb(0xfff0c0), 0.8f), /*softness=*/16);
  sheet.Spot(pole, /*radius=*/4, white, /*softness=*/2);
}

// Paints an egg with speckles, which is narrower above. The light falls on it from the upper left.
static void PaintEgg(const Standing& sheet, Vec2 place, Vec2 halfSize, Color shell) {
  const float unit = sheet.unit;
  const Vec2 middle = sheet.At(place.x, place.y), half = halfSize * unit;
  const auto egg = [=](float x, float y) {
    const float up = (middle.y - y) / half.y;  // 1 at the top
    const float side = (x - middle.x) / (half.x * (1 - 0.17f * up));
    return (std::hypot(side, up) - 1) * half.x;
  };
  const auto speckled = [=](float x, float y) {
    const Vec2 lit = middle - Vec2{9, 13} * unit;
    const float dim = std::hypot(x - lit.x, y - lit.y) / (46 * unit);
    const Color lightest = Mix(shell, white, 0.62f), darkest = Darker(shell, 0.25f);
    const Color plain = Mix(lightest, darkest, std::min(1.0f, dim));
    const bool isSpeckle = Noise(x / (3.2f * unit), y / (3.2f * unit), /*seed=*/361) > 0.5f;
    return isSpeckle ? Mix(plain, Darker(shell, 0.4f), 0.55f) : plain;
  };
  sheet.Fill(egg, speckled);
}

// Returns the colour of an egg. `kind` is 铁 (iron), 木 (wood), or another.
static Color ShellOf(std::string_view kind) {
  if (kind == "铁") return Rgb(0x6f8ca8);
  if (kind == "木") return Rgb(0x78a877);
  return Rgb(0xcf9158);
}

// Paints an egg in a nest. `kind` decides its colour.
void PaintNest(Brush& brush, std::string_view kind) {
  const Standing sheet(brush, /*width=*/120, /*height=*/120);
  const Color shell = ShellOf(kind);
  const Color glow = Thin(Mix(shell, Rgb(0xfff2c4), 0.6f), 0.5f);
  sheet.Ellipse({0, 10}, /*half=*/{52, 8}, Thin(ink, 0.35f), /*softness=*/6);  // the shadow
  sheet.Ellipse({0, 28}, /*half=*/{50, 17}, Rgb(0x4a3524));  // the inside of the nest
  sheet.Spot({0, 62}, /*radius=*/40, glow, /*softness=*/24);
  PaintEgg(sheet, {0, 58}, /*halfSize=*/{28, 38}, shell);
  PaintStraws(sheet);
}

// Paints the stage for duels, between four banners with the words 仙道争锋 (immortals compete).
void PaintStage(Brush& brush) {
  constexpr float width = 540, height = 230;  // of the drawing
  PaintDrawing(brush, "places/stage", brush.Whole());
  const Vec2 size = brush.Size();
  const float unit = std::min(size.x / width, size.y / height);
  // The drawing keeps its shape, and stands in the middle of the picture.
  const Vec2 corner = (size - Vec2{width, height} * unit) * 0.5f;
  constexpr std::pair<const char*, Vec2> words[] = {
      {"仙", {56, 76}}, {"道", {142, 58}}, {"争", {398, 58}}, {"锋", {484, 76}}};
  for (const auto& [word, place] : words)
    brush.Write(word, Face::Heading, 40 * unit, corner + place * unit, Rgb(0xf3dca0));
}

// Paints the shadow of somebody who stands in low mist.
static void PaintGround(Brush& brush, Vec2 middle, Vec2 half) {
  brush.Fill(Oval(middle, half * Vec2{1.25f, 1.9f}), Thin(lightPaper, 0.45f), /*softness=*/26);
  brush.Fill(Oval(middle, half), Thin(Rgb(0x3f5052), 0.42f), /*softness=*/14);
  brush.Fill(Oval(middle, half * Vec2{0.6f, 0.5f}), Thin(Rgb(0x2f3a3c), 0.35f), /*softness=*/9);
}

// Returns how much one sees of a point: nothing at the picture's edge, and everything (1) farther
// inside. So the picture fades into the page.
static float SeenInside(Vec2 size, float x, float y) {
  constexpr float fade = 36;  // over this width
  return std::clamp(std::min({x, size.x - x, y, size.y - y}) / fade, 0.0f, 1.0f);
}

// Paints the moon with its dark spots, and the sky around it, which is paler further away.
static void PaintMoonInSky(Brush& brush, Vec2 moon, float radius, Color sky) {
  const auto wash = [=, size = brush.Size()](float x, float y) {
    const float away = std::hypot(x - moon.x, y - moon.y) / radius;
    const float clouds = 0.22f * Cloud(x / 45, y / 30, /*seed=*/4);
    const float dark = std::max(0.0f, 1.36f - away + clouds);  // 0 where one sees the page
    return Thin(sky, std::min(0.55f, 1.5f * dark) * SeenInside(size, x, y));
  };
  const auto face = [](float x, float y) {
    const float spots = std::clamp(0.25f + 0.6f * Cloud(x / 40, y / 40, /*seed=*/9), 0.0f, 1.0f);
    return Mix(Rgb(0xfdf8ea), Rgb(0xe6dfc8), spots);
  };
  brush.Fill(Everywhere(), wash);
  brush.Fill(Disc(moon, radius), face, /*softness=*/2);
}

// Paints the moon in a dark sky, and long, thin clouds before it, most of them near the ground.
void PaintMoonStep(Brush& brush) {
  const Vec2 size = brush.Size(), moon = size * Vec2{0.5f, 0.42f};
  const float foot = size.y * 0.84f;
  constexpr Color sky = Rgb(0x6d8586);
  const auto clouds = [=](float x, float y) {
    const float low = std::clamp((y - moon.y) / (foot - moon.y), 0.0f, 1.0f);  // 1 on the ground
    const float dense = Cloud(x / 70, y / 11, /*seed=*/21) + 1.3f * low - 0.9f;
    const float seen = std::clamp(dense, 0.0f, 0.62f) * SeenInside(size, x, y);
    return Thin(Mix(sky, lightPaper, 0.35f), seen);
  };
  PaintMoonInSky(brush, moon, /*radius=*/size.x * 0.36f, sky);
  brush.Fill(Everywhere(), clouds);
  PaintGround(brush, {size.x / 2, foot}, /*half=*/size * Vec2{0.27f, 0.02f});
}

// The same for an immortal: a golden ring with rays lies around the moon.
void PaintRadiantStep(Brush& brush) {
  PaintMoonStep(brush);
  const Vec2 size = brush.Size();
  const float side = 1.19f * size.x;  // so that the ring is as large as the moon
  const Vec2 corner{(size.x - side) / 2, size.y * 0.42f - side * 0.41f};
  PaintDrawing(brush, "people/radiance", {corner, {side, side}});
}
