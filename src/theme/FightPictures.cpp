#include "theme/FightPictures.h"

#include <utility>
#include <vector>

#include "theme/Brush.h"
#include "theme/Drawing.h"
#include "theme/Emblem.h"
#include "theme/FighterPictures.h"
#include "theme/Layer.h"
#include "theme/Palette.h"
#include "theme/Strokes.h"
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

// Paints a broad stroke of ink over the middle of the picture.
static void PaintStrokeBehindSeal(Brush& brush) {
  const Vec2 size = brush.Size();
  const float top = 0.26f * size.y;
  Layer stroke(brush, {size.x, 0.46f * size.y});
  Brush onLayer = stroke.Painter();
  PaintStroke(onLayer, night, Rgb(0x4c433d), /*number=*/2);
  brush.Fill(Everywhere(), [&](float x, float y) { return stroke.At({x, y - top}); });
}

// Paints how a fight has ended: the character 胜 (won) in a red seal, or 败 (lost) in a grey one.
void PaintVerdict(Brush& brush, std::string_view character) {
  const Color seal = character == "胜" ? sealRed : Rgb(0x4b4440);
  PaintStrokeBehindSeal(brush);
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

// Drawings in spells/ have the ink way=appears, way=flies or way=falls, unless the attacker touches
// his target.
SpellWay WayOfSpell(std::string_view skill) {
  const std::string way = InkOfListed("spells", skill, "way");
  if (way == "flies") return SpellWay::Flies;
  if (way == "falls") return SpellWay::Falls;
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

// Where a shoe, a paw or a hem touches the ground, in parts of the fighter's height.
struct Sole {
  float left, right;  // from the middle of his picture
  float up;           // above the line on which he stands
};

// Returns the soles of a fighter who is painted by `paint`, from left to right.
static std::vector<Sole> SolesOf(const std::function<void(Brush&)>& paint, float height) {
  constexpr int side = 128;  // in pixels; so small a picture is painted quickly
  constexpr float ankles = 0.09f, thinnest = 0.05f;
  Bitmap picture(side, side);
  Brush brush(picture, /*pixelsPerUnit=*/side / height);
  paint(brush);
  const int ground = static_cast<int>((1 - CastShadow::belowFeet) * side);
  const int highest = ground - static_cast<int>(ankles * side);
  std::vector<Sole> soles;
  bool isInSole = false;
  for (int x = 0; x < side; ++x) {
    int y = ground;  // the lowest place of him in this column
    while (y >= highest && picture.pixels[y * side + x].a < 128) --y;
    const float left = static_cast<float>(x) / side - 0.5f, right = left + 1.0f / side;
    const float up = static_cast<float>(ground - y) / side;
    if (y < highest) {
      isInSole = false;
    } else if (std::exchange(isInSole, true)) {
      soles.back().right = right;
      soles.back().up = std::min(soles.back().up, up);
    } else {
      soles.push_back({left, right, up});
    }
  }
  std::erase_if(soles, [](const Sole& sole) { return sole.right - sole.left < thinnest; });
  return soles;
}

// Paints the shadow of a fighter: a wide, faint oval under him, and a dark one under each shoe.
// `paint` paints him, and `isMirrored` says whether he is shown mirrored.
void PaintCastShadow(Brush& brush, bool isMirrored, const std::function<void(Brush&)>& paint) {
  const float height = brush.Size().x / CastShadow::size.x;  // of the fighter
  const auto paintOval = [&](const char* drawing, const Sole& sole, float wider, float halfHeight) {
    const float middle = (sole.left + sole.right) / 2, aside = isMirrored ? -middle : middle;
    const Vec2 half{(sole.right - sole.left) / 2 + wider, halfHeight};
    const Vec2 place = CastShadow::feet + Vec2{aside, -sole.up};
    PaintDrawing(brush, drawing, RectAround(place * height, half * height));
  };
  const std::vector<Sole> soles = SolesOf(paint, height);
  constexpr Sole hovering{-0.17f, 0.17f, 0.01f};
  const Sole whole =
      soles.empty() ? hovering : Sole{soles.front().left, soles.back().right, /*up=*/0.02f};
  paintOval("effects/body-shadow", whole, /*wider=*/0.06f, /*halfHeight=*/0.055f);
  for (const Sole& sole : soles)
    paintOval("effects/foot-shadow", sole, /*wider=*/0.025f, /*halfHeight=*/0.024f);
}

namespace {

// The body of a defeated fighter, which burns away from the top to the feet. Below the ragged edge
// of the fire he keeps his colours. Above it, only a weak light is left for a moment.
class BurningBody {
 public:
  // `progress` is 0 when the fire begins, and 1 soon after it has reached his feet.
  BurningBody(const Layer& body, Vec2 picture, float progress)
      : body(body),
        top(TopOf(body, picture)),
        height(picture.y - top),
        burntPart(1.15f * progress) {}

  // Returns how far a place is below the edge of the fire, as a part of his height. Where he has
  // burnt already, this is negative.
  float DepthBelowFire(Vec2 place) const {
    const float x = place.x / height, y = (place.y - top) / height;
    // Noise is from -1 to 1. It moves the edge up and down.
    const float largeWaves = 0.26f * Noise(4.5f * x, 2 * y, /*seed=*/3);
    const float notches = 0.05f * Noise(17 * x, 17 * y, /*seed=*/4);
    const float tinyNotches = 0.02f * Noise(45 * x, 45 * y, /*seed=*/5);
    return y - burntPart + largeWaves + notches + tinyNotches;
  }

  Color ColorAt(Vec2 place) const {
    const Color own = body.At(place);
    if (own.a == 0) return own;
    const float depth = DepthBelowFire(place);
    return Faded(depth > 0 ? Unburnt(own, depth) : Burnt(own, -depth), own.a / 255.0f);
  }

 private:
  static float TopOf(const Layer& body, Vec2 picture) {
    constexpr int steps = 64;  // in both directions
    const Vec2 step = picture * (1.0f / steps);
    for (int row = 0; row < steps; ++row)
      for (int column = 0; column < steps; ++column)
        if (body.OpacityAt(step * Vec2{1.0f * column, 1.0f * row}) > 0.5f) return step.y * row;
    return 0;
  }

  // Returns the colour of a place below the edge of the fire. `own` is its colour without the fire,
  // and `depth` how far it is from the edge. The edge is a thin bright rim. Below it, he is charred
  // and glows a little.
  static Color Unburnt(Color own, float depth) {
    constexpr float rimWidth = 0.03f, glowWidth = 0.13f;  // parts of his height
    constexpr Color shade = Rgb(0x2b2230), ember = Rgb(0xb8401c), rim = Rgb(0xfff2b8);
    const float glow = std::max(0.0f, 1 - depth / glowWidth);  // 1 at the edge
    const float heat = std::max(0.0f, 1 - depth / rimWidth);   // also 1 at the edge
    const Color darkened = Mix(Opaque(own), shade, 0.2f);
    return Mix(Mix(darkened, ember, 0.85f * glow * glow), rim, std::sqrt(heat));
  }

  // Returns the light that is left at a place above the edge of the fire. It is golden, and lighter
  // where he was lighter himself. It gets weaker with the distance from the edge.
  static Color Burnt(Color own, float distance) {
    constexpr float reach = 0.5f;  // a part of his height
    const float brightness = (0.3f * own.r + 0.6f * own.g + 0.1f * own.b) / 255;  // from 0 to 1
    const Color gold = Mix(Rgb(0xd0662a), Rgb(0xffd88a), brightness);
    const float nearness = std::max(0.0f, 1 - distance / reach);
    return Thin(gold, 0.6f * nearness * nearness);
  }

  const Layer& body;
  float top, height;  // of his body
  float burntPart;    // how far the fire has come, as a part of his height
};

}  // namespace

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

// Paints a spark that rises from a burning fighter. `start` is where it began. `age` is how far the
// fire has gone down since then, as a part of his height: nothing is painted if it is negative. The
// spark cools from pale gold to red, and shrinks until it is gone. Those with different numbers
// look different.
static void PaintSpark(Brush& brush, Vec2 start, float age, int number) {
  constexpr float lifetime = 0.5f;
  if (age < 0 || age > lifetime) return;
  const float size = brush.Size().x, part = age / lifetime;
  const float rise = (0.55f + 0.3f * Random(number, /*seed=*/2)) * size * age;
  const float sway = 0.06f * size * std::sin(9 * age + 3 * Random(number, /*seed=*/7));
  const Vec2 place = start + Vec2{sway, -rise};
  const float random = std::abs(Random(number, /*seed=*/4));                // from 0 to 1
  const float fullLength = Between(0.012f, 0.07f, random * random) * size;  // Most are small.
  const float length = fullLength * std::sqrt(1 - part);
  constexpr Color hot = Rgb(0xffe9a8), warm = Rgb(0xf5a03c), cold = Rgb(0xc64a3c);
  const Color color =
      part < 0.35f ? Mix(hot, warm, part / 0.35f) : Mix(warm, cold, (part - 0.35f) / 0.65f);
  brush.FillRect(RectAround(place, {length, length}), [&](float x, float y) {
    const float nearness = std::max(0.0f, 1 - Length(Vec2{x, y} - place) / length);
    return Thin(Rgb(0xffa63c), 0.5f * nearness * nearness);  // the light around it
  });
  const float degrees = 170 * Random(number, /*seed=*/3) + 230 * age;  // It turns while it rises.
  PaintPetal(brush, place, length, degrees, color);
}

// Paints a defeated fighter who burns away from his head to his feet. `progress` grows from 0 to 1.
// Sparks rise from the edge of the fire.
void PaintBurst(Brush& brush, const Layer& body, float progress) {
  const BurningBody burning(body, brush.Size(), progress);
  brush.Fill(Everywhere(), [&](float x, float y) { return burning.ColorAt({x, y}); });
  // Divides the picture into small squares. One spark begins in each of them, if he is there.
  constexpr int columns = 20;
  const float side = brush.Size().x / columns;
  const int rows = static_cast<int>(brush.Size().y / side);
  for (int row = 0; row < rows; ++row)
    for (int column = 0; column < columns; ++column) {
      const Rect square{{column * side, row * side}, {side, side}};
      const int number = row * columns + column;
      const Vec2 start = RandomPlace(square, /*seed=*/number);
      const float heightAboveFire = -burning.DepthBelowFire(start);
      if (body.OpacityAt(start) >= 0.6f) PaintSpark(brush, start, /*age=*/heightAboveFire, number);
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
