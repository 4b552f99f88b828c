#include "theme/FightPictures.h"

#include "theme/Brush.h"
#include "theme/Curves.h"
#include "theme/Drawing.h"
#include "theme/Emblem.h"
#include "theme/Palette.h"
#include "theme/Words.h"

using namespace Palette;

namespace {

constexpr Color blackInk = Rgb(0x1f1a19), brownInk = Rgb(0x57413c);

constexpr float farAway = 30;  // what a shape returns where nothing is painted

struct Streak {
  Vec2 from, to;
  float half;  // of its greatest width
};

// Paints a streak that is thickest after a third of its length, and ends in a sharp tip.
void PaintStreak(Brush& brush, const Streak& streak, Color color) {
  const Vec2 way = streak.to - streak.from;
  const float length = std::hypot(way.x, way.y);
  const auto shape = [=](float x, float y) {  // the distance from the edge, negative inside
    const Vec2 here = Vec2{x, y} - streak.from;
    // How far along the streak the point is: 0 is its beginning, 1 its tip.
    const float part = (here.x * way.x + here.y * way.y) / (length * length);
    const bool isBeyondEnds = part < 0 || part > 1;
    if (isBeyondEnds) return farAway;
    const float fromMiddle = std::abs(here.x * way.y - here.y * way.x) / length;
    constexpr float highest = 0.385f;  // value of the formula below, so that the result is up to 1
    const float thickness = (1 - part) * std::sqrt(part) / highest;
    return fromMiddle - streak.half * thickness;
  };
  brush.FillWithin(Around({streak.from, streak.to}, /*margin=*/streak.half + 1), shape, color);
}

// The arc along which a blade moves: the right half of an oval.
class Arc {
 public:
  explicit Arc(Vec2 picture)
      : picture(picture),
        center{0.02f * picture.x, 0.5f * picture.y},
        half{0.80f * picture.x, 0.50f * picture.y} {}

  // Returns how far a point is outside of the arc. Points inside get negative numbers.
  float Outside(float x, float y) const {
    return (std::hypot((x - center.x) / half.x, (y - center.y) / half.y) - 1) * half.x;
  }

  // Makes a shape along the arc. The function gets how far a point is outside of the arc, and its
  // place on the arc, from 0 at the upper end to 1. It returns how far the point is from the
  // shape's edge, negative inside. This is slow, so it is only done for some points.
  Field Shape(const auto& function) const {
    return Field({{}, picture}, /*step=*/{0.8f, 0.8f}, [&](float x, float y) {
      const float outside = Outside(x, y);
      const float thickestCut = 0.3f * picture.x, unevenness = 18;
      const bool isBesideCut = std::abs(outside) > thickestCut + unevenness;
      if (isBesideCut) return farAway;
      constexpr float endAngle = 1.32f;  // in radians, above and below the middle of the arc
      const float angle = std::atan2((y - center.y) / half.y, (x - center.x) / half.x);
      const float part = (angle + endAngle) / (2 * endAngle);
      const bool isBeyondEnds = part <= 0 || part >= 1;
      return isBeyondEnds ? farAway : function(outside, part);
    });
  }

 private:
  Vec2 picture, center, half;
};

}  // namespace

namespace {

// Returns how thick the crescent of a cut is at a place on its arc, from 0 (the upper end) to 1.
// A sine makes both ends thin. The picture is this wide.
float ThicknessOfCut(float part, float width) {
  constexpr float halfTurn = 3.1416f;
  const float mostlyBelow = std::pow(part, 1.25f);  // moves the thickest place downwards
  return 0.30f * width * std::pow(std::sin(halfTurn * mostlyBelow), 0.8f);
}

// The crescent of ink. The brush runs dry at its upper end, where the cut began: the crescent gets
// narrower, and single hairs of the brush reach beyond it. `outside` is how far a point is outside
// of the arc, and `part` its place on it, from 0 at the upper end to 1.
Field CrescentAlong(const Arc& arc, float width) {
  return arc.Shape([width](float outside, float part) {
    const float thickness = ThicknessOfCut(part, width);
    // Most of it is on the inner side of the arc, where `outside` is negative.
    const float outerEdge = 0.16f * thickness, innerEdge = -thickness;
    const float beyondEdge = std::max(outside - outerEdge, innerEdge - outside);
    constexpr float dryPart = 0.62f;  // of the arc
    const float dryness = std::max(0.0f, dryPart - part);
    const float missing = 9 * dryness;
    const float hairs = 26 * dryness * Noise(outside / 1.5f, part * 5, /*seed=*/2);
    const float bumps = 2 * Noise(outside / 4, part * 9, /*seed=*/3);
    return beyondEdge + missing - hairs - bumps;  // the distance from the edge, negative inside
  });
}

// The bright core of a cut, a narrow crescent within the one of ink. It lies a little inside of the
// arc. `outside` is how far a point is outside of the arc, and `part` its place on it, from 0 at
// the upper end to 1.
Field CoreAlong(const Arc& arc, float width) {
  return arc.Shape([width](float outside, float part) {
    const float thickness = ThicknessOfCut(part, width);
    const float thinUpperEnd = std::min(1.0f, 2 * part);
    const float middle = -0.16f * thickness;
    const float half = 0.19f * thickness * thinUpperEnd - 0.8f;  // below 0 beyond the sharp ends
    return std::abs(outside - middle) - half;  // the distance from the edge, negative inside
  });
}

}  // namespace

// Paints the cut of a blade that moves to the right: a crescent of ink with a bright core.
void PaintSlash(Brush& brush, Color color) {
  const float width = brush.Size().x;
  const Arc arc(brush.Size());
  const Field crescent = CrescentAlong(arc, width), core = CoreAlong(arc, width);
  const auto streaks = [=](float x, float y) {
    const float streak = Noise(arc.Outside(x, y) / 3, y / 60, /*seed=*/8);  // along the arc
    const float light = std::clamp(0.4f + 0.6f * streak, 0.0f, 1.0f);
    return Mix(Darker(color, 0.35f), Mix(color, lightPaper, 0.18f), light);
  };
  brush.Fill(crescent, Thin(color, 0.35f), /*softness=*/0.09f * width);  // its glow
  brush.Fill(crescent, Interpolated(streaks, /*spacing=*/1), /*softness=*/1.4f);
  brush.Fill(core, Thin(lightPaper, 0.5f), /*softness=*/0.05f * width);  // its glow
  brush.Fill(core, Thin(Rgb(0xfffdf4), 0.97f), /*softness=*/2);
}

// Paints dry traces of ink, which an attacker leaves behind while he runs to the right.
void PaintTrail(Brush& brush, Color color) {
  const Vec2 size = brush.Size();
  const auto trail = [=](float x, float y) {  // the distance from the edge, negative inside
    const float part = x / size.x;
    const float fromMiddle = std::abs(2 * y / size.y - 1);  // 1 at the upper and lower side
    const float hairs =
        Noise(x / 120, y / 1.3f, /*seed=*/21) + 0.4f * Noise(x / 30, y / 2, /*seed=*/22);
    // It gets wide slowly at the left, and ends suddenly at the right.
    const float ends = std::min({1.0f, part / 0.5f, (1 - part) / 0.12f});
    const float half = ends * (0.65f + 0.75f * hairs) - 0.35f;
    constexpr float softer = 0.5f;  // than with the real distance, since the hairs are so thin
    return (fromMiddle - half) * (size.y / 2) * softer;
  };
  brush.Fill(trail, Thin(color, 0.75f), /*softness=*/1.5f);
}

// Paints what bursts apart around somebody who is hit.
void PaintBurst(Brush& brush, Color glow) {
  PaintDrawing(brush, "widgets/burst", brush.Whole(), {{"glow", InkOf(glow)}});
}

// Paints light that is strongest in the middle. It brightens what is below it.
void PaintHitLight(Brush& brush) {
  const Vec2 middle = brush.Size() * 0.5f;
  brush.Fill(Everywhere(), [=](float x, float y) {
    const float inside = std::max(0.0f, 1 - std::hypot(x / middle.x - 1, y / middle.y - 1));
    return Thin(Rgb(0xffffff), inside * inside * (3 - 2 * inside));
  });
}

// Paints the flash of a hit: long and short rays of light from one point.
void PaintHitFlash(Brush& brush) {
  const Vec2 middle = brush.Size() * 0.5f;
  constexpr Color light = Rgb(0xffffff);
  constexpr int rays = 14;
  for (int i = 0; i < rays; ++i) {
    const float angle = 6.2832f * i / rays + 0.12f * Random(i, /*seed=*/41);
    const float length = (i % 2 ? 0.5f : 0.8f) + 0.18f * Random(i, /*seed=*/42);
    const Vec2 tip = middle + Vec2{std::cos(angle), std::sin(angle)} * (length * middle.x);
    PaintStreak(brush, {middle, tip, (i % 2 ? 0.030f : 0.045f) * middle.x}, Thin(light, 0.9f));
  }
  brush.Fill(Disc(middle, 0.22f * middle.x), Thin(light, 0.95f), /*softness=*/0.3f * middle.x);
}

// Paints a spark that flies to the right.
void PaintSpark(Brush& brush) {
  const Vec2 size = brush.Size();
  const float half = size.y / 2;
  PaintStreak(brush, {{size.x - 1, half}, {0, half}, half - 0.5f}, Rgb(0xffd27a));
  PaintStreak(brush, {{size.x - 2, half}, {0.3f * size.x, half}, 0.5f * half}, Rgb(0xfffdf0));
}

// Paints a ring of dust on the ground, which a blow has driven outwards.
void PaintDustRing(Brush& brush) {
  const Vec2 middle = brush.Size() * 0.5f;
  const auto dust = [=](float x, float y) {
    const Vec2 way{x / middle.x - 1, y / middle.y - 1};
    const float away = std::hypot(way.x, way.y) + 0.01f;
    const Vec2 direction = way * (1 / away);
    const float bumps = 0.10f * Noise(direction.x * 5, direction.y * 5, /*seed=*/43);
    const float hairs = 0.5f + 0.6f * Noise(away * 22, direction.x * 3 + direction.y * 5, 44);
    const float fromRing = std::abs(away + bumps - 0.78f) / 0.17f;  // 1 where the dust ends
    return Thin(Rgb(0xfff3d8), 0.8f * std::clamp((1 - fromRing) * (0.6f + hairs), 0.0f, 1.0f));
  };
  brush.Fill(Everywhere(), dust);
}

namespace {

// How a number that flies up is written.
struct InkLetter {
  std::string_view name;
  Color ink, edge;
};
constexpr Color cream = Rgb(0xfff8e6);
// That of a critical hit is golden with a dark edge, because it lies on dark ink.
constexpr InkLetter inkLetters[] = {
    {"red", Rgb(0xa9241f), cream},    {"gold", Rgb(0xffd677), Rgb(0x2a1210)},
    {"green", Rgb(0x2c6b4a), cream},  {"blue", Rgb(0x2b5a80), cream},
    {"purple", Rgb(0x6a3f7d), cream}, {"grey", Rgb(0x55504a), cream}};

}  // namespace

// Paints a character of a number that flies up, such as "red 7", with an edge around it.
void PaintInkLetter(Brush& brush, std::string_view words) {
  const auto [color, letter] = SplitAtSpace(words);
  const auto* look = std::ranges::find(inkLetters, color, &InkLetter::name);
  if (look == std::end(inkLetters) || letter.empty()) return;
  const Vec2 middle = brush.Size() * 0.5f;
  const float size = brush.Size().y / 1.3f;  // leaves room for the edge
  const float unit = size / 36;              // the widths below are for letters that are 36 high
  // Writes the letter many times around its place, which makes it thicker.
  const auto writeThick = [&](float more, Color ink) {
    constexpr int times = 12;
    for (int i = 0; i < times; ++i) {
      const Vec2 beside = Turned({more * unit, 0}, /*around=*/{}, 360.0f * i / times);
      brush.Write(letter, Face::Heading, size, middle + beside, ink);
    }
  };
  writeThick(3.1f, look->edge);
  writeThick(2.0f, look->edge);
  writeThick(0.8f, look->ink);
  const Vec2 towardsLight = Vec2{-0.3f, -0.5f} * unit;
  brush.Write(letter, Face::Heading, size, middle + towardsLight, Mix(look->ink, cream, 0.10f));
}

// Paints the soft, oval shadow below a figure. It is darkest in the middle.
void PaintFootShadow(Brush& brush) {
  const Vec2 middle = brush.Size() * 0.5f;
  brush.Fill(Everywhere(), [=](float x, float y) {
    const float away = std::hypot(x / middle.x - 1, y / middle.y - 1);  // 1 on the oval's edge
    const float inside = std::max(0.0f, 1 - away);
    const float darkness = std::min(1.0f, 1.7f * std::pow(inside, 1.5f));  // 1 around the middle
    return Thin(blackInk, 0.62f * darkness);
  });
}

// Paints how a fight has ended: a character in a seal, red after a victory.
void PaintVerdict(Brush& brush, std::string_view character) {
  const Color seal = character == "胜" ? sealRed : Rgb(0x4b4440);
  PaintDrawing(brush, "widgets/verdict", brush.Whole(), {{"seal", InkOf(seal)}});
  const Vec2 middle = brush.Size() * Vec2{0.508f, 0.482f};
  const float size = 0.56f * brush.Size().y;
  brush.WriteLarge(character, size, middle + Vec2{2, 2.5f}, Darker(seal, 0.6f));  // the shadow
  brush.WriteLarge(character, size, middle, Rgb(0xfff1cf));
}

void PaintSpell(Brush& brush, std::string_view skill) {
  if (!PaintListed(brush, "spells", skill, brush.Whole()))
    PaintDrawing(brush, "spells/slash", brush.Whole());
}

// Paints an enemy. The inks change how his drawing usually looks.
static void PaintFoeIn(Rect place, Brush& brush, std::string_view name, const Inks& inks) {
  const bool isKnown = PaintListed(brush, "foes", name, place, Shown::Whole, inks);
  if (!isKnown) PaintListed(brush, "foes", /*a demon*/ "妖", place, Shown::Whole, inks);
  brush.LightUp();  // by the sun, like the people whom he fights
}

void PaintFoe(Brush& brush, std::string_view name) {
  PaintFoeIn(brush.Whole(), brush, name, {});
}

Rect PlaceOfMoving(const Brush& brush, RoomAt room) {
  constexpr float smaller = 0.93f, feet = 0.96f;  // parts of the picture's size
  const Vec2 size = brush.Size();
  const float left = room == RoomAt::Left ? 1 : room == RoomAt::Right ? 0 : 0.5f;
  return {size * (1 - smaller) * Vec2{left, feet}, size * smaller};
}

// Paints an enemy who leans forward to strike, and roars if he has a human face.
void PaintStrikingFoe(Brush& brush, std::string_view name) {
  PaintFoeIn(PlaceOfMoving(brush, RoomAt::Left), brush, name,
             {{"bend", "-13 200 350"}, {"mouth", "roar"}});
}

// Paints an enemy who is thrown back by a blow, with his eyes pressed shut.
void PaintHurtFoe(Brush& brush, std::string_view name) {
  // Most beasts have lids, which the ink `hurt` closes. The eyes of others get dark.
  PaintFoeIn(PlaceOfMoving(brush), brush, name,
             {{"bend", "10 200 350"},
              {"eyes", "pressed"},
              {"mouth", "ouch"},
              {"eye", "ink"},
              {"hurt", "ink"}});
}

// Paints a small round sign for something that affects a fighter. What has no emblem gets its first
// character.
void PaintMark(Brush& brush, std::string_view name, Color color) {
  const Vec2 center = brush.Size() * 0.5f;
  const float width = brush.Size().x, radius = width / 2;
  brush.Fill(Disc(center, radius - 0.5f), Rgb(0x241c1a));                  // its contour
  brush.Fill(Disc(center, radius - 1.7f), Mix(color, lightPaper, 0.45f));  // its bright rim
  brush.Fill(Disc(center, radius - 2.7f), [=](float, float y) {            // darker downwards
    return Mix(Mix(color, lightPaper, 0.08f), ink, 0.5f * y / width);
  });
  if (!PaintEmblem(brush, "effect", name, SquareAround(center, 0.7f * width), lightPaper))
    brush.Write(name, Face::Heading, /*size=*/0.575f * width, center, lightPaper);
}
