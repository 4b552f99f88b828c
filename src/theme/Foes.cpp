#include "theme/Foes.h"

#include "theme/Brush.h"
#include "theme/Drawing.h"
#include "theme/FighterLight.h"
#include "theme/FighterPictures.h"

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

// How the spine of an enemy bends, in the form that the option `bend` has in drawings. He leans
// forward with his whole body to strike. A blow bends him backwards up to the height of his breast.
// What is above it stays straight, so that his head doesn't tip onto his chest.
static constexpr const char* forwards = "-13 200 350";
static constexpr const char* slightlyForwards = "-4 200 350";  // to cast a spell
static constexpr const char* backwards = "13 200 340 150";
// Who evades a blow bends far back from his hips, but his neck bends forwards again, so that he
// still looks at the attacker.
static constexpr const char* awayFromBlow = "15 200 360 170 -9 200 190 110";

// Returns whether an enemy folds over a blow that hits him, as old men do. Most are thrown back.
bool FoldsWhenHit(std::string_view enemy) {
  return OptionFromList("foes", enemy, "blow") == "folds";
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
    looks["folds"] = switchedOn;  // He doubles up over the blow, as his drawing shows.
  else
    looks["bend"] = backwards;  // The blow bends his spine.
  const Rect place = PlaceWithRoomAround(brush);
  PaintFoeIn(place, brush, name, looks);
  brush.DarkenTowardsFeet(place);  // so that one looks at his head first
}
