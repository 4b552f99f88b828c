#include "battle/sides.h"
#include "config/skill.h"
#include "features/combat/CombatUI.h"
#include "player/LocalCacheData.h"

// How an attack is seen: from where it comes, where it hits, and who moves.

namespace {

using Gesture = FighterBody::Gesture;
using Spread = FightEffects::Spread;

// Returns how strong an attack looks, from 0 (it misses) to 1.
float ForceOf(const RoundInfo& step, bool hasEffect) {
  constexpr float usual = 0.7f, critical = 1, withoutEffects = 0.6f;
  float force = hasEffect ? usual : 0;
  if (step.damageType == CombatReultType::Critcal) force = critical;
  return LocalCacheData::isEffectOpen ? force : force * withoutEffects;
}

// Returns the picture of a cut by the weapon of the fighter in this position.
const char* CutOf(int pos) {
  return IsOwnSide(pos) ? "slash" : "red-slash";
}

constexpr Color paleGreen = Rgb(0xe0f6e6);

}  // namespace

// Shows how a fighter reacts in the moment in which a blow, or help, reaches him. A blow that hurts
// him throws him back, and gives him the colour `stain` for a moment.
static void ShowHit(FighterBody& target, Blow blow, Color stain) {
  switch (blow) {
    case Blow::Damage:
      target.Reel();
      target.Blush(stain);
      break;
    case Blow::NoDamage:
      target.Dodge();
      break;
    case Blow::Help:
      target.Blush(paleGreen);
      break;
  }
}

// Returns this place as the goal of a fighter. He looks larger the farther down it is.
static FighterBody::Goal GoalAt(Vec2 place, const FighterStance& fighter) {
  return {.point = place,
          .scale = FighterStance::ScaleAt(place.y) / FighterStance::ScaleAt(fighter.feet.y)};
}

// Returns the colour by which that of a target is multiplied for a moment. It is close to white, so
// that his face stays clean.
static Color StainOf(const Skill* skill) {
  const auto ofSpell = IsSpell(skill) ? StainOfSpell(skill->name) : std::nullopt;
  return Mix(Rgb(0xffffff), ofSpell.value_or(LightOf(skill)), 0.3f);
}

// Shows an attack or help. A helper stays where he is.
void CombatUI::ShowBlow(const RoundInfo& step) {
  FighterBody &attacker = *units.at(step.sPos)->body, &target = *units.at(step.dPos)->body;
  const Blow blow = BlowOf(step);
  const auto takeBlow = [&target, blow, stain = StainOf(skillCurrent)] {
    ShowHit(target, blow, stain);
  };
  const Callback<> onHit{&target, takeBlow};
  if (blow == Blow::Help) attacker.Help();
  const bool isOwnTarget = &attacker == &target;
  if (isOwnTarget) {
    After(FightEffects::secondsToHit, onHit);
    return;
  }
  FightEffects::Attack attack = AttackOf(step, blow);
  if (blow != Blow::Help) Attack(attacker, target, attack);
  // Each of these three objects draws a part of the attack. Only one may call `onHit`.
  effectsBehindFighters->Strike(attack);
  effectsInFront->Strike(attack);
  attack.onHit = onHit;
  effectsOnTop->Strike(std::move(attack));
}

// Returns the direction in which an attacker strikes: 1 if his target is on the right of him, and
// -1 if he is on the left.
static float DirectionOfBlow(const FighterStance& attacker, const FighterStance& target) {
  return attacker.feet.x < target.feet.x ? 1 : -1;
}

// How far the tip of a weapon gets into the outline of its target, so that one sees that it hits.
static constexpr float depthOfHit = 14;

// Lets an attacker run to his target, strike and return. Spells reach it from where he stands.
void CombatUI::Attack(FighterBody& attacker, const FighterBody& target,
                      const FightEffects::Attack& attack) const {
  const Gesture gesture = GestureFor(skillCurrent);
  if (attack.way != SpellWay::Touches) return attacker.AttackFromAfar(gesture);
  const FighterStance &ownStance = attacker.Stance(), &targetStance = target.Stance();
  FighterBody::Goal goal = PlaceToStrike(ownStance, targetStance);
  const bool isMissed = attack.force == 0;
  // Then he stops a little earlier, since the blow must not touch the target.
  const float missedBy = 0.24f * targetStance.height;
  if (isMissed) goal.point.x -= missedBy * DirectionOfBlow(ownStance, targetStance);
  attacker.Dash(goal, gesture);
  LetOthersGiveWay(ownStance, targetStance, goal);
}

// Lets all others step aside who stand where an attacker needs room for his blow. Who leaps also
// needs room in the back row, in front of which he is seen.
void CombatUI::LetOthersGiveWay(const FighterStance& attacker, const FighterStance& target,
                                const FighterBody::Goal& goal) const {
  constexpr float width = 0.54f;  // of a body to each side, as a part of its height
  for (const Ref<PlayerCharacterUI>& unit : units) {
    if (!unit || !unit->Object().IsActive()) continue;
    const FighterStance& other = unit->body->Stance();
    const Vec2 away = other.feet - goal.point;
    const bool isInSameRow = std::abs(away.y) < 0.5f * other.height;
    const bool isBehindLeap = goal.heightInAir > 0 && !other.IsInFrontRow();
    const bool isInWay = isInSameRow || isBehindLeap;
    if (&other == &attacker || &other == &target || !isInWay) continue;
    const float missing = width * (attacker.height + other.height) - std::abs(away.x);
    // Whoever stands beside the target goes away from him, behind the attacker's back.
    const bool isBesideTarget = other.IsEnemy() == target.IsEnemy();
    const float direction = isBesideTarget ? other.feet.x - target.feet.x : away.x;
    if (missing > 0) unit->body->GiveWay(std::copysign(missing, direction));
  }
}

// Returns where an attack begins on the screen. `hitPlace` is where it hits its target.
static Vec2 StartOfAttack(const FighterBody& attacker, const Skill* spell, Vec2 hitPlace) {
  if (WayOf(spell) != SpellWay::Flies) return attacker.Heart();
  // Magic flies out of the attacker's weapon. If the weapon itself flies, it leaves his hand.
  const FighterStance& stance = attacker.Stance();
  const Vec2 fromFeet = IsFlyingWeapon(spell->name) ? stance.CommandingHand() : stance.WeaponTip();
  const Vec2 start = attacker.OnScreen(stance.feet + fromFeet);
  const bool isRibbon = IsStream(spell->name);  // which always reaches from him to his target
  if (stance.IsInFrontRow() || isRibbon) return start;
  // From the back row it would cross the fighters in front, so only the last part of its way is
  // seen. It begins beside the target, on the attacker's side, and a little higher than it hits.
  constexpr float beside = 0.9f * FightEffects::usualHeight,
                  higher = 0.15f * FightEffects::usualHeight;
  return hitPlace + Vec2{std::copysign(beside, start.x - hitPlace.x), higher};
}

// Returns where an attack hits its target: in the middle of the chest, which it throws back. What
// flies or falls hits the front of the chest, so that it doesn't cover him.
static Vec2 PlaceOfHit(const FighterBody& target, SpellWay way) {
  const FighterStance& stance = target.Stance();
  const bool comesFromAfar = way == SpellWay::Flies || way == SpellWay::Falls;
  if (!comesFromAfar) return target.OnScreen(stance.feet + stance.HeartWhenHit());
  const Vec2 backwards{std::copysign(depthOfHit, stance.feet.x), 0};
  return target.OnScreen(stance.feet + stance.ChestWhenHit() + backwards);
}

// Returns where a spell or a flying weapon ends that misses its target: in the ground in front of
// his feet or, if it comes from the back row, in the air behind his shoulder. From the back row,
// one usually sees only the last part of its way, which is nearly level (StartOfAttack). If this
// ended in the ground, the spell would fly close above it.
static Vec2 PlaceOfMiss(const FighterBody& attacker, const FighterBody& target) {
  // From the target's feet, in parts of his height. If `behind` is less than 0, it is before him.
  struct Place {
    float behind, up;
  };
  constexpr Place inGround{-0.1f, 0.05f}, overShoulder{0.5f, 0.66f};
  const Place end = attacker.Stance().IsInFrontRow() ? inGround : overShoulder;
  const FighterStance& stance = target.Stance();
  const float backwards = std::copysign(1.0f, stance.feet.x);  // away from the stage's middle
  const Vec2 fromFeet{backwards * end.behind, end.up};
  return target.OnScreen(stance.feet + fromFeet * stance.height);
}

static Vec2 EndOfAttack(const FighterBody& attacker, const FighterBody& target, Blow blow,
                        SpellWay way) {
  if (blow == Blow::Damage) return PlaceOfHit(target, way);
  const bool fliesPast = blow == Blow::NoDamage && way == SpellWay::Flies;
  return fliesPast ? PlaceOfMiss(attacker, target) : target.Heart();
}

// Returns where on the screen the tip of a weapon touches its target. This is always on his chest,
// even if the attacker holds his weapon higher or lower, or if his bare hand doesn't reach so far.
Vec2 CombatUI::PlaceOfTip(const FighterBody& attacker, const FighterBody& target) const {
  const FighterStance &ownStance = attacker.Stance(), &targetStance = target.Stance();
  const FighterBody::Goal goal = PlaceToStrike(ownStance, targetStance);  // where he stands then
  const bool leaps = goal.heightInAir > 0;
  const Vec2 tipFromFeet = leaps ? ownStance.WeaponTipInLeap() : ownStance.WeaponTip();
  const float heightOfTip = goal.point.y + tipFromFeet.y * goal.scale;
  const Vec2 chest = targetStance.feet + targetStance.ChestWhenHit();
  const float lowest = chest.y - 0.08f * targetStance.height;
  const float highest = chest.y + 0.1f * targetStance.height;
  // The tip gets a little into the chest, in the direction of the blow.
  const float intoChest = depthOfHit * DirectionOfBlow(ownStance, targetStance);
  return target.OnScreen({chest.x + intoChest, std::clamp(heightOfTip, lowest, highest)});
}

// Returns whether an attacker comes from the back row, over whoever stands in front of him.
static bool ComesFromAbove(const FighterStance& attacker, const FighterStance& target) {
  return target.IsInFrontRow() && !attacker.IsInFrontRow();
}

// Returns what FightEffects has to know to draw an attack, or help for somebody.
FightEffects::Attack CombatUI::AttackOf(const RoundInfo& step, Blow blow) const {
  const bool isHelp = blow == Blow::Help;
  const bool isSpell = IsSpell(skillCurrent);
  const Spread spread = SpreadOf(step);
  const SpellWay way = WayOf(skillCurrent);
  const FighterBody &attacker = *units.at(step.sPos)->body, &target = *units.at(step.dPos)->body;
  const Vec2 hitPlace = EndOfAttack(attacker, target, blow, way);
  // If the attacker runs to several targets, he strikes between them, and touches none.
  const bool isTouched = blow == Blow::Damage && way == SpellWay::Touches && targetNums == 1;
  const Vec2 feet = target.Stance().feet;
  return {.start = StartOfAttack(attacker, isSpell ? skillCurrent : nullptr, hitPlace),
          .targetMiddle = target.Heart(),
          .feetHeight = target.OnScreen(feet).y,
          .placeOfName = [unit = units.at(step.dPos)] { return unit ? unit->Plate() : Rect{}; },
          .force = ForceOf(step, /*hasEffect=*/blow != Blow::NoDamage),
          .fighterHeight =
              FightEffects::usualHeight * Object().Scale() * FighterStance::ScaleAt(feet.y),
          .isHelp = isHelp,
          .cutPicture = isHelp || isSpell ? "" : CutOf(step.sPos),
          .targetFalls = blow == Blow::Damage && step.damagedChar.hp <= 0,
          .spread = spread,
          // ShowSkill has already shown the one picture for a whole side.
          .skill = isSpell && spread != Spread::WholeSide ? skillCurrent->name : "",
          .way = way,
          .light = LightOf(skillCurrent),
          .hitPlace = hitPlace,
          .flashPlace = isTouched ? PlaceOfTip(attacker, target) : hitPlace};
}

// Returns the least distance between the feet of an attacker and those of his target, so that their
// bodies don't cover each other. `scale` is by which factor the attacker looks larger there than
// in his own place.
static float LeastDistance(const FighterStance& attacker, const FighterStance& target,
                           float scale) {
  const float width = attacker.IsEnemy() ? 0.42f : 0.26f;  // Enemies are broader.
  return width * (attacker.height * scale + target.height);
}

// Returns where an attacker is in his leap when his weapon touches the chest of his target.
// `scale` is by which factor he looks larger there than in his own place.
static FighterBody::Goal PlaceInLeap(const FighterStance& attacker, const FighterStance& target,
                                     float scale) {
  const float forwards = DirectionOfBlow(attacker, target);  // 1 to the right, -1 to the left
  const Vec2 tip = target.feet + target.ChestWhenHit() + Vec2{forwards * depthOfHit, 0};
  const Vec2 feet = tip - attacker.WeaponTipInLeap() * scale;
  // With a short weapon, he would come so near that he covers his target. So he keeps a distance.
  const float distance =
      std::max(forwards * (target.feet.x - feet.x), LeastDistance(attacker, target, scale));
  const float heightInAir = std::max(0.0f, feet.y - target.feet.y);
  return {.point = {target.feet.x - forwards * distance, feet.y},
          .scale = scale,
          .heightInAir = heightInAir};
}

// Returns how much lower than his target an attacker stands on the screen. So he is seen in front
// of everybody.
static float LowerThanTarget(const FighterStance& target) {
  constexpr float inFrontRow = 2;  // More would hide the target's name, which is below his feet.
  constexpr float inBackRow = 22;  // Less would hide the faces of those who stand beside him.
  return target.IsInFrontRow() ? inFrontRow : inBackRow;
}

// Returns where an attacker stands when his weapon touches the chest of his target. `scale` is by
// which factor he looks larger there than in his own place.
static FighterBody::Goal PlaceOnGround(const FighterStance& attacker, const FighterStance& target,
                                       float scale) {
  const float forwards = DirectionOfBlow(attacker, target);  // 1 to the right, -1 to the left
  const Vec2 tip = attacker.WeaponTip() * scale, chest = target.ChestWhenHit();  // from their feet
  const float reach = std::abs(tip.x) - forwards * chest.x - depthOfHit;
  const float distance = std::max(reach, LeastDistance(attacker, target, scale));
  // If he holds his weapon low, he stands higher, so that it reaches the target's heart.
  constexpr float mostRaised = 26;
  const float raised =
      std::clamp(FightEffects::heartHeight * target.height - tip.y, 0.0f, mostRaised);
  const float up = raised - LowerThanTarget(target);
  return {.point = target.feet + Vec2{-forwards * distance, up}, .scale = scale};
}

// Returns where the attacker stops: beside his target, or in the middle if he strikes several at
// once.
FighterBody::Goal CombatUI::PlaceToStrike(const FighterStance& attacker,
                                          const FighterStance& target) const {
  constexpr float beforeMiddle = 12, belowMiddle = 160;  // of the stage
  if (targetNums > 1)
    return GoalAt({-beforeMiddle * DirectionOfBlow(attacker, target), -belowMiddle}, attacker);
  const bool leaps = ComesFromAbove(attacker, target);
  const float wantedScale = (leaps ? 1.1f : 1) * GoalAt(target.feet, attacker).scale;
  // In the back row, the largest enemies are smaller, so that they stay below the upper edge.
  const float room = Object().Size().y / 2 - target.feet.y;
  const float scale = std::min(wantedScale, room / attacker.height);
  return leaps ? PlaceInLeap(attacker, target, scale) : PlaceOnGround(attacker, target, scale);
}
