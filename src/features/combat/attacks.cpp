#include "battle/sides.h"
#include "config/skill.h"
#include "features/combat/CombatUI.h"
#include "player/LocalCacheData.h"

// How an attack is seen: from where it comes, where it hits, and who moves.

namespace {

using Gesture = FighterBody::Gesture;
using Spread = FightEffects::Spread;

// Returns how strong the stroke looks that shows an attack, from 0 (it misses) to 1.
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

constexpr Color helped = Rgb(0xe0f6e6);  // how a fighter blushes when somebody helps him

}  // namespace

// Shows how a fighter reacts in the moment in which a blow, or help, reaches him.
static void ShowHit(FighterBody& target, Blow blow, Color stain) {
  switch (blow) {
    case Blow::Damage:
      target.Reel();
      return target.Blush(stain);
    case Blow::NoDamage:
      return target.Dodge();
    case Blow::Help:
      target.Blush(helped);
  }
}

// Returns this place as the goal of a fighter. He looks larger the farther down it is.
static FighterBody::Goal GoalAt(Vec2 place, const FighterStance& fighter) {
  return {place, FighterStance::ScaleAt(place.y) / FighterStance::ScaleAt(fighter.feet.y)};
}

// Returns the colour by which that of a target is multiplied for a moment. It is close to white, so
// that his face stays clean.
static Color StainOf(const Skill* skill) {
  const auto ofSpell = IsSpell(skill) ? StainOfSpell(skill->name) : std::nullopt;
  return Mix(Rgb(0xffffff), ofSpell.value_or(LightOf(skill)), 0.3f);
}

// Shows an attack or help. A helper stays where he is.
void CombatUI::ShowBlow(const RoundInfo& step) {
  FighterBody &from = *units.at(step.sPos)->body, &to = *units.at(step.dPos)->body;
  const Blow blow = BlowOf(step);
  const auto takeBlow = [&to, blow, stain = StainOf(skillCurrent)] { ShowHit(to, blow, stain); };
  const Callback<> hit{&to, takeBlow};
  if (blow == Blow::Help) from.Help();
  const bool isOwnTarget = &from == &to;
  if (isOwnTarget) {
    After(FightEffects::flight, hit);
    return;
  }
  FightEffects::Stroke stroke = StrokeOf(step, blow);
  if (blow != Blow::Help) Attack(from, to, stroke);
  // Each of these three objects draws a part of the attack. Only one may call `hit`.
  behind->Strike(stroke);
  strokes->Strike(stroke);
  stroke.hit = hit;
  effects->Strike(std::move(stroke));
}

// Returns 1 if a target is on the right of his attacker, and -1 if he is on the left.
static float SideOf(const FighterStance& target, const FighterStance& attacker) {
  return attacker.feet.x < target.feet.x ? 1 : -1;
}

// How far the tip of a weapon gets into the outline of its target, so that one sees that it hits.
static constexpr float depthOfHit = 14;

// Lets an attacker run to his target, strike and return. Spells reach it from where he stands.
void CombatUI::Attack(FighterBody& from, const FighterBody& to,
                      const FightEffects::Stroke& stroke) const {
  const Gesture gesture = GestureFor(skillCurrent);
  if (stroke.way != SpellWay::Touches) return from.Command(gesture);
  const FighterStance &attacker = from.Stance(), &target = to.Stance();
  FighterBody::Goal goal = PlaceToStrike(attacker, target);
  const bool isMissed = stroke.force == 0;
  if (isMissed) goal.point.x -= SideOf(target, attacker) * 0.24f * target.height;
  from.Dash(goal, gesture);
  LetOthersGiveWay(attacker, target, goal);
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
    const bool isBehindLeap = goal.inAir > 0 && !other.IsInFrontRow();
    const bool isInWay = isInSameRow || isBehindLeap;
    if (&other == &attacker || &other == &target || !isInWay) continue;
    const float missing = width * (attacker.height + other.height) - std::abs(away.x);
    // Whoever stands beside the target goes away from him, behind the attacker's back.
    const bool isBesideTarget = other.IsEnemy() == target.IsEnemy();
    const float direction = isBesideTarget ? other.feet.x - target.feet.x : away.x;
    if (missing > 0) unit->body->GiveWay(std::copysign(missing, direction));
  }
}

// Returns where an attack begins on the screen. `contact` is where it hits its target.
static Vec2 StartOfAttack(const FighterBody& attacker, const Skill* spell, Vec2 contact) {
  if (WayOf(spell) != SpellWay::Flies) return attacker.Heart();
  // Magic flies out of the attacker's weapon. If the weapon itself flies, it leaves his hand.
  const FighterStance& stance = attacker.Stance();
  const Vec2 fromFeet = IsFlyingWeapon(spell->name) ? stance.CommandingHand() : stance.WeaponTip();
  const Vec2 start = attacker.OnScreen(stance.feet + fromFeet);
  const bool isRibbon = IsStream(spell->name);  // which always reaches from him to his target
  if (stance.IsInFrontRow() || isRibbon) return start;
  // From the back row it would cross the fighters in front, so only the last part of its way is
  // seen. It begins beside the target, on the attacker's side, and a little higher than it hits.
  constexpr float beside = 0.9f * FightEffects::usualTarget,
                  higher = 0.15f * FightEffects::usualTarget;
  return contact + Vec2{std::copysign(beside, start.x - contact.x), higher};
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
// his feet or, if it comes from the back row, in the air behind his shoulder.
static Vec2 PlaceOfMiss(const FighterBody& attacker, const FighterBody& target) {
  // From his feet, in parts of his height. Less than 0 is in front of him.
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

// Returns where on the screen the tip of a weapon touches its target.
Vec2 CombatUI::PlaceOfTip(const FighterBody& attacker, const FighterBody& target) const {
  const FighterStance &from = attacker.Stance(), &to = target.Stance();
  const FighterBody::Goal goal = PlaceToStrike(from, to);  // where the attacker is then
  const Vec2 tipFromFeet = goal.inAir > 0 ? from.WeaponTipInLeap() : from.WeaponTip();
  const float heightOfTip = goal.point.y + tipFromFeet.y * goal.larger;
  // The place is always on the target's chest, even if the weapon is held higher or lower, or if a
  // bare hand doesn't reach so far.
  const Vec2 chest = to.feet + to.ChestWhenHit();
  const float lowest = chest.y - 0.08f * to.height, highest = chest.y + 0.1f * to.height;
  const float forwards = SideOf(to, from);  // 1 to the right, -1 to the left
  return target.OnScreen(
      {chest.x + forwards * depthOfHit, std::clamp(heightOfTip, lowest, highest)});
}

// Returns whether an attacker comes from the back row, over whoever stands in front of him.
static bool ComesFromAbove(const FighterStance& attacker, const FighterStance& target) {
  return target.IsInFrontRow() && !attacker.IsInFrontRow();
}

// Returns what FightEffects has to know to draw an attack, or help for somebody.
FightEffects::Stroke CombatUI::StrokeOf(const RoundInfo& step, Blow blow) const {
  const bool isHelp = blow == Blow::Help;
  const bool isSpell = IsSpell(skillCurrent);
  const Spread spread = SpreadOf(step);
  const SpellWay way = WayOf(skillCurrent);
  const FighterBody &attacker = *units.at(step.sPos)->body, &target = *units.at(step.dPos)->body;
  const Vec2 contact = EndOfAttack(attacker, target, blow, way);
  // If the attacker runs to several targets, he strikes between them, and touches none.
  const bool isTouched = blow == Blow::Damage && way == SpellWay::Touches && targetNums == 1;
  const Vec2 feet = target.Stance().feet;
  return {.from = StartOfAttack(attacker, isSpell ? skillCurrent : nullptr, contact),
          .to = target.Heart(),
          .ground = target.OnScreen(feet).y,
          .findName = [unit = units.at(step.dPos)] { return unit ? unit->Plate() : Rect{}; },
          .force = ForceOf(step, /*hasEffect=*/blow != Blow::NoDamage),
          .size = FightEffects::usualTarget * Object().Scale() * FighterStance::ScaleAt(feet.y),
          .isHelp = isHelp,
          .cut = isHelp || isSpell ? "" : CutOf(step.sPos),
          .isLast = blow == Blow::Damage && step.damagedChar.hp <= 0,
          .spread = spread,
          // ShowSkill has already shown the one picture for a whole side.
          .skill = isSpell && spread != Spread::WholeSide ? skillCurrent->name : "",
          .way = way,
          .light = LightOf(skillCurrent),
          .contact = contact,
          .flash = isTouched ? PlaceOfTip(attacker, target) : contact};
}

// Returns the least distance between the feet of an attacker and those of his target, so that their
// bodies don't cover each other. `larger` is by which factor the attacker looks larger there than
// in his own place.
static float LeastDistance(const FighterStance& attacker, const FighterStance& target,
                           float larger) {
  const float width = attacker.IsEnemy() ? 0.42f : 0.26f;  // Enemies are broader.
  return width * (attacker.height * larger + target.height);
}

// Returns where an attacker is in his leap when his weapon touches the chest of his target.
// `larger` is by which factor he looks larger there than in his own place.
static FighterBody::Goal PlaceInLeap(const FighterStance& attacker, const FighterStance& target,
                                     float larger) {
  const float forwards = SideOf(target, attacker);  // 1 to the right, -1 to the left
  const Vec2 chest = target.feet + target.ChestWhenHit() + Vec2{forwards * depthOfHit, 0};
  const Vec2 feet = chest - attacker.WeaponTipInLeap() * larger;
  // With a short weapon, he would come so near that he covers his target. So he keeps a distance.
  const float distance =
      std::max(forwards * (target.feet.x - feet.x), LeastDistance(attacker, target, larger));
  const float inAir = std::max(0.0f, feet.y - target.feet.y);
  return {{target.feet.x - forwards * distance, feet.y}, larger, inAir};
}

// Returns how much lower than his target an attacker stands on the screen. So he is seen in front
// of everybody.
static float LowerThanTarget(const FighterStance& target) {
  constexpr float inFrontRow = 2;  // More would hide the target's name, which is below his feet.
  constexpr float inBackRow = 22;  // Less would hide the faces of those who stand beside him.
  return target.IsInFrontRow() ? inFrontRow : inBackRow;
}

// Returns where an attacker stands when his weapon touches the chest of his target. `larger` is by
// which factor he looks larger there than in his own place.
static FighterBody::Goal PlaceOnGround(const FighterStance& attacker, const FighterStance& target,
                                       float larger) {
  const float forwards = SideOf(target, attacker);  // 1 to the right, -1 to the left
  const Vec2 tip = attacker.WeaponTip() * larger, chest = target.ChestWhenHit();  // from their feet
  const float reach = std::abs(tip.x) - forwards * chest.x - depthOfHit;
  const float distance = std::max(reach, LeastDistance(attacker, target, larger));
  // If he holds his weapon low, he stands higher, so that it reaches the target's heart.
  constexpr float mostRaised = 26;
  const float raised = std::clamp(FightEffects::heart * target.height - tip.y, 0.0f, mostRaised);
  const float up = raised - LowerThanTarget(target);
  return {target.feet + Vec2{-forwards * distance, up}, larger};
}

// Returns where the attacker stops: beside his target, or in the middle if he strikes several at
// once.
FighterBody::Goal CombatUI::PlaceToStrike(const FighterStance& attacker,
                                          const FighterStance& target) const {
  if (targetNums > 1) return GoalAt({-12 * SideOf(target, attacker), -160}, attacker);
  const bool leaps = ComesFromAbove(attacker, target);
  const float wanted = (leaps ? 1.1f : 1) * GoalAt(target.feet, attacker).larger;
  // In the back row, the largest enemies are smaller, so that they stay below the upper edge.
  const float room = Object().Size().y / 2 - target.feet.y;
  const float larger = std::min(wanted, room / attacker.height);
  return leaps ? PlaceInLeap(attacker, target, larger) : PlaceOnGround(attacker, target, larger);
}
