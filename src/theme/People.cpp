#include "theme/People.h"

#include <fmt/format.h>

#include <algorithm>

#include "engine/Assets.h"
#include "theme/Brush.h"
#include "theme/Drawing.h"
#include "theme/FighterLight.h"
#include "theme/FighterPictures.h"
#include "theme/Layer.h"
#include "theme/Looks.h"
#include "theme/Mask.h"
#include "theme/Palette.h"
#include "theme/Tile.h"
#include "theme/Wash.h"
#include "theme/Words.h"

using namespace Palette;

// Paints a drawing of a person with a bright head and darker feet. Returns false if there is none.
static bool PaintPerson(Brush& brush, const std::string& drawing, const Options& looks,
                        Rect place) {
  if (!PaintDrawing(brush, drawing, place, looks)) return false;
  brush.DarkenTowardsFeet(place);
  return true;
}

// Places on the spine, in all drawings of people.
static constexpr Vec2 hip{180, 350}, neck{180, 230};

// Bends a person's spine: by so many degrees for each 100 units above the hip. He leans forwards,
// or backwards if it is less than 0.
static void Bend(Options& looks, int degrees) {
  looks["bend"] = fmt::format("{} {} {}", degrees, hip.x, hip.y);
}

// Returns the same for only a part of the spine, which begins at `from` and has this length.
static std::string BendAbove(Vec2 from, int length, int degrees) {
  return fmt::format("{} {} {} {}", degrees, from.x, from.y, length);
}

// Gives a person another mouth. One with the head of an animal keeps his muzzle.
static void SetMouth(Options& looks, const std::string& mouth) {
  const bool hasMuzzle = looks["mouth"] == "none";
  if (!hasMuzzle) looks["mouth"] = mouth;
}

// Gives a person other eyes, for example, if his line in the list of people has an option for this
// moment. With ready=brave, he has brave eyes while he waits for an attack.
static void ChangeIfSet(Options& looks, const std::string& look, std::string_view option) {
  if (const std::string* value = ValueOf(looks, option)) looks[look] = *value;
}

void PaintFigure(Brush& brush, std::string_view name) {
  PaintPerson(brush, "people/dress/{dress}", LooksOf(name), brush.Whole());
}

// Paints a person who waits for an attack. Some look more serious than usual then.
void PaintFighter(Brush& brush, std::string_view name) {
  auto looks = LooksOf(name);
  ChangeIfSet(looks, "eyes", /*option=*/"ready");
  ChangeIfSet(looks, "mouth", /*option=*/"shut");
  PaintPerson(brush, "people/fighter", looks, brush.Whole());
  LightByDay(brush, brush.Whole());
}

// Returns the colour that a thing has in coloured light.
static Color InLight(Color thing, Color light) {
  const auto reflected = [](int ofThing, int ofLight) {
    return static_cast<uint8_t>(ofThing * ofLight / 255);
  };
  return {reflected(thing.r, light.r), reflected(thing.g, light.g), reflected(thing.b, light.b),
          thing.a};
}

// Adds light to a colour. Dark hair changes much, and bright skin little, so that it stays skin.
static Color WithMoreLight(Color color, Color light, float strength) {
  const auto brighter = [&](uint8_t own, uint8_t added) {
    return static_cast<uint8_t>(own + (255 - own) * strength * added / 255);
  };
  return {brighter(color.r, light.r), brighter(color.g, light.g), brighter(color.b, light.b),
          color.a};
}

// Returns 0 for values up to `from`, 1 for those above `to`, and a number that grows in between.
static float Rise(float value, float from, float to) {
  return SmoothStep((value - from) / (to - from));
}

// Knows which edges of a rider face the sun, and which ones are in the shade. To find them, it
// compares copies of his blurred shape, some moved towards the sun and some away from it.
class EdgesOfRider {
 public:
  // `towardsSun` is a direction with the length 1. `rim` is how wide the sunlit edges are.
  EdgesOfRider(const Layer& rider, Vec2 towardsSun, float rim)
      : shape(rider.BlurredSolidShape(/*moved=*/{0, 0}, /*blur=*/0.8f * rim)),
        movedAway(rider.BlurredSolidShape(/*moved=*/towardsSun * -rim, /*blur=*/0.8f * rim)),
        softNearSun(rider.BlurredSolidShape(/*moved=*/towardsSun * (1.6f * rim), /*blur=*/3 * rim)),
        softFarFromSun(
            rider.BlurredSolidShape(/*moved=*/towardsSun * (-1.6f * rim), /*blur=*/3 * rim)) {}

  // Returns how much sunlight falls onto a pixel, from 0 to 1: only on a narrow rim.
  float SunAt(int column, int row) const {
    // What the shape that is moved away leaves uncovered of the other one.
    const float onRim = shape.At(column, row) - movedAway.At(column, row);
    // Fingers and the ends of hair are hardly wider than the rim, and would glow all over. In the
    // softer shapes, such thin things nearly vanish.
    return Rise(onRim, 0.3f, 0.6f) * Rise(FacesSun(column, row), 0.3f, 0.55f);
  }

  // Returns how much a pixel is in the shade, from 0 to 1.
  float ShadeAt(int column, int row) const { return Rise(-FacesSun(column, row), 0, 0.6f); }

 private:
  // Returns 1 on an edge that faces the sun, -1 on an opposite one, and 0 far from all edges.
  float FacesSun(int column, int row) const {
    return softNearSun.At(column, row) - softFarFromSun.At(column, row);
  }

  Mask shape, movedAway, softNearSun, softFarFromSun;
};

// Puts a rider onto the picture, in the light of the evening sun behind him. He has been painted on
// a layer of his own. Only his edges on the side of the sun shine, and those on the opposite side
// lie in a cool shade.
static void PaintLitFromBehind(Brush& brush, const Layer& rider, const SunBehind& sun) {
  constexpr Color sunlight = Rgb(0xffbc5c), eveningSky = Rgb(0xfff0e2), shade = Rgb(0xa294cc);
  const EdgesOfRider edges(rider, sun.direction, sun.widthOfRim);
  const float pixelsPerUnit = brush.PixelsPerUnit();
  brush.FillRect(brush.Whole(), [&](float x, float y) {
    const Color color = rider.At({x, y});
    if (color.a == 0) return color;
    const int column = static_cast<int>(x * pixelsPerUnit);
    const int row = static_cast<int>(y * pixelsPerUnit);
    const Color light = Mix(eveningSky, shade, edges.ShadeAt(column, row));
    const Color lit = WithMoreLight(InLight(color, light), sunlight, edges.SunAt(column, row));
    return WithOpacity(lit, color.a / 255.0f);
  });
}

// Paints a person who rides on a flying sword. The sun, which isn't part of this picture, is behind
// him. He is painted on a layer first, since the light depends on his whole outline.
void PaintRider(Brush& brush, std::string_view name) {
  const Rect place = brush.Whole();
  PaintDrawing(brush, "people/slipstream", place);
  Layer rider(brush);
  Brush onLayer = rider.Painter();
  PaintPerson(onLayer, "people/rider", LooksOf(name), place);
  const Vec2 towardsSun{-0.5f, -0.87f};  // to the left and high up, since y grows downwards
  PaintLitFromBehind(brush, rider, {.direction = towardsSun, .widthOfRim = place.size.x / 100});
}

void PaintBeforeSun(Brush& brush, const std::string& drawing, const Options& looks, Rect place,
                    const SunBehind& sun) {
  Layer person(brush);
  Brush onLayer = person.Painter();
  PaintPerson(onLayer, drawing, looks, place);
  PaintLitFromBehind(brush, person, sun);
}

// Paints a person who leans forwards to strike. The folder has a drawing of this for each stance,
// such as "sword". If one is missing, the drawing in which he waits is bent forwards.
static void PaintStrikerWith(Brush& brush, Options looks,
                             const std::string& folder = "people/strike/") {
  const Rect place = PlaceWithRoomAround(brush, roomToAttack);
  Bend(looks, /*degrees=*/6);
  const bool hasDrawing = PaintPerson(brush, folder + looks["stance"], looks, place);
  if (!hasDrawing) PaintPerson(brush, "people/fighter", looks, place);
  LightByDay(brush, place);
}

void PaintStriker(Brush& brush, std::string_view name) {
  PaintStrikerWith(brush, LooksOf(name));
}

void PaintLeaper(Brush& brush, std::string_view name) {
  PaintStrikerWith(brush, LooksOf(name), "people/leap/");
}

// Paints a person who commands a spell: two fingers of his empty hand show it the way.
static void PaintCommander(Brush& brush, Options looks) {
  looks["held"] = "none";
  ChangeIfSet(looks, "cry", /*option=*/"shut");
  looks["commands"] = switchedOn;
  PaintStrikerWith(brush, std::move(looks));
}

// Paints a person whose weapon flies to its target.
void PaintThrower(Brush& brush, std::string_view name) {
  PaintCommander(brush, LooksOf(name));
}

// Paints a person who casts a spell. If he has a sword, he would seem to stab the air with it, so
// he holds it behind his back. Other things, such as a brush, are what he casts spells with.
void PaintCaster(Brush& brush, std::string_view name) {
  auto looks = LooksOf(name);
  constexpr const char* sword = "jian";
  if (looks["held"] != sword) return PaintStriker(brush, name);
  looks["behind"] = sword;
  PaintCommander(brush, std::move(looks));
}

// Paints a fighter who leans far back, so that a blow misses him. With some stances, he also throws
// up his arms: the folder people/pain has drawings of this.
void PaintDodger(Brush& brush, std::string_view name) {
  auto looks = LooksOf(name);
  const std::string backwards = BendAbove(hip, /*length=*/130, /*degrees=*/-18);
  // His neck is bent forwards again, so that he still sees the attacker.
  const std::string forwards = BendAbove(neck, /*length=*/90, /*degrees=*/26);
  looks["bend"] = backwards + " " + forwards;
  const Rect place = PlaceWithRoomAround(brush, roomToAttack);
  const bool hasDrawing = PaintPerson(brush, "people/pain/" + looks["stance"], looks, place);
  if (!hasDrawing) PaintPerson(brush, "people/fighter", looks, place);
  LightByDay(brush, place);
}

// Paints a fighter who is thrown back by a blow, with his eyes pressed shut. Some stances, such as
// "sword", have a drawing for this. For others, the drawing in which he waits is bent backwards.
// The sun doesn't light him, since the caller puts him into the light of the blow.
void PaintHurtPerson(Brush& brush, std::string_view name) {
  auto looks = LooksOf(name);
  SetMouth(looks, "ouch");
  looks["eyes"] = "pressed";
  looks["shout"] = "#5a1a18";  // If he has a beard, it gets an open mouth in this red.
  const Rect place = PlaceWithRoomAround(brush);
  const bool hasDrawing = PaintPerson(brush, "people/pain/" + looks["stance"], looks, place);
  if (hasDrawing) return;
  Bend(looks, /*degrees=*/-12);  // Below 0 is backwards.
  PaintPerson(brush, "people/fighter", looks, place);
}

// Paints somebody who has fallen onto his knees, as large as he is in a fight.
void PaintKneeling(Brush& brush, std::string_view name) {
  auto looks = LooksOf(name);
  SetMouth(looks, "clench");
  looks["eyes"] = "pressed";
  PaintPerson(brush, "people/kneeling", looks, brush.Whole());
}

// Paints a fighter who rejoices at a victory. The list of people says how everybody does this: its
// options `shine` and `beam` are his eyes and his mouth, `delight` is his gesture, and `joy` his
// stance, if he changes it.
void PaintCheerer(Brush& brush, std::string_view name) {
  auto looks = LooksOf(name);
  ChangeIfSet(looks, "stance", /*option=*/"joy");
  ChangeIfSet(looks, "eyes", /*option=*/"shine");
  SetMouth(looks, looks["beam"]);
  const std::string gesture = looks["delight"];  // such as "cheers"
  looks[gesture] = switchedOn;                   // shows it in the drawing
  Bend(looks, /*degrees=*/-5);                   // a little backwards
  const Rect place = PlaceWithRoomAround(brush);
  PaintPerson(brush, "people/fighter", looks, place);
  LightByDay(brush, place);
}

bool HasLeap(std::string_view fighter) {
  constexpr std::string_view person = "fighter ";
  if (!fighter.starts_with(person)) return false;
  const std::string stance = LooksOf(fighter.substr(person.size()))["stance"];
  return Assets::Read(fmt::format("drawings/people/leap/{}.svg", stance)).has_value();
}

bool HopsForJoy(std::string_view fighter) {
  constexpr std::string_view person = "fighter ";
  const bool isMonster = !fighter.starts_with(person);
  return isMonster || LooksOf(fighter.substr(person.size()))["delight"] == "cheers";
}

static void PaintAtRest(Brush& brush, std::string_view drawing, std::string_view name) {
  auto looks = LooksOf(name);
  looks["mouth"] = "calm";
  PaintDrawing(brush, drawing, brush.Whole(), looks);
}

void PaintMeditating(Brush& brush, std::string_view name) {
  PaintAtRest(brush, "people/hermit", name);
}

void PaintSeated(Brush& brush, std::string_view name) {
  PaintAtRest(brush, "people/seated", name);
}

void PaintHermit(Brush& brush) {
  PaintMeditating(brush, "师父");
}

// What the light hasn't reached yet looks like dark stone.
void PaintSpiritBody(Brush& brush, std::string_view words) {
  const auto [body, percent] = SplitAtSpace(words);
  constexpr Vec2 ownSize{440, 500};  // of these drawings
  const Vec2 size = brush.Size();
  const float height = ownSize.y * std::min(size.x / ownSize.x, size.y / ownSize.y);
  const float foot = 0.5f * (size.y + height);
  const float edge = foot - height * float(NumberIn(percent)) / 100, softness = 0.12f * height;
  Layer whole(brush);
  Brush onLayer = whole.Painter();
  PaintDrawing(onLayer, fmt::format("bodies/{}", body), brush.Whole());
  brush.Fill(Everywhere(), [&](float x, float y) {
    const Color lit = whole.At({x, y});
    const Color stone = Darker(Mix(lit, Grey(lit), 0.6f), 0.45f);
    return Mix(stone, lit, SmoothStep((y - edge) / softness + 0.5f));
  });
}

// Paints a standing person without a weapon, who smiles at somebody.
void PaintLover(Brush& brush, std::string_view name) {
  auto looks = LooksOf(name);
  looks["carry"] = "palm";
  looks["eyes"] = "gentle";
  SetMouth(looks, "gentle");
  PaintPerson(brush, "people/dress/{dress}", looks, brush.Whole());
}

void PaintListener(Brush& brush, std::string_view name) {
  PaintDrawing(brush, "people/listener", brush.Whole(), LooksOf(name));
}

void PaintStargazer(Brush& brush, std::string_view name) {
  PaintDrawing(brush, "people/stargazer", brush.Whole(), LooksOf(name));
}

void PaintPointingStargazer(Brush& brush, std::string_view name) {
  auto looks = LooksOf(name);
  looks["points"] = switchedOn;
  PaintDrawing(brush, "people/stargazer", brush.Whole(), looks);
}

// Returns how brightly a lamp lights a point of a person, from 0 to 1. The lamp is behind him, on
// the right. So it only lights a narrow rim on that side: points from which a small step towards
// the lamp leads out of the person. `unit` is a hundredth of the portrait's width.
static float LampOnEdge(const Layer& person, Vec2 point, float unit) {
  const Vec2 towardsLamp = Vec2{0.88f, -0.48f} * unit;  // to the right and a little up
  float light = 0;  // the average for three steps, so that the rim has a soft edge
  for (const float step : {1.8f, 2.4f, 3.0f}) {
    const float outside = 1 - person.OpacityAt(point + towardsLamp * step);
    light += outside / 3;
  }
  // The dark contour along the person's edge gets no light. It is so narrow that from a point on
  // it, even this shorter step leads out of the person. So this is 0 on the contour, and 1 further
  // inside.
  constexpr float widthOfContour = 1.2f;
  const float besideContour = person.OpacityAt(point + towardsLamp * widthOfContour);
  return light * besideContour;
}

// Returns how much a point of a portrait is in the shade, from 0 to 1. Shade covers the left third,
// and has a wavy edge. `unit` is a hundredth of the portrait's width.
static float ShadeAt(Vec2 point, float unit) {
  const Vec2 inUnits = point * (1 / unit);
  const float edge = 36 + 5 * std::sin(inUnits.y / 13);
  return SmoothStep((edge - inUnits.x) / 7);
}

// Puts a person, who has been painted on a layer of his own, onto a portrait. A lamp lights his
// edges on the right, and his left side is in the shade.
static void PaintInLamplight(Brush& portrait, const Layer& person, Rect place) {
  constexpr Color lamplight = Rgb(0xffe2a0), dusk = Rgb(0x2a1440);
  const float unit = place.size.x / 100;
  portrait.FillRect(place, [&](float x, float y) {
    const Color color = person.At({x, y});
    const float shade = ShadeAt(Vec2{x, y} - place.min, unit);
    const Color shaded = Mix(color, dusk, 0.42f * shade);
    const float lamp = (1 - shade) * LampOnEdge(person, {x, y}, unit);
    const Color lit = Mix(shaded, lamplight, 0.75f * lamp);
    const float ownOpacity = color.a / 255.0f;
    return WithOpacity(lit, ownOpacity);
  });
}

// Paints the portrait of a person in front of mist and the moon. `words` are his name, such as
// "王老". There can be a quality before it, as in "4 王老", which decides the colours of the mist
// and the frame.
void PaintHead(Brush& brush, std::string_view words) {
  const auto [quality, rest] = SplitAtSpace(words);
  const bool hasQuality = !rest.empty();
  const std::string_view name = hasQuality ? rest : words;
  const Color mist = hasQuality ? ColorOfQuality(quality) : Rgb(0x5f7a78);
  const Color frame = hasQuality ? ColorOfQuality(quality) : Rgb(0x8a6a40);
  PaintInFrame(brush, frame, [&](Brush& portrait, Rect place) {
    const Vec2 behindHead = place.min + place.size * Vec2{0.55f, 0.4f};
    const Color light = Mix(lightPaper, mist, 0.45f), dark = Darker(mist, 0.5f);
    portrait.FillRect(place, Outwards(behindHead, /*radius=*/place.size.y, light, dark));
    const Color moon = WithOpacity(Rgb(0xfff0d0), 0.35f);
    portrait.FillDisc(behindHead, /*radius=*/0.37f * place.size.x, moon);
    // The person gets a layer of his own. It is transparent around him, which shows
    // PaintInLamplight() where his edges are.
    Layer person(portrait);
    Brush onLayer = person.Painter();
    PaintDrawing(onLayer, /*head and shoulders*/ "people/half", place, LooksOf(name));
    PaintInLamplight(portrait, person, place);
  });
}
