#include "theme/FightPictures.h"

#include "theme/Brush.h"
#include "theme/Drawing.h"
#include "theme/Emblem.h"
#include "theme/FighterPictures.h"
#include "theme/Layer.h"
#include "theme/Palette.h"
#include "theme/Words.h"

using namespace Palette;

namespace {

// The colours of a number that flies up: it is light above, and strong below.
struct InkLetter {
  std::string_view name;
  Color top, bottom;
};
constexpr InkLetter inkLetters[] = {
    {"red", Rgb(0xffc98a), Rgb(0xf53a22)},    {"gold", Rgb(0xfff6b8), Rgb(0xffa51f)},
    {"green", Rgb(0xe2f7b4), Rgb(0x3fb562)},  {"blue", Rgb(0xd6f3ff), Rgb(0x3f9ce0)},
    {"purple", Rgb(0xf6d4ff), Rgb(0xb05ad6)}, {"grey", Rgb(0xfffaf0), Rgb(0xcfc6b6)}};

}  // namespace

// Paints one character of a text such as -75, which flies up from a fighter who loses hit points.
// The game puts such a text together from these pictures. `words` are a colour and the character,
// as in "red 7". All have a dark contour, so that they can be read on any ground.
void PaintInkLetter(Brush& brush, std::string_view words) {
  const auto [name, letter] = SplitAtSpace(words);
  const auto* look = std::ranges::find(inkLetters, name, &InkLetter::name);
  if (look == std::end(inkLetters) || letter.empty()) return;
  const Vec2 middle = brush.Size() * 0.5f;
  const float size = brush.Size().y / 1.3f;  // leaves room for the contour
  // How much wider the strokes get on all sides.
  const float contourWidth = size / 11, bolder = size / 45;
  brush.WriteThick(letter, size, middle, Rgb(0x2a1210), contourWidth);
  Layer layer(brush);
  layer.Painter().WriteThick(letter, size, middle, look->top, bolder);
  const float top = middle.y - 0.3f * size, height = 0.6f * size;  // of a digit
  brush.Fill(Everywhere(), [&, look = look](float x, float y) {
    const Color color = Mix(look->top, look->bottom, std::clamp((y - top) / height, 0.0f, 1.0f));
    return Thin(color, layer.OpacityAt({x, y}));
  });
}

// Paints how a fight has ended: the character 胜 (won) in a red seal, or 败 (lost) in a grey one.
void PaintVerdict(Brush& brush, std::string_view character) {
  const Color seal = character == "胜" ? sealRed : Rgb(0x4b4440);
  PaintDrawing(brush, "widgets/verdict", brush.Whole(), {{"seal", InkOf(seal)}});
  const Vec2 middle = brush.Size() * Vec2{0.51f, 0.48f};  // of the seal in the drawing
  const Vec2 shadow = middle + Vec2{2, 2.5f};
  const float size = 0.56f * brush.Size().y;
  brush.WriteLarge(character, size, shadow, Darker(seal, 0.6f));
  brush.WriteLarge(character, size, middle, Rgb(0xfff1cf));
}

// Paints the part of a skill's picture that is behind its target.
void PaintSpell(Brush& brush, std::string_view skill) {
  if (!PaintListed(brush, "spells", skill, brush.Whole()))
    PaintDrawing(brush, "spells/slash", brush.Whole());
}

// Paints the part that is in front of the target: the elements with the attribute if="front".
void PaintSpellFront(Brush& brush, std::string_view skill) {
  const Inks inks{{"front", "yes"}};
  if (!PaintListed(brush, "spells", skill, brush.Whole(), View::Whole, inks))
    PaintDrawing(brush, "spells/slash", brush.Whole(), inks);
}

// Paints both parts on one picture, for a skill that stays behind its targets.
void PaintWholeSpell(Brush& brush, std::string_view skill) {
  PaintSpell(brush, skill);
  PaintSpellFront(brush, skill);
}

// Drawings in spells/ have the ink way=appears or way=flies, unless the attacker touches his
// target.
SpellWay WayOfSpell(std::string_view skill) {
  const std::string way = InkOfListed("spells", skill, "way");
  if (way == "flies") return SpellWay::Flies;
  return way == "appears" ? SpellWay::Appears : SpellWay::Touches;
}

// Paints an enemy. The inks change how his drawing usually looks.
static void PaintFoeIn(Rect place, Brush& brush, std::string_view name, const Inks& inks) {
  const bool isKnown = PaintListed(brush, "foes", name, place, View::Whole, inks);
  if (!isKnown) PaintListed(brush, "foes", /*a demon*/ "妖", place, View::Whole, inks);
  brush.DarkenTowardsFeet(place);
}

void PaintFoe(Brush& brush, std::string_view name) {
  PaintFoeIn(brush.Whole(), brush, name, {});
}

Rect PlaceWithRoomToMove(const Brush& brush) {
  constexpr float middle = 0.5f, feet = 0.96f;  // parts of the picture's size
  const Vec2 size = brush.Size(), sizeOfFighter = size * (1 / roomToMove);
  return {(size - sizeOfFighter) * Vec2{middle, feet}, sizeOfFighter};
}

// How the spine of an enemy bends above his hip, which is at 200, 350 in all drawings: by so many
// degrees backwards on 100 units.
static constexpr const char* forwards = "-13 200 350";
static constexpr const char* backwards = "10 200 350";

// Paints an enemy who leans forward to strike, and roars if he has a human face.
void PaintStrikingFoe(Brush& brush, std::string_view name) {
  PaintFoeIn(PlaceWithRoomToMove(brush), brush, name,
             {{"bend", forwards}, {"mouth", "roar"}, {"strikes", "yes"}});
}

// Paints an enemy who is thrown back by a blow, with his eyes shut. All enemies get these settings,
// but a drawing only uses those that it knows: a human face has other ones than a beast.
void PaintHurtFoe(Brush& brush, std::string_view name) {
  PaintFoeIn(PlaceWithRoomToMove(brush), brush, name,
             {{"bend", backwards},
              {"eyes", "pressed"},  // the drawings for parts of a human face
              {"mouth", "ouch"},
              {"hurt", "yes"},   // raises arms, and shuts the eyes of a beast
              {"eye", "ink"}});  // a black colour for eyes that have no lids
}

// The part of a fighter that is close to the ground, in parts of his height.
struct Footing {
  float middle = 0;  // on the right of the place where he stands
  float halfWidth = 0;
};

// Returns where a fighter who is painted by `paint` touches the ground.
static Footing FootingOf(const std::function<void(Brush&)>& paint, float height) {
  constexpr int side = 96;  // in pixels; so small a picture is painted quickly
  constexpr float ankles = 0.1f;
  Bitmap picture(side, side);
  Brush brush(picture, /*pixelsPerUnit=*/side / height);
  paint(brush);
  const float feet = 1 - CastShadow::belowFeet;
  float count = 0, sum = 0, sumOfSquares = 0;
  for (int y = static_cast<int>((feet - ankles) * side); y < static_cast<int>(feet * side); ++y) {
    for (int x = 0; x < side; ++x) {
      const float opacity = picture.pixels[y * side + x].a / 255.0f;
      const float place = (x + 0.5f) / side - 0.5f;
      count += opacity;
      sum += opacity * place;
      sumOfSquares += opacity * place * place;
    }
  }
  constexpr float narrowest = 0.17f, widest = 0.48f;
  if (count < 1) return {0, narrowest};  // He hovers.
  // The average distance from the middle counts, so that the tip of a weapon changes little.
  const float middle = sum / count;
  const float spread = std::sqrt(std::max(0.0f, sumOfSquares / count - middle * middle));
  return {middle, std::clamp(2 * spread + 0.03f, narrowest, widest)};
}

// Paints the shadow of a fighter: a soft oval under his feet, as wide as he stands. `paint` paints
// him, and `isMirrored` says whether he is shown mirrored.
void PaintCastShadow(Brush& brush, bool isMirrored, const std::function<void(Brush&)>& paint) {
  const float height = brush.Size().x / CastShadow::size.x;  // of the fighter
  const Footing footing = FootingOf(paint, height);
  const float aside = isMirrored ? -footing.middle : footing.middle;
  const Vec2 middle = CastShadow::feet + Vec2{aside, -0.014f};
  const Vec2 half{footing.halfWidth, 0.03f + 0.06f * footing.halfWidth};
  PaintDrawing(brush, "effects/foot-shadow", RectAround(middle * height, half * height));
}

// Paints a petal in the shape of an egg. `degrees` is the direction of its blunt end: 0 is to the
// right, and 90 is down.
static void PaintPetal(Brush& brush, Vec2 middle, float length, float degrees, Color color) {
  const float half = length / 2;
  const Vec2 ahead = Turned({1, 0}, /*around=*/{}, degrees);
  // As all shapes, it is a function: how far a point is from the edge, negative inside.
  const auto petal = [=](float x, float y) {
    const Vec2 away = (Vec2{x, y} - middle) * (1 / half);     // 1 is half of the petal's length
    const float along = away.x * ahead.x + away.y * ahead.y;  // 1 at the blunt end, -1 at the other
    const float aside = std::abs(away.y * ahead.x - away.x * ahead.y);
    const float halfWidthOfOval = 0.63f * (1 - along * along);
    const float halfWidth = halfWidthOfOval * (1 + 0.26f * along);  // wider towards the blunt end
    return (aside - halfWidth) * half;
  };
  brush.FillWithin(RectAround(middle, {half + 1, half + 1}), petal, color);
}

static Vec2 HeartOf(Vec2 picture) {
  return picture * Vec2{0.5f, 0.56f};
}

// Returns when a place of a body turns into petals: 0 is the beginning of the burst, and 1 its end.
// The limbs go first, and the heart last.
static float MomentOfBurst(Vec2 place, Vec2 picture) {
  const float farthestLimb = 0.56f * picture.x, patch = 0.06f * picture.x;
  const float fromHeart = Length(place - HeartOf(picture)) / farthestLimb;  // from 0 to 1
  const float unevenness = 0.13f * Noise(place.x / patch, place.y / patch);
  return 0.69f * (1 - fromHeart) + unevenness;
}

constexpr Color ember = Rgb(0xf0a048);

// A defeated fighter turns to ink and bursts into petals, one place of his body after the other.
// Returns the colour of a place that hasn't burst yet. `body` is its usual colour, which can still
// be recognised. Shortly before the place bursts, it glows like burning paper: dark red, then
// orange, and light in the end. `timeLeft` is the time until then, as a part of the time in which
// the whole body bursts.
static Color GlowingInk(Color body, float timeLeft) {
  constexpr float glowTime = 0.17f;
  constexpr Color fire[] = {Rgb(0x6e1d1c), Rgb(0xc2432a), ember, Rgb(0xfff0c0)};
  constexpr int steps = std::size(fire) - 1;  // from each colour to the next
  const float heat = std::clamp(1 - timeLeft / glowTime, 0.0f, 1.0f);  // 1 in the end
  const int step = std::min(static_cast<int>(heat * steps), steps - 1);
  const Color glow = Mix(fire[step], fire[step + 1], heat * steps - step);
  const Color inked = Mix(Opaque(body), night, 0.5f);
  const float glowPart = std::min(1.0f, 2.5f * heat);  // Soon, nothing of the ink is seen.
  return Faded(Mix(inked, glow, glowPart), body.a / 255.0f);
}

// Paints one of the petals into which the body of a defeated fighter bursts. It begins at a place
// of the body, flies away from the heart, and upwards, and gets smaller until it is gone. `age` is
// the time since it began, as a part of the time in which the whole body bursts. Petals with
// different numbers look different.
static void PaintFlyingPetal(Brush& brush, Vec2 start, float age, int number) {
  constexpr float lifetime = 0.55f;
  if (age < 0 || age > lifetime) return;
  constexpr Color colors[] = {Rgb(0x3a2a2c), Rgb(0xb5403a), Rgb(0xe58f86),
                              Rgb(0x6e2a2c), ember,         Rgb(0xf3c3b4)};
  const Vec2 picture = brush.Size();
  const float rise = (0.34f + 0.12f * Random(number, /*seed=*/2)) * picture.y;
  const Vec2 speed = (start - HeartOf(picture)) * 0.55f - Vec2{0, rise};
  const Vec2 place = start + speed * age;
  const float fullLength = (0.068f + 0.022f * Random(number, /*seed=*/4)) * picture.x;
  const float length = fullLength * std::sqrt(1 - age / lifetime);
  const float degrees = 170 * Random(number, /*seed=*/3) + 230 * age;  // It spins while it flies.
  PaintPetal(brush, place, length, degrees, colors[number % std::size(colors)]);
}

// Paints a body that has turned to ink and bursts into petals. `progress` grows from 0 to 1. Each
// place of the body vanishes at its own moment, and petals begin there.
void PaintBurst(Brush& brush, const Layer& body, float progress) {
  const Vec2 size = brush.Size();
  brush.Fill(Everywhere(), [&](float x, float y) {
    const Color color = body.At({x, y});
    const float timeLeft = MomentOfBurst({x, y}, size) - progress;
    const bool isGone = color.a == 0 || timeLeft < 0;
    return isGone ? Color{0, 0, 0, 0} : GlowingInk(color, timeLeft);
  });
  constexpr int petals = 260;  // all over the picture, but only those on the body are painted
  for (int i = 0; i < petals; ++i) {
    const Vec2 start = RandomPlace(brush.Whole(), /*seed=*/i);
    const bool isOnBody = body.OpacityAt(start) >= 0.6f;
    if (isOnBody) PaintFlyingPetal(brush, start, progress - MomentOfBurst(start, size), i);
  }
}

// Paints a small round sign with a character.
void PaintMark(Brush& brush, std::string_view character) {
  PaintDrawing(brush, "widgets/mark", brush.Whole(), {{"color", InkOf(jade)}});
  brush.Write(character, Face::Heading, /*size=*/0.575f * brush.Size().x, brush.Size() * 0.5f,
              lightPaper);
}

// Paints a tiny tile for an effect on a fighter, such as a poison. Its emblem is as large as
// possible. An effect without an emblem gets the first character of its name.
void PaintEffect(Brush& brush, std::string_view name, Color color) {
  const float width = brush.Size().x, radius = 0.24f * width, edge = 0.05f * width;
  brush.Fill(Box(brush.Whole(), radius), Rgb(0x241c1a));
  brush.Fill(Box(brush.WithinMargin(edge), radius - edge), color);
  const Vec2 center = brush.Size() * 0.5f;
  const Rect place = SquareAround(center, 0.86f * width);
  const bool hasEmblem = PaintEmblem(brush, "effect", name, place, lightPaper);
  if (!hasEmblem)  // This only writes the first character.
    brush.WriteThick(name, /*size=*/0.78f * width, center, lightPaper, /*thicker=*/0.02f * width);
}
