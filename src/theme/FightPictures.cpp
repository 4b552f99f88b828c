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

namespace {

// A small picture of a fighter, from which his shadow is made. Places in it are parts of his
// height: x is how far they are on the right of his feet, and y how far above them.
class SmallFighter {
 public:
  // `height` is how high he is on the page, and `paint` paints him there.
  SmallFighter(float height, bool isMirrored, const std::function<void(Brush&)>& paint)
      : picture(side, side), isMirrored(isMirrored) {
    Brush brush(picture, /*pixelsPerUnit=*/side / height);
    paint(brush);
  }

  // Returns how opaque the picture of the fighter is around a place, from 0 to 1: the average of 25
  // points. So the edge of his shadow is soft. `blur` is how far the points reach to both sides.
  float OpacityAround(Vec2 place, float blur) const {
    constexpr int reach = 2, points = (2 * reach + 1) * (2 * reach + 1);
    // On the ground, the picture becomes much lower, and the blur with it. To make up for a part of
    // this, the points reach further up and down.
    const float blurUpwards = 1.6f * blur;
    const Vec2 step = Vec2{blur, blurUpwards} * (1.0f / reach);
    float sum = 0;
    for (int right = -reach; right <= reach; ++right)
      for (int up = -reach; up <= reach; ++up)
        sum += OpacityAt(place + step * Vec2{1.0f * right, 1.0f * up});
    return sum / points;
  }

 private:
  float OpacityAt(Vec2 place) const {
    const float across = 0.5f + (isMirrored ? -place.x : place.x);
    const float down = 1 - CastShadow::belowFeet - place.y;
    const int x = static_cast<int>(across * side), y = static_cast<int>(down * side);
    const bool isInside = x >= 0 && x < side && y >= 0 && y < side;
    return isInside ? picture.pixels[y * side + x].a / 255.0f : 0.0f;
  }

  static constexpr int side = 96;  // in pixels; a soft shadow needs no more
  Bitmap picture;
  bool isMirrored;
};

}  // namespace

// Paints the shadow that a fighter throws on the ground. It lies there like his flattened picture,
// from his feet to the lower right, since the sun is low and on the left. `paint` paints him, and
// `isMirrored` says whether he is shown mirrored.
void PaintCastShadow(Brush& brush, bool isMirrored, const std::function<void(Brush&)>& paint) {
  using CastShadow::feet;
  // The picture of the shadow is this many times as wide as the fighter is high.
  constexpr float widthForHeight = CastShadow::size.x;
  const float height = brush.Size().x / widthForHeight;  // of the fighter
  const SmallFighter fighter(height, isMirrored, paint);
  constexpr Vec2 toHead{0.46f, 0.11f};  // in the shadow, from his feet, as parts of his height
  brush.Fill(Everywhere(), [&](float x, float y) {
    const Vec2 fromFeet = Vec2{x, y} * (1 / height) - feet;
    // The height of the part of him whose shadow is here: 0 for his feet, and 1 for his head.
    const float up = fromFeet.y / toHead.y;
    // The farther the shadow is from his feet, the softer and paler it is.
    const float blur = Between(0.02f, 0.055f, std::max(0.0f, up));
    const float strength = Between(0.55f, 0.08f, std::clamp(up, 0.0f, 1.0f));
    // The shadow leans to the right. How far this part of him is on the right of his feet:
    const float aside = fromFeet.x - toHead.x * up;
    const float opacity = fighter.OpacityAround({aside, up}, blur);
    return Thin(Rgb(0x2b2433), strength * opacity);
  });
  constexpr Vec2 underFeet{0.52f, 0.1f};  // the size of the darkest part
  PaintDrawing(brush, "effects/foot-shadow", RectAround(feet * height, underFeet * (height / 2)));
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
