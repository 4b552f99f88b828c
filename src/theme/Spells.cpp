#include "theme/Spells.h"

#include <map>

#include "theme/Brush.h"
#include "theme/Drawing.h"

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
  std::string drawing;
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
    const std::string drawing = DrawingFromList("spells", skill);
    found->second = {.drawing = drawing.empty() ? "slash" : drawing,
                     .way = ReadWayOfSpell(skill),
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

const std::string& DrawingOfSpell(std::string_view skill) {
  return TraitsOfSpell(skill).drawing;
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
