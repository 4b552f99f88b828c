#include "theme/FightPictures.h"

#include <array>
#include <map>
#include <optional>
#include <vector>

#include "theme/Brush.h"
#include "theme/Drawing.h"
#include "theme/Emblem.h"
#include "theme/FighterPictures.h"
#include "theme/Layer.h"
#include "theme/NameList.h"
#include "theme/Palette.h"
#include "theme/Theme.h"
#include "theme/Wash.h"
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

// Paints one character of a number such as -75, which flies up from a fighter who loses hit points.
// `words` are its colour and the character, such as "red 7". It is lighter at its top, and has a
// dark contour, so that it can be read on any ground.
void PaintInkLetter(Brush& brush, std::string_view words) {
  const auto [color, letter] = SplitAtSpace(words);
  const auto* colors = std::ranges::find(inkLetters, color, &InkLetter::name);
  if (colors == std::end(inkLetters) || letter.empty()) return;
  const Vec2 middle = brush.Size() * 0.5f;
  const float size = brush.Size().y / 1.3f;  // leaves room for the contour
  brush.WriteThick(letter, size, middle, /*contour=*/Rgb(0x2a1210), /*thicker=*/size / 11);
  // A letter can only be written in a single colour. So it is written on a layer first, in any
  // colour, since only its shape is used. Then each of its points gets the colour for its height.
  Layer layer(brush);
  layer.Painter().WriteThick(letter, size, middle, /*any colour*/ ink, /*thicker=*/size / 45);
  const float top = middle.y - 0.3f * size, height = 0.6f * size;  // of a digit
  brush.Fill(Everywhere(), [&](float x, float y) {
    const float down = (y - top) / height;  // 0 at the top of the digit, 1 at its foot
    return WithOpacity(Mix(colors->top, colors->bottom, down), layer.OpacityAt({x, y}));
  });
}

// Paints how a fight has ended: the character 胜 (won) in a red seal with golden light, or 败
// (lost) in a grey one.
void PaintVerdict(Brush& brush, std::string_view character) {
  const bool isWon = character == "胜";
  const Color seal = isWon ? sealRed : Rgb(0x4b4440);
  Options options{{"seal", HexOf(seal)}};
  if (isWon) options["won"] = switchedOn;  // shows the light
  PaintDrawing(brush, "widgets/verdict", brush.Whole(), options);
  const Vec2 middle = brush.Size() * Vec2{0.503f, 0.498f};  // of the seal in the drawing
  const Vec2 shadow = middle + Vec2{2, 2.5f};
  const float size = 0.365f * brush.Size().y;
  brush.WriteLarge(character, size, shadow, Darker(seal, 0.6f));
  brush.WriteLarge(character, size, middle, Rgb(0xfff1cf));
}

// Paints the part of a skill's picture that is behind its target.
void PaintSpell(Brush& brush, std::string_view skill) {
  if (!PaintDrawingFromList(brush, "spells", skill, brush.Whole()))
    PaintDrawing(brush, "spells/slash", brush.Whole());
}

// Paints the part that is in front of the target: the elements with the attribute if="front".
void PaintSpellFront(Brush& brush, std::string_view skill) {
  const Options options{{"front", switchedOn}};
  if (!PaintDrawingFromList(brush, "spells", skill, brush.Whole(), View::Whole, options))
    PaintDrawing(brush, "spells/slash", brush.Whole(), options);
}

// Paints both parts on one picture, for a skill that stays behind its targets.
void PaintWholeSpell(Brush& brush, std::string_view skill) {
  PaintSpell(brush, skill);
  PaintSpellFront(brush, skill);
}

// Drawings in spells/ have the option way=appears, way=flies or way=falls, unless the attacker
// touches his target.
static SpellWay ReadWayOfSpell(std::string_view skill) {
  const std::string way = OptionFromList("spells", skill, "way");
  if (way == "flies") return SpellWay::Flies;
  if (way == "falls") return SpellWay::Falls;
  return way == "appears" ? SpellWay::Appears : SpellWay::Touches;
}

// What a fight must know of a skill's drawing. A colour that the drawing doesn't have is missing.
struct SpellTraits {
  SpellWay way;
  std::optional<Color> stain;  // which the target gets for a moment
  std::optional<Color> light;  // which falls onto the ground around the target
  bool isStream;               // It reaches from the attacker to the target.
  bool isRain;                 // Many things fall around the target, too.
  bool isWeapon;               // It is the attacker's own, which leaves his hand.
};

// Returns what a fight must know of a skill's drawing, such as how it gets to its target. It is
// only looked up once for each skill, since a fight asks at every blow.
static const SpellTraits& TraitsOfSpell(std::string_view skill) {
  // This needs no lock, since only the main thread asks.
  static std::map<std::string, SpellTraits> known;
  const auto [found, isNew] = known.try_emplace(std::string(skill));
  if (isNew) {
    const auto option = [=](std::string_view name) {  // is empty if the drawing doesn't have it
      return OptionFromList("spells", skill, name);
    };
    found->second = {.way = ReadWayOfSpell(skill),
                     .stain = ParseColor(option("stain")),
                     .light = ParseColor(option("glow")),
                     .isStream = !option("stream").empty(),
                     .isRain = !option("rain").empty(),
                     .isWeapon = !option("weapon").empty()};
  }
  return found->second;
}

SpellWay WayOfSpell(std::string_view skill) {
  return TraitsOfSpell(skill).way;
}

std::optional<Color> StainOfSpell(std::string_view skill) {
  return TraitsOfSpell(skill).stain;
}

bool IsStream(std::string_view skill) {
  return TraitsOfSpell(skill).isStream;
}

bool IsRain(std::string_view skill) {
  return TraitsOfSpell(skill).isRain;
}

bool IsFlyingWeapon(std::string_view skill) {
  return IsThrownWeapon(skill) && WayOfSpell(skill) == SpellWay::Flies;
}

std::optional<Color> LightOfSpell(std::string_view skill) {
  return TraitsOfSpell(skill).light;
}

bool IsThrownWeapon(std::string_view skill) {
  return TraitsOfSpell(skill).isWeapon;
}

// Returns by what the sun multiplies the colours at a point of a fighter: 1 changes nothing. The
// point is in parts of his size. The light comes from the upper left.
static float SunlightAt(Vec2 point) {
  constexpr Vec2 brightest{0.1f, 0.1f};
  return Between(1.1f, 0.9f, SmoothStep(Length(point - brightest)));
}

// Returns how much of a point of a figure is on its bright rim, from 0 to 1, on the side from which
// light comes. The rim begins behind the contour, which stays dark. Both depths are measured from
// the figure's edge. Since that edge is smooth, those of the rim are, too.
static float PartOnRim(const Brush& brush, Vec2 point, Vec2 towardsLight, float rimBegins,
                       float rimEnds) {
  const auto cover = [&](float distance) {
    return brush.OpacityAt((point + towardsLight * distance) * brush.PixelsPerUnit());
  };
  const float outside = 1 - cover(rimEnds);
  return outside > 0 ? outside * cover(rimBegins) : 0;
}

// Lights a fighter by the sun, like the ground in the picture behind him. On the side towards the
// sun, he gets a bright rim along the inside of his dark contour.
void LightByDay(Brush& brush, Rect fighter) {
  const float size = fighter.size.x;
  brush.Light([&](Vec2 point) {
    constexpr Vec2 towardsSun{-0.7f, -0.7f};
    const float rim =
        PartOnRim(brush, point, towardsSun, /*rimBegins=*/0.006f * size, /*rimEnds=*/0.016f * size);
    const float brightness = SunlightAt((point - fighter.min) * (1 / size));
    return brightness * (1 + 0.35f * rim);
  });
}

// Lights a fighter by the flash of a blow on the front of his breast. What is farther from it gets
// darker. His edges on the side from which the blow comes are brightest, but for the contour, the
// dark line around him.
void LightByFlash(Brush& brush, Rect fighter, bool comesFromLeft) {
  const float size = fighter.size.x, reach = 0.62f * size;
  const Vec2 breast{comesFromLeft ? 0.3f : 0.7f, 0.5f};  // in parts of his size
  const Vec2 flash = fighter.min + breast * fighter.size;
  const Vec2 towardsAttacker{comesFromLeft ? -1.0f : 1.0f, 0};
  brush.Light([&](Vec2 point) {
    const float rim = PartOnRim(brush, point, towardsAttacker, /*rimBegins=*/0.007f * size,
                                /*rimEnds=*/0.028f * size);
    const float brightness = Between(1.16f, 0.88f, SmoothStep(Length(point - flash) / reach));
    return brightness * (1 + 0.5f * rim);
  });
}

// Paints an enemy, but without light. The options change how his drawing usually looks.
static void PaintFoeIn(Rect place, Brush& brush, std::string_view name, const Options& options) {
  const bool isKnown = PaintDrawingFromList(brush, "foes", name, place, View::Whole, options);
  if (!isKnown) PaintDrawingFromList(brush, "foes", /*a demon*/ "妖", place, View::Whole, options);
}

void PaintFoe(Brush& brush, std::string_view name) {
  PaintFoeIn(brush.Whole(), brush, name, {});
  brush.DarkenTowardsFeet(brush.Whole());
  LightByDay(brush, brush.Whole());
}

float RoomIn(std::string_view picture) {
  const std::string_view gesture = picture.substr(0, picture.find(' '));
  if (gesture == "fighter" || gesture == "foe") return 1;  // He waits.
  const bool attacks =
      gesture == "strike" || gesture == "leap" || gesture == "throw" || gesture == "cast";
  return attacks || gesture == "dodge" ? roomToAttack : roomToMove;
}

Rect PlaceWithRoomAround(const Brush& brush, float room) {
  constexpr float middle = 0.5f, feet = 0.96f;  // parts of the picture's size
  const Vec2 size = brush.Size(), sizeOfFighter = size * (1 / room);
  return {(size - sizeOfFighter) * Vec2{middle, feet}, sizeOfFighter};
}

// How the spine of an enemy bends, in the form that the option `bend` has in drawings. He leans
// forward with his whole body to strike. A blow bends him backwards up to the height of his breast.
// What is above it stays straight, so that his head doesn't tip onto his chest.
static constexpr const char* forwards = "-13 200 350";
static constexpr const char* slightlyForwards = "-4 200 350";  // to cast a spell
static constexpr const char* backwards = "13 200 340 150";
// Who evades a blow bends far back from his hips, but his neck bends forwards again, so that he
// still looks at the attacker.
static constexpr const char* awayFromBlow = "15 200 360 170 -9 200 190 110";

namespace {

// A small picture of a fighter, which is used to measure him. Places on his body are measured from
// his feet, in parts of his height: x is how far they are in front of his feet, and y how high. So
// forwards is always positive, though people look to the right and monsters to the left.
class MeasuredFighter {
 public:
  // `name` is that of one of his pictures, such as "strike foe 狼".
  explicit MeasuredFighter(const std::string& name)
      : size(static_cast<int>(RoomIn(name) * height)),
        picture(Theme::Paint(name, size, size, /*pixelsPerUnit=*/height / usualHeight)),
        looksRight(name.find("foe ") == std::string::npos) {}

  // Returns the foremost place of the fighter between two heights, such as the tip of his weapon.
  Vec2 Foremost(float lowest, float highest) const {
    for (int column = size - 1; column >= 0; --column)
      for (int row = RowAt(highest); row < RowAt(lowest); ++row)
        if (IsCovered(column, row)) return PlaceOf(column, row);
    return {};
  }

  // Returns the highest place of the fighter in each column in which something of him is.
  std::vector<Vec2> UpperOutline() const {
    std::vector<Vec2> outline;
    for (int column = 0; column < size; ++column) {
      int row = 0;
      while (row < size && !IsCovered(column, row)) ++row;
      if (row < size) outline.push_back(PlaceOf(column, row));
    }
    return outline;
  }

  // Returns how far in front of the fighter's feet the middle of his trunk is, at this height. It
  // is where he fills most of a square as wide as a chest, since an arm fills less. Wings can fill
  // as much, but they are far from his feet. So the farther a place is, the less it counts.
  float MiddleOfTrunk(float up) const {
    float middle = 0, most = 0;
    for (int column = 0; column < size; ++column) {
      const float inFront = PlaceOf(column, 0).x;  // of his feet; below 0 behind them
      const float likelihood = CoverAround(column, RowAt(up)) - 0.5f * std::abs(inFront);
      if (likelihood > most) {
        most = likelihood;
        middle = inFront;
      }
    }
    return middle;
  }

  // Returns how far in front of the fighter's feet his chest ends, where a blow hits him. `up` and
  // the result are parts of his height. To find the end, this goes from the middle of his trunk to
  // the front, pixel by pixel, as long as he fills most of the column around the height `up`. An
  // arm or a weapon before his chest is too thin for that.
  float FrontOfTrunk(float up) const {
    constexpr int reach = 5, pixelsOfColumn = 2 * reach + 1;
    const int middleRow = RowAt(up);
    const auto isTrunk = [&](int column) {
      int covered = 0;
      for (int row = middleRow - reach; row <= middleRow + reach; ++row)
        if (IsCovered(column, row)) ++covered;
      return covered >= 0.75f * pixelsOfColumn;
    };
    int column = ColumnAt(MiddleOfTrunk(up));
    while (isTrunk(column + 1)) ++column;
    return PlaceOf(column, middleRow).x;
  }

 private:
  static constexpr int height = 40;          // of the fighter, in pixels
  static constexpr float usualHeight = 200;  // of a fighter on the screen, in units

  // Columns are counted in the direction in which he looks.
  float RowOfFeet() const { return 0.96f * size; }
  int RowAt(float up) const { return std::max(0, static_cast<int>(RowOfFeet() - up * height)); }
  int ColumnAt(float toFeet) const { return static_cast<int>(0.5f * size + toFeet * height); }
  Vec2 PlaceOf(int column, int row) const {
    return Vec2{column - 0.5f * size, RowOfFeet() - static_cast<float>(row)} * (1.0f / height);
  }

  // Returns whether the fighter covers a pixel. There is nothing of him outside the picture.
  bool IsCovered(int column, int row) const {
    constexpr int visible = 100;  // of 255
    const bool isInside = column >= 0 && column < size && row >= 0 && row < size;
    const int fromLeft = looksRight ? column : size - 1 - column;
    return isInside && picture.pixels[row * size + fromLeft].a > visible;
  }

  // Returns how much of the square around a pixel the fighter covers, from 0 to 1. The square is as
  // wide as a broad chest, so he covers most of it in the middle of his trunk.
  float CoverAround(int column, int row) const {
    constexpr int reach = 8, side = 2 * reach + 1;
    int covered = 0;
    for (int y = row - reach; y <= row + reach; ++y)
      for (int x = column - reach; x <= column + reach; ++x)
        if (IsCovered(x, y)) ++covered;
    return static_cast<float>(covered) / (side * side);
  }

  int size;  // of the picture, which is a square
  Bitmap picture;
  bool looksRight;
};

}  // namespace

// Returns whether an enemy folds over a blow that hits him, as old men do. Most are thrown back.
static bool FoldsWhenHit(std::string_view enemy) {
  return OptionFromList("foes", enemy, "blow") == "folds";
}

// Returns how far a fighter's weapon reaches when he strikes, and where the front of his chest and
// the middle of his trunk are when he is hit. He is measured only once, since a fight asks at every
// blow.
const Reach& ReachOf(const std::string& fighter) {
  static std::map<std::string, Reach> known;  // needs no lock, since only the main thread asks
  const auto found = known.find(fighter);
  if (found != known.end()) return found->second;
  const MeasuredFighter striking("strike " + fighter), hurt("hurt " + fighter);
  // Heights are parts of the fighter's own. He may raise his weapon above his head.
  constexpr float feet = 0, aboveHead = 1.2f;
  // The large head of a hero sinks when he is hit, and that of an enemy who folds even more.
  const auto [kind, name] = SplitAtSpace(fighter);
  const float heightOfHit = kind == "fighter" ? 0.42f : FoldsWhenHit(name) ? 0.36f : 0.48f;
  const Vec2 weaponTip = striking.Foremost(/*lowest=*/feet, /*highest=*/aboveHead);
  const Vec2 tipInLeap =
      HasLeap(fighter) ? MeasuredFighter("leap " + fighter).Foremost(feet, aboveHead) : weaponTip;
  const Reach reach{.weaponTip = weaponTip,
                    .tipInLeap = tipInLeap,
                    .heightOfHit = heightOfHit,
                    .trunk = hurt.MiddleOfTrunk(heightOfHit),
                    .chest = hurt.FrontOfTrunk(heightOfHit),
                    .outline = hurt.UpperOutline()};
  return known.emplace(fighter, reach).first->second;
}

// Returns where the fingers of a fighter are while he commands his weapon, which flies.
Vec2 CommandingHandOf(const std::string& fighter) {
  static std::map<std::string, Vec2> known;  // needs no lock, since only the main thread asks
  const auto [found, isNew] = known.try_emplace(fighter);
  if (isNew)
    found->second = MeasuredFighter("throw " + fighter).Foremost(/*lowest=*/0.2f, /*highest=*/0.8f);
  return found->second;
}

// Paints an enemy who attacks, and roars if he has a human face.
static void PaintAttackingFoe(Brush& brush, std::string_view name, const char* bend) {
  const Rect place = PlaceWithRoomAround(brush, roomToAttack);
  PaintFoeIn(place, brush, name, {{"bend", bend}, {"mouth", "roar"}, {"strikes", switchedOn}});
  brush.DarkenTowardsFeet(place);
  LightByDay(brush, place);
}

void PaintStrikingFoe(Brush& brush, std::string_view name) {
  PaintAttackingFoe(brush, name, forwards);
}

void PaintCastingFoe(Brush& brush, std::string_view name) {
  PaintAttackingFoe(brush, name, slightlyForwards);
}

// Paints an enemy who leans far back, so that a blow misses him.
void PaintDodgingFoe(Brush& brush, std::string_view name) {
  const Rect place = PlaceWithRoomAround(brush, roomToAttack);
  PaintFoeIn(place, brush, name, {{"bend", awayFromBlow}, {"mouth", "firm"}});
  brush.DarkenTowardsFeet(place);
  LightByDay(brush, place);
}

// Paints an enemy who is hit by a blow, with his eyes shut.
void PaintHurtFoe(Brush& brush, std::string_view name) {
  // Each drawing only uses the settings that it knows, since a human face is drawn in another way
  // than a beast.
  Options looks{{"eyes", "pressed"},  // which eyes and mouth a human face gets
                {"mouth", "ouch"},
                {"hurt", switchedOn},  // throws up arms and heads, and shuts the eyes of a beast
                {"eye", "ink"}};       // Eyes without lids can't be shut. They turn black instead.
  if (FoldsWhenHit(name))
    looks["folds"] = switchedOn;  // His drawing shows how.
  else
    looks["bend"] = backwards;
  const Rect place = PlaceWithRoomAround(brush);
  PaintFoeIn(place, brush, name, looks);
  brush.DarkenTowardsFeet(place);  // so that one looks at his head first
}

// The small pictures below, from which his shadow is made, show a fighter with this height. Some
// have room around him.
static constexpr int smallHeight = 128;

// Returns the row of such a picture in which he stands.
static int GroundIn(const Bitmap& picture) {
  return static_cast<int>((1 - CastShadow::belowFeet) * picture.height);
}

// Where a shoe, a paw or a hem touches the ground. All lengths are parts of the fighter's height.
struct Sole {
  float left, right;  // its ends, measured from the middle of the picture: below 0 on the left
  float up;           // above the line on which he stands
};

// Returns the lowest row of a picture, between these two, in which this column is opaque.
static std::optional<int> LowestOpaqueRow(const Bitmap& picture, int column, int top, int bottom) {
  for (int row = bottom; row >= top; --row)
    if (picture.pixels[row * picture.width + column].a >= 128) return row;
  return std::nullopt;
}

// Returns the soles of a fighter in his small picture, from left to right. Each is a group of
// neighbouring columns in which he reaches down below his ankles.
static std::vector<Sole> SolesIn(const Bitmap& picture) {
  const int ground = GroundIn(picture), ankles = ground - static_cast<int>(0.09f * smallHeight);
  constexpr float column = 1.0f / smallHeight;  // its width
  std::vector<Sole> soles;
  bool wasInSole = false;  // in the column before
  for (int x = 0; x < picture.width; ++x) {
    const std::optional<int> lowest = LowestOpaqueRow(picture, x, ankles, ground);
    if (lowest) {
      const float left = column * (x - picture.width / 2);  // 0 in the middle of the picture
      const float up = column * (ground - *lowest);
      if (!wasInSole) soles.push_back({left, /*right=*/left, up});
      // Each column makes the sole wider. Its lowest place says how far it is above the ground.
      soles.back().right = left + column;
      soles.back().up = std::min(soles.back().up, up);
    }
    wasInSole = lowest.has_value();
  }
  constexpr float leastWidth = 0.05f;  // Something thinner only hangs down, such as a ribbon.
  std::erase_if(soles, [](const Sole& sole) { return sole.right - sole.left < leastWidth; });
  return soles;
}

// Returns how opaque a small picture of a fighter is at a place, from 0 to 1. The place is on the
// `right` of his feet, or on the left if this is negative, and so far `up` above them. Both are
// parts of his height. Outside the picture there is nothing.
static float OpacityAt(const Bitmap& fighter, float right, float up) {
  const int column = fighter.width / 2 + static_cast<int>(std::floor(right * smallHeight));
  const int row = GroundIn(fighter) - static_cast<int>(up * smallHeight);
  const bool isInside = column >= 0 && column < fighter.width && row >= 0 && row < fighter.height;
  return isInside ? fighter.pixels[row * fighter.width + column].a / 255.0f : 0;
}

// Returns how dark a fighter's shadow is at a point on the ground, from 0 to 1. The point is
// `right` of his feet and `behind` them, in parts of his height. `fighter` is a small picture of
// him, and `facing` is -1 if the game shows him mirrored.
static float ShadeOnGround(const Bitmap& fighter, float right, float behind, float facing) {
  // The shadow looks like a low picture of him that lies on the ground and leans to the right.
  constexpr float lengthOfShadow = 0.2f, leaning = 0.62f;
  // Which part of him keeps the light from this point: how high it is, and how far on the right.
  const float up = behind / lengthOfShadow, aside = right - leaning * up;
  constexpr float shoes = 0.1f;  // They reach a little below the point where he stands.
  if (up < -shoes || up > 1) return 0;
  const float away = std::max(0.0f, up);  // from 0 at his feet to 1 at the end of the shadow
  // Farther away, the shadow is softer: it is the average of many places around this part of him.
  const float softness = 0.03f + 0.07f * away;
  constexpr int steps = 3;  // to each side
  float sum = 0;
  for (int i = -steps; i <= steps; ++i)
    for (int j = -steps; j <= steps; ++j) {
      const float nearUp = up + softness * static_cast<float>(i) / steps;
      const float nearAside = aside + softness * static_cast<float>(j) / steps;
      sum += OpacityAt(fighter, facing * nearAside, nearUp);
    }
  constexpr float places = (2 * steps + 1) * (2 * steps + 1);
  const float strength = 1 - 0.7f * away;  // It is also fainter there.
  return strength * sum / places;
}

// How dark a fighter's shadow is at the corners of a coarse grid, which lies over its picture.
constexpr int shadeColumns = 80, shadeRows = 24;  // of cells; there is one more corner in each row
using ShadeGrid = std::array<std::array<float, shadeColumns + 1>, shadeRows + 1>;

// Returns how dark the shadow of a fighter is at each corner of a grid that lies over its picture.
// `fighter` is a small picture of him, and `facing` is -1 if the game shows him mirrored.
static ShadeGrid ShadesOnGround(const Bitmap& fighter, float facing) {
  ShadeGrid shades;
  const Vec2 cell = CastShadow::size * Vec2{1.0f / shadeColumns, 1.0f / shadeRows};
  for (int row = 0; row <= shadeRows; ++row)
    for (int column = 0; column <= shadeColumns; ++column) {
      const Vec2 corner = cell * Vec2{static_cast<float>(column), static_cast<float>(row)};
      const Vec2 fromFeet = corner - CastShadow::feet;
      shades[row][column] = ShadeOnGround(fighter, fromFeet.x, /*behind=*/-fromFeet.y, facing);
    }
  return shades;
}

// Paints the soft shadow that lies on the ground beside a fighter. `fighter` is a small picture of
// him, and `facing` is -1 if the game shows him mirrored. Since it takes long to find out how dark
// the shadow is at a point, this is only done for a coarse grid, and mixed from its four nearest
// corners for each pixel.
static void PaintLongShadow(Brush& brush, const Bitmap& fighter, float facing) {
  const ShadeGrid shades = ShadesOnGround(fighter, facing);
  const Vec2 cellsPerUnit{shadeColumns / brush.Size().x, shadeRows / brush.Size().y};
  brush.Fill(Everywhere(), [&](float x, float y) {
    const float across = x * cellsPerUnit.x, down = y * cellsPerUnit.y;  // in cells of the grid
    const int left = std::min(static_cast<int>(across), shadeColumns - 1), right = left + 1;
    const int above = std::min(static_cast<int>(down), shadeRows - 1), below = above + 1;
    const float upper = Between(shades[above][left], shades[above][right], across - left);
    const float lower = Between(shades[below][left], shades[below][right], across - left);
    const float nearEdge = std::min(1.0f, across / 6);  // fades out there, if it reaches so far
    return WithOpacity(Rgb(0x101a2c), 0.62f * nearEdge * Between(upper, lower, down - above));
  });
}

// Paints the shadow of a fighter: a long one on the side away from the light, and a dark one under
// each shoe. `fighterName` is that of one of his pictures, such as "strike foe 狼". Some are shown
// mirrored. With `isMirrored`, his figure and his shoes are mirrored here, too, but the shadow
// still falls to the right, because the light always comes from the left.
void PaintCastShadow(Brush& brush, std::string_view fighterName, bool isMirrored) {
  // The shadow's picture is so many times as wide as the fighter is high as CastShadow says. All
  // lengths below are parts of his height.
  const float fighterHeight = brush.Size().x / CastShadow::size.x;
  const int side = static_cast<int>(RoomIn(fighterName) * smallHeight);
  const Bitmap fighter =
      Theme::Paint(std::string(fighterName), side, side, smallHeight / fighterHeight);
  const float facing = isMirrored ? -1 : 1;
  PaintLongShadow(brush, fighter, facing);
  for (const Sole& sole : SolesIn(fighter)) {
    // The oval is longer than the sole, most of all on the right, away from the light.
    constexpr float beyond = 0.03f, height = 0.05f;
    const float middle = facing * (sole.left + sole.right) / 2;  // 0 is below the middle of him
    const Vec2 place = CastShadow::feet + Vec2{middle + beyond / 2, -sole.up};
    const Vec2 size{sole.right - sole.left + 2 * beyond, height};
    PaintDrawing(brush, "effects/foot-shadow",
                 RectAround(place * fighterHeight, size * fighterHeight));
  }
}

// Paints a small round sign with a character.
void PaintMark(Brush& brush, std::string_view character) {
  PaintDrawing(brush, "widgets/mark", brush.Whole(), {{"color", HexOf(jade)}});
  brush.Write(character, Face::Heading, /*size=*/0.575f * brush.Size().x, brush.Size() * 0.5f,
              lightPaper);
}

// Returns the colour of an effect's tile. assets/drawings/effects.txt has those that differ from
// the usual one.
static Color ColorOfEffect(std::string_view name, Color usual) {
  static const std::map<std::string, Color> colors{
      {"gold", Rgb(0xb87a14)}, {"blue", Rgb(0x2a6dac)}, {"red", Rgb(0xb32a24)}};
  const std::vector<std::string>* words = FindName(ListNamed("effects"), name);
  return words ? colors.at(words->front()) : usual;
}

// Paints a tiny tile for an effect on a fighter, such as a poison, with its emblem. An effect
// without an emblem gets the first character of its name, and one without a colour gets `usual`.
void PaintEffect(Brush& brush, std::string_view name, Color usual) {
  const Color color = ColorOfEffect(name, usual);
  const float width = brush.Size().x, radius = 0.26f * width, edge = 0.045f * width;
  brush.Fill(Box(brush.Whole(), radius), Rgb(0x1b1512));  // Only its dark edge stays visible.
  const Rect tile = brush.WithinMargin(edge);
  brush.Fill(Box(tile, radius - edge),
             Downwards(tile, Mix(color, lightPaper, 0.2f), Darker(color, 0.25f), /*stains=*/0));
  const float toLine = 1.6f * edge;  // from the edges of the picture to a thin light line
  brush.Fill(Outline(Box(brush.WithinMargin(toLine), radius - toLine), /*width=*/0.7f * edge),
             WithOpacity(lightPaper, 0.4f));
  const Vec2 center = brush.Size() * 0.5f;
  const float side = 0.93f * width;
  // The emblem throws a shadow, so that it stands out from the tile.
  PaintEmblem(brush, "effect", name, SquareAround(center + Vec2{0, edge}, side),
              Darker(color, 0.65f));
  const bool hasEmblem =
      PaintEmblem(brush, "effect", name, SquareAround(center, side), Rgb(0xfffaec));
  if (!hasEmblem)  // WriteThick only writes the first character.
    brush.WriteThick(name, /*size=*/0.74f * width, center, lightPaper, /*thicker=*/0.02f * width);
}
