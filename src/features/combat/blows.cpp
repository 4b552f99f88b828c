#include "features/combat/blows.h"

#include "battle/CombatInfo.h"
#include "battle/sides.h"
#include "config/skill.h"

bool IsSpell(const Skill* skill) {
  return skill && !skill->isNormalAttack;
}

// Returns how an attack reaches its target. For a blow with the weapon, the attacker runs there.
SpellWay WayOf(const Skill* skill) {
  return IsSpell(skill) ? WayOfSpell(skill->name) : SpellWay::Touches;
}

static bool HasMissed(const RoundInfo& step) {
  using enum CombatReultType;
  return step.damageType == NoHit || step.damageType == Mianyi;
}

// Returns what the attacker in a step of the fight does to his target. Whoever takes no hit points
// from somebody on his own side helps him.
Blow BlowOf(const RoundInfo& step) {
  if (step.dHPdamged > 0) return Blow::Damage;
  // Charmed fighters attack their own side, and can miss there, too.
  const bool isOnOwnSide = IsOwnSide(step.sPos) == IsOwnSide(step.dPos);
  return isOnOwnSide && !HasMissed(step) ? Blow::Help : Blow::NoDamage;
}

// Returns the colour of the light that a blow throws onto its target and onto the ground.
Color LightOf(const Skill* skill) {
  constexpr Color ofSparks = Rgb(0xffbe66), white = Rgb(0xffffff);
  const bool isMagic = IsSpell(skill) && !IsThrownWeapon(skill->name);
  const std::optional<Color> light = isMagic ? LightOfSpell(skill->name) : std::nullopt;
  return light ? Mix(*light, white, 0.25f) : ofSparks;
}

using Gesture = FighterBody::Gesture;

// Returns what a fighter does with his weapon when he uses a skill.
Gesture GestureFor(const Skill* skill) {
  if (!IsSpell(skill)) return Gesture::Strike;
  if (IsThrownWeapon(skill->name)) return Gesture::Throw;
  const SpellWay way = WayOf(skill);
  const bool isFromWeapon = way == SpellWay::Touches || way == SpellWay::Flies;
  return isFromWeapon ? Gesture::Strike : Gesture::Cast;
}

static bool DoesSomebodyFall(const RoundInfo& step) {
  return step.attackChar.hp <= 0 || step.damagedChar.hp <= 0;
}

// Returns the name of the one sound for all hits that an attacker deals at once. There is at least
// one, and the hardest decides.
std::string SoundOf(std::span<const RoundInfo> hits, const Skill* skill) {
  const RoundInfo& hardest = *std::ranges::max_element(hits, {}, &RoundInfo::dHPdamged);
  if (HasMissed(hardest)) return "miss";
  std::string sound = IsSpell(skill) ? DrawingOfSpell(skill->name) : "blow";
  if (BlowOf(hardest) == Blow::Help) sound += " help";
  if (hardest.damageType == CombatReultType::Critcal) sound += " critical";
  if (std::ranges::any_of(hits, DoesSomebodyFall)) sound += " fall";
  return sound;
}
