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

// Shows how the target of a blow takes it, in the moment in which it reaches him.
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
  behind->Strike(stroke);
  strokes->Strike(stroke);
  stroke.hit = hit;  // only once, in the frame in which its flash appears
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

// Returns where an attack begins that hits its target at `contact`. What flies comes out of the
// attacker's weapon, or from the hand with which he commands a flying one.
static Vec2 StartOfAttack(const FighterBody& attacker, const Skill* spell, Vec2 contact) {
  if (WayOf(spell) != SpellWay::Flies) return attacker.Heart();
  const FighterStance& stance = attacker.Stance();
  const Vec2 start = IsFlyingWeapon(spell->name) ? stance.CommandingHand() : stance.WeaponTip();
  const Vec2 hand = attacker.OnScreen(stance.feet + start);
  const bool reachesBack = IsStream(spell->name);  // to him, like a ribbon
  if (stance.IsInFrontRow() || reachesBack) return hand;
  // All else from the back row is seen only on the last part of its way, so that it crosses nobody.
  // It comes from the side, below the face of its target.
  constexpr float across = 0.9f * FightEffects::usualTarget,
                  down = 0.15f * FightEffects::usualTarget;
  return contact + Vec2{std::copysign(across, hand.x - contact.x), down};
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

// Returns where something gets to that flies and misses its target: into the ground before his feet
// or, if it comes from the back row, over his shoulder.
static Vec2 PlaceOfMiss(const FighterBody& attacker, const FighterBody& target) {
  // In parts of his height: how far behind him, where less than 0 is before him, and how high.
  constexpr Vec2 inGround{-0.1f, 0.05f}, overShoulder{0.5f, 0.66f};
  const FighterStance& stance = target.Stance();
  const Vec2 end = attacker.Stance().IsInFrontRow() ? inGround : overShoulder;
  const Vec2 fromFeet{std::copysign(1.0f, stance.feet.x) * end.x, end.y};
  return target.OnScreen(stance.feet + fromFeet * stance.height);
}

static Vec2 EndOfAttack(const FighterBody& attacker, const FighterBody& target, Blow blow,
                        SpellWay way) {
  if (blow == Blow::Damage) return PlaceOfHit(target, way);
  const bool fliesPast = blow == Blow::NoDamage && way == SpellWay::Flies;
  return fliesPast ? PlaceOfMiss(attacker, target) : target.Heart();
}

// Returns where the tip of a weapon touches its target, on the screen. It is always on his body,
// even if the weapon is held higher or lower, or if a bare hand doesn't reach so far.
Vec2 CombatUI::PlaceOfTip(const FighterBody& attacker, const FighterBody& target) const {
  const FighterStance &from = attacker.Stance(), &to = target.Stance();
  const FighterBody::Goal goal = PlaceToStrike(from, to);
  const Vec2 tipFromFeet = goal.inAir > 0 ? from.WeaponTipInLeap() : from.WeaponTip();
  const float tip = goal.point.y + tipFromFeet.y * goal.larger;
  const Vec2 chest = to.feet + to.ChestWhenHit();
  const float side = SideOf(to, from);
  const float lowest = chest.y - 0.08f * to.height, highest = chest.y + 0.1f * to.height;
  return target.OnScreen({chest.x + side * depthOfHit, std::clamp(tip, lowest, highest)});
}

// Returns whether an attacker comes from the back row, over whoever stands in front of him.
static bool ComesFromAbove(const FighterStance& attacker, const FighterStance& target) {
  return target.IsInFrontRow() && !attacker.IsInFrontRow();
}

// Returns what is drawn of an attack, or of help: from whom to whom, and how.
FightEffects::Stroke CombatUI::StrokeOf(const RoundInfo& step, Blow blow) const {
  const bool isHelp = blow == Blow::Help;
  const bool isSpell = IsSpell(skillCurrent);
  const Spread spread = SpreadOf(step);
  const SpellWay way = WayOf(skillCurrent);
  const FighterBody &attacker = *units.at(step.sPos)->body, &target = *units.at(step.dPos)->body;
  const Vec2 contact = EndOfAttack(attacker, target, blow, way);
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
          .skill = isSpell && spread != Spread::WholeSide ? skillCurrent->name : "",
          .way = way,
          .light = LightOf(skillCurrent),
          .contact = contact,
          .flash = isTouched ? PlaceOfTip(attacker, target) : contact};
}

// Returns how far an attacker is from his target at least: as far as their bodies are wide. Those
// of enemies are broad. `larger` is how much larger than usual the attacker looks there.
static float LeastDistance(const FighterStance& attacker, const FighterStance& target,
                           float larger) {
  const float width = attacker.IsEnemy() ? 0.42f : 0.26f;  // as a part of their heights
  return width * (attacker.height * larger + target.height);
}

// Returns where an attacker is in his leap when his weapon touches the chest of his target.
static FighterBody::Goal PlaceInLeap(const FighterStance& attacker, const FighterStance& target,
                                     float larger) {
  const Vec2 to = target.feet;
  const float side = SideOf(target, attacker);
  const Vec2 chest = to + target.ChestWhenHit() + Vec2{side * depthOfHit, 0};
  const Vec2 feet = chest - attacker.WeaponTipInLeap() * larger;
  const float away = std::max(side * (to.x - feet.x), LeastDistance(attacker, target, larger));
  return {{to.x - side * away, feet.y}, larger, /*inAir=*/std::max(0.0f, feet.y - to.y)};
}

// Returns where an attacker stands when his weapon touches the chest of his target. Who holds it
// low stands higher, so that it meets the chest.
static FighterBody::Goal PlaceOnGround(const FighterStance& attacker, const FighterStance& target,
                                       float larger) {
  const float side = SideOf(target, attacker);
  const float heart = FightEffects::heart * target.height;
  constexpr float mostRaised = 26;
  const float raised = std::clamp(heart - attacker.WeaponTip().y * larger, 0.0f, mostRaised);
  // On the screen, he stands a little lower than his target, and so in front of everybody. More
  // would cover the target's name in the front row, and less the faces beside him in the back row.
  const float belowTarget = (target.IsInFrontRow() ? 2 : 22) - raised;
  const float chest = -side * target.ChestWhenHit().x;
  const float reach = std::abs(attacker.WeaponTip().x) * larger + chest - depthOfHit;
  const float away = std::max(reach, LeastDistance(attacker, target, larger));
  return {target.feet - Vec2{side * away, belowTarget}, larger};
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
