#include "features/combat/FightEffects.h"

#include <fmt/format.h>

#include "engine/Stage.h"
#include "features/combat/effectparts.h"
#include "theme/Drawing.h"

void FightEffects::Clear() {
  attacks.clear();
  for (SceneObject* effect : Object().Children()) {
    effect->SetActive(false);  // or it would still be seen in this frame
    effect->Destroy();
  }
}

// Lets all attacks go on. When one reaches its target, its `onHit` is called.
void FightEffects::OnFrame(float seconds) {
  if (attacks.empty()) return;
  std::vector<Callback<>> hits;  // called later, because they may begin new attacks
  for (Attack& attack : attacks) {
    const bool wasOnItsWay = attack.age < secondsToHit;
    attack.age += seconds;
    if (wasOnItsWay && attack.age >= secondsToHit) hits.push_back(std::move(attack.onHit));
  }
  for (const Callback<>& hit : hits) hit();
  std::erase_if(attacks, [](const Attack& attack) { return attack.age > secondsToEnd; });
  Object().Redraw();
}

namespace {

constexpr float usualHeight = FightEffects::usualHeight;
constexpr float degreesPerRadian = 57.3f;

// Returns by which factor the effects of an attack are drawn larger than they are painted. They are
// painted for a target of `usualHeight`. On a smaller stage or in the back row, fighters are lower.
float ScaleOf(const FightEffects::Attack& attack) {
  return attack.fighterHeight / usualHeight;
}

// Draws a picture whose size changes. It is painted only in `size`, and stretched while `scale`
// isn't 1. That takes much more time, so no picture should change its size for long.
void DrawStretched(Screen& screen, const std::string& name, Vec2 center, Vec2 size, Vec2 scale,
                   const Screen::Look& look) {
  const Vec2 drawn = size * scale;
  if (look.alpha <= 0) return;
  if (const auto picture = PaintedAs(name, size, screen))
    picture->Draw(screen, {center - drawn * 0.5f, drawn}, look);
}

void DrawStretched(Screen& screen, const std::string& name, Vec2 center, Vec2 size, float scale,
                   const Screen::Look& look) {
  DrawStretched(screen, name, center, size, Vec2{scale, scale}, look);
}

using Spread = FightEffects::Spread;

// Returns how large the picture of a skill is. Those that fly to their target are long.
Vec2 SizeOfSpell(const std::string& skill, Spread spread) {
  Vec2 size{1.6f, 1.6f};  // as parts of the target's height
  if (WayOfSpell(skill) == SpellWay::Flies) size = {2.1f, IsStream(skill) ? 1.2f : 0.9f};
  if (spread == Spread::WholeSide) size = size * 1.45f;
  if (spread == Spread::EachTarget) size = size * 0.8f;
  return size * usualHeight;
}

// Returns how much of the time from `begin` to `end` has passed, from 0 to 1. All these times are
// in seconds since the attack began.
float Passed(float age, float begin, float end) {
  return std::clamp((age - begin) / (end - begin), 0.0f, 1.0f);
}

// Returns how clearly one sees an attack: 1 until shortly before its end, and then less, down to 0.
// It fades together with the number that tells the damage.
float OpacityOf(const FightEffects::Attack& attack) {
  return 1 - Passed(attack.age, FightEffects::secondsToFading, FightEffects::secondsToEnd);
}

// Returns 1 if the attack goes to the right, and -1 if to the left.
float DirectionOf(const FightEffects::Attack& attack) {
  return attack.start.x < attack.targetMiddle.x ? 1.0f : -1.0f;
}

// Returns how the pictures of an attack are drawn. They show it as it goes to the right, so they
// are mirrored if it goes to the left. `alpha` is how opaque they are before the attack fades.
Screen::Look LookOf(const FightEffects::Attack& attack, float alpha) {
  return {.alpha = alpha * OpacityOf(attack), .isMirrored = DirectionOf(attack) < 0};
}

// Draws the cut of the attacker's blade. Until the hit, it swings into the target: it moves
// forwards, turns down and grows. Then it does the same slowly, until it has faded.
void DrawCut(Screen& screen, const FightEffects::Attack& attack, float alpha) {
  constexpr float begin = 0.03f, hit = FightEffects::secondsToHit;  // seconds
  if (attack.age < begin) return;
  // How much of the swing, and of the slow movement after it, is over: from 0 to 1.
  const float swing = Passed(attack.age, begin, hit);
  const float after = Passed(attack.age, hit, FightEffects::secondsToEnd);
  const float degrees = 34 - 62 * swing - 10 * after;
  const float growth = 0.7f + 0.3f * swing + 0.08f * after;
  const float strength = 0.7f + 0.3f * attack.force;  // Strong blows have larger cuts.
  // Where the middle of the cut is, from the place that the blow hits, in parts of a fighter's
  // height. If the target has stepped aside, the blade ends before him.
  const float missedBy = attack.force == 0 ? 0.3f : 0;
  const float forwards = -0.28f + 0.24f * swing + 0.08f * after - missedBy;
  constexpr float lower = 0.09f;                // so that one sees the target's face
  const float direction = DirectionOf(attack);  // 1 to the right, -1 to the left
  const Vec2 center = attack.hitPlace + Vec2{direction * forwards, -lower} * attack.fighterHeight;
  constexpr Vec2 size{0.47f * usualHeight, 0.76f * usualHeight};
  screen.PushTurn(center, direction * degrees);
  DrawStretched(screen, attack.cutPicture, center, size, growth * strength * ScaleOf(attack),
                LookOf(attack, alpha));
  screen.PopTurn();
}

constexpr Vec2 sizeOfRays{1.6f * usualHeight, 1.6f * usualHeight};
constexpr Vec2 sizeOfFlash{0.4f * usualHeight, 0.4f * usualHeight};
constexpr Vec2 sizeOfLastFlash{0.75f * usualHeight, 0.75f * usualHeight};

// Returns the name of a picture of a blow's flash in its own colour, such as the "spark" of a green
// one.
std::string InLight(Color light, std::string_view picture) {
  return fmt::format("in-light {} {}", HexOf(light), picture);
}

// Draws the rays that a blow drives out behind its target, so that they don't hide his face.
void DrawRays(Screen& screen, const FightEffects::Attack& attack, float alpha) {
  constexpr float begin = FightEffects::secondsToHit, fullyGrown = 0.15f;  // seconds
  if (attack.age < begin) return;
  const float growth = 0.5f + 0.5f * std::sqrt(Passed(attack.age, begin, fullyGrown));
  const float strength = 0.75f + 0.35f * attack.force;  // Strong blows have longer rays.
  DrawStretched(screen, InLight(attack.light, "hit-rays"), attack.flashPlace, sizeOfRays,
                growth * strength * ScaleOf(attack), LookOf(attack, alpha));
}

constexpr const char* lastBurst = "drawing effects/last-burst";
constexpr Vec2 sizeOfLastBurst{2.1f * usualHeight, 2.1f * usualHeight};

// Draws the light that bursts out behind a target who falls, and the ring of ink around it.
void DrawLastBurst(Screen& screen, const FightEffects::Attack& attack, float alpha) {
  constexpr float begin = FightEffects::secondsToHit, fullyGrown = 0.16f;  // seconds
  if (attack.age < begin) return;
  const float growth = 0.75f + 0.25f * std::sqrt(Passed(attack.age, begin, fullyGrown));
  DrawStretched(screen, lastBurst, attack.targetMiddle, sizeOfLastBurst, growth * ScaleOf(attack),
                {.alpha = 0.95f * alpha * OpacityOf(attack),
                 .tint = attack.light,
                 .isMirrored = DirectionOf(attack) < 0});
}

// Returns where an attack hits. What falls and misses the target hits the ground where he has just
// stood.
Vec2 PlaceOfImpact(const FightEffects::Attack& attack) {
  const bool hasMissed = attack.force == 0 && attack.spread != Spread::WholeSide;
  if (attack.way != SpellWay::Falls || !hasMissed) return attack.hitPlace;
  return attack.targetMiddle + Vec2{-0.02f * DirectionOf(attack), -0.38f} * attack.fighterHeight;
}

// Returns the size of a picture that appears at the target since `begin`, as a part of its full
// size. It grows fast until the hit, and then slowly until it has faded.
float GrowthAtTarget(const FightEffects::Attack& attack, float begin) {
  // Pictures take longer to draw while they grow. So the largest, which covers a whole side, never
  // does, and if there are several at once, they stop at the hit.
  if (attack.spread == Spread::WholeSide) return 1;
  const float untilHit = 0.5f + 0.5f * Passed(attack.age, begin, FightEffects::secondsToHit);
  if (attack.spread == Spread::EachTarget) return untilHit;
  return untilHit +
         0.07f * Passed(attack.age, FightEffects::secondsToHit, FightEffects::secondsToEnd);
}

// Draws a picture of a skill that appears at the target.
void DrawAppearing(Screen& screen, const FightEffects::Attack& attack, const std::string& picture,
                   float alpha) {
  constexpr float begin = 0.06f, fullySeen = 0.08f;  // seconds
  if (attack.age < begin) return;
  const float clearness = Passed(attack.age, begin, fullySeen);
  // What touches the target is seen where it hits, and what surrounds him around his heart.
  const Vec2 center = attack.way == SpellWay::Touches ? attack.hitPlace : attack.targetMiddle;
  DrawStretched(screen, picture, center, SizeOfSpell(attack.skill, attack.spread),
                GrowthAtTarget(attack, begin) * ScaleOf(attack), LookOf(attack, alpha * clearness));
}

// Returns the direction in which a flying picture points, as a vector of the length 1.
Vec2 DirectionOfFlight(const FightEffects::Attack& attack) {
  const Vec2 way = PlaceOfImpact(attack) - attack.start;
  const float side = DirectionOf(attack);         // 1 to the right, -1 to the left
  float angle = std::atan2(way.y, side * way.x);  // in radians, above the horizon
  if (IsFlyingWeapon(attack.skill)) {
    // A weapon comes down in a shallow arc. It always points downwards by the same angle, whether
    // the enemy opposite the attacker is small or tall. Only the back rows need a steeper way:
    // towards all others, `towardsBackRow` is 0.
    constexpr float toSmallest = -0.07f, toTallest = 0.12f, downwards = 0.14f;
    const float towardsBackRow = angle - std::clamp(angle, toSmallest, toTallest);
    angle = towardsBackRow - downwards;
  }
  return {side * std::cos(angle), std::sin(angle)};
}

// Returns how far a flying weapon has sunk into the ground, which it only does if it has missed its
// target and hit the ground before him. Other weapons pass over his shoulder.
Vec2 WayIntoGround(const FightEffects::Attack& attack) {
  const Vec2 direction = DirectionOfFlight(attack);
  const bool isOnGround = attack.force == 0 && attack.hitPlace.y < attack.targetMiddle.y;
  if (!IsFlyingWeapon(attack.skill) || !isOnGround || direction.y > 0) return {};
  return direction * (0.14f * attack.fighterHeight);
}

// Returns by how many degrees a picture must be turned so that it points into this direction. It
// points to the right or, if it is mirrored, to the left.
float TurnTowards(Vec2 direction, float side) {
  return std::atan2(side * direction.y, side * direction.x) * degreesPerRadian;
}

// Returns how far something has flown from the attacker (0) to its target (1). `length` is the
// distance between them.
float PartOfFlight(const FightEffects::Attack& attack, float length) {
  constexpr float begin = 0.02f, hit = FightEffects::secondsToHit;  // seconds
  const float flown = Passed(attack.age, begin, hit);
  if (IsFlyingWeapon(attack.skill)) {
    // This is the way of its tip. At first, the grip is still in the attacker's hand, so the tip is
    // already ahead by the length of the weapon.
    const float weapon = 0.66f * attack.fighterHeight;
    const float ahead = std::min(0.9f, weapon / length);
    return ahead + (1 - ahead) * flown;
  }
  constexpr float start = 0.3f;  // Magic appears on its way, and not on the attacker.
  // After the hit it glides on a little, until it has faded.
  const float farthest = 0.14f * attack.fighterHeight / length;
  const float gliding = farthest * Passed(attack.age, hit, FightEffects::secondsToEnd);
  return start + (1 - start) * flown + gliding;
}

// Returns by how many degrees a flying picture is turned, so that it points to its target.
float TurnInFlight(const FightEffects::Attack& attack) {
  if (attack.spread == Spread::WholeSide) return 0;  // such as a wave, which stays level
  const float degrees = TurnTowards(DirectionOfFlight(attack), DirectionOf(attack));
  // A weapon always points in the direction of its trail. Other pictures stay level if the angle is
  // small, because turned ones take longer to draw.
  constexpr float smallAngle = 8;
  const bool staysLevel = !IsFlyingWeapon(attack.skill) && std::abs(degrees) <= smallAngle;
  return staysLevel ? 0 : degrees;
}

// Draws a picture of a skill that flies from the attacker to his target.
void DrawFlying(Screen& screen, const FightEffects::Attack& attack, const std::string& picture,
                float alpha) {
  constexpr float begin = 0.02f;  // seconds
  if (attack.age < begin) return;
  const Vec2 intoGround = WayIntoGround(attack);
  const Vec2 way = PlaceOfImpact(attack) + intoGround - attack.start;
  const Vec2 place = attack.start + way * PartOfFlight(attack, std::hypot(way.x, way.y));
  const float degrees = TurnInFlight(attack);
  // If a weapon sticks in the ground, its end isn't seen. The screen's lower edge is at 0.
  const float lowest = intoGround.y < 0 ? PlaceOfImpact(attack).y : 0;
  screen.PushClip({{0, lowest}, {screen.Size().x, screen.Size().y - lowest}});
  if (degrees != 0) screen.PushTurn(place, degrees);
  DrawStretched(screen, picture, place, SizeOfSpell(attack.skill, attack.spread), ScaleOf(attack),
                LookOf(attack, alpha));
  if (degrees != 0) screen.PopTurn();
  screen.PopClip();
}

// What a weapon does to the ground into which it falls, behind its blade and before it.
constexpr const char* struckGround = "drawing effects/struck-ground";
constexpr const char* struckSlabs = "drawing effects/struck-slabs";
constexpr Vec2 sizeOfStruckGround{120, 56};

// If a flying weapon has missed its target and sticks in the ground, draws the broken ground around
// the blade. `picture` is struckGround, behind the blade, or struckSlabs, in front of it.
void DrawStruckGround(Screen& screen, const FightEffects::Attack& attack, const char* picture,
                      float alpha) {
  constexpr float hit = FightEffects::secondsToHit, fullyGrown = 0.16f;  // seconds
  const bool isInGround = WayIntoGround(attack).y < 0;
  if (!isInGround || attack.age < hit) return;
  const float scale = ScaleOf(attack);
  const float growth = 0.7f + 0.3f * Passed(attack.age, hit, fullyGrown);
  constexpr float up = 4;  // The blade enters the ground a little below the picture's middle.
  DrawStretched(screen, picture, PlaceOfImpact(attack) + Vec2{0, up * scale}, sizeOfStruckGround,
                growth * scale, LookOf(attack, alpha));
}

// A ribbon shoots out of the attacker's weapon, and stays between him and his target until it has
// faded. In its picture, the weapon is on the left, and the target on the right.
constexpr float weaponInRibbon = 8.0f / 280, targetInRibbon = 224.0f / 280;  // parts of the width

// Returns how much of its way a ribbon has shot out of the weapon, from 0 to 1.
float GrowthOfRibbon(const FightEffects::Attack& attack) {
  constexpr float begin = 0.02f, hit = FightEffects::secondsToHit;  // seconds
  return attack.age < begin ? 0 : 0.4f + 0.6f * Passed(attack.age, begin, hit);
}

// Returns by which factor the picture of a ribbon is stretched to reach as far as this.
float StretchOfRibbon(const FightEffects::Attack& attack, Vec2 reach) {
  const float painted =
      (targetInRibbon - weaponInRibbon) * SizeOfSpell(attack.skill, attack.spread).x;
  return std::hypot(reach.x, reach.y) / painted;
}

// Draws a ribbon that begins at the attacker's weapon. `reach` leads from there to its other end.
// `stretch` is by which factors its picture is made longer and broader. In the picture, both ends
// are below the middle, by the part `lower` of its height.
void DrawRibbon(Screen& screen, const FightEffects::Attack& attack, const std::string& picture,
                Vec2 reach, Vec2 stretch, float lower, float alpha) {
  const Vec2 size = SizeOfSpell(attack.skill, attack.spread);
  const float side = DirectionOf(attack);  // 1 to the right, -1 to the left
  // Where the middle of the picture's width is, between both ends of the ribbon.
  const float partToMiddle = (0.5f - weaponInRibbon) / (targetInRibbon - weaponInRibbon);
  const Vec2 middle = attack.start + reach * partToMiddle;
  const Vec2 raised{0, lower * size.y * stretch.y};  // so that the ends are where they belong
  screen.PushTurn(middle, TurnTowards(reach, side));
  DrawStretched(screen, picture, middle + raised, size, stretch, LookOf(attack, alpha));
  screen.PopTurn();
}

// Draws a skill that is a ribbon, which shoots out of the weapon and then reaches to the target.
void DrawStream(Screen& screen, const FightEffects::Attack& attack, const std::string& picture,
                float alpha) {
  const float growth = GrowthOfRibbon(attack);
  if (growth == 0) return;
  const Vec2 reach = (PlaceOfImpact(attack) - attack.start) * growth;
  const float longer = StretchOfRibbon(attack, reach);
  const float broader = std::max(longer, 0.6f * ScaleOf(attack));  // A short one isn't too thin.
  // Such a ribbon can rise in an arc, so its picture has more room above both ends than below.
  constexpr float belowMiddle = 30.0f / 160;  // of the picture's height
  DrawRibbon(screen, attack, picture, reach, {longer, broader}, belowMiddle, alpha);
}

// Draws the trail of a flying weapon, from the attacker's hand to the weapon's guard, where its
// blade begins.
void DrawTrail(Screen& screen, const FightEffects::Attack& attack, const std::string& picture,
               float alpha) {
  const float growth = GrowthOfRibbon(attack), scale = ScaleOf(attack);
  constexpr float bladeInPicture = 66.0f / 280;  // its length, as a part of the picture's width
  const float blade = bladeInPicture * SizeOfSpell(attack.skill, attack.spread).x * scale;
  const Vec2 tip = PlaceOfImpact(attack) + WayIntoGround(attack);
  const Vec2 guard = tip - DirectionOfFlight(attack) * blade;
  const Vec2 way = guard - attack.start;
  const bool hasRoom = DirectionOf(attack) * way.x > 0;  // The guard is in front of the hand.
  if (growth == 0 || !hasRoom) return;
  const float longer = StretchOfRibbon(attack, way * growth);
  const float broader = std::min(scale, 3 * longer);  // A short trail is also narrow.
  DrawRibbon(screen, attack, picture, way * growth, {longer, broader}, /*lower=*/0, alpha);
}

// The direction from which things fall onto a target: from above, on the side of the attacker. This
// is for an attack to the right, and mirrored for one to the left.
constexpr Vec2 fromAbove{-0.45f, 0.89f};

// Draws a picture of a skill that falls onto its target, from above on the side of the attacker. It
// gets clearer on its way, and stops where it hits until it has faded.
void DrawFalling(Screen& screen, const FightEffects::Attack& attack, const std::string& picture,
                 float alpha) {
  constexpr float begin = 0.02f, hit = FightEffects::secondsToHit;  // seconds
  if (attack.age < begin) return;
  const float arrival = Passed(attack.age, begin, hit);  // from 0 to 1
  const Vec2 size = SizeOfSpell(attack.skill, attack.spread);
  const float scale = ScaleOf(attack);
  const Vec2 stillAway = fromAbove * (0.5f * attack.fighterHeight * (1 - arrival));
  // In the picture, the target is at the lower right, because a long tail needs room at the upper
  // left. So the middle of the picture is beside the target, by these parts of its size.
  constexpr Vec2 middleFromTarget{-0.16f, 0.2f};
  const Vec2 away = stillAway + middleFromTarget * size * scale;
  const float side = DirectionOf(attack);  // 1 to the right, -1 to the left
  DrawStretched(screen, picture, PlaceOfImpact(attack) + Vec2{side * away.x, away.y}, size, scale,
                LookOf(attack, alpha * arrival));
}

// One of the many things that rain down around the target of a skill, such as swords.
struct Drop {
  Vec2 landingPlace;   // where it reaches the ground
  float partFallen;    // how much of its way it has gone, from 0 to 1
  bool staysInGround;  // and sticks there; otherwise it falls again and again
  float scale;         // Those that are farther away are smaller.
};

constexpr int CountOfDrops(Spread spread) {
  return spread == Spread::OneTarget ? 22 : 14;
}

// Returns how much of its way a drop has gone. Each begins at another moment, by `chance`. Those
// that don't stay in the ground fall again and again.
float PartFallen(bool staysInGround, float chance, float age) {
  constexpr float secondsToFall = 0.2f;
  const float falls = age / secondsToFall;
  return staysInGround ? std::clamp(falls - 1.4f * chance, 0.0f, 1.0f)
                       : std::fmod(falls + chance, 1.0f);
}

// Returns how far on the right of the target a drop gets to the ground, as a part of his height.
// Those that stay there leave him free.
float PlaceOfDrop(bool staysInGround, float chance) {
  const float fromMiddle = chance - 0.5f;
  return staysInGround ? std::copysign(0.26f, fromMiddle) + 0.56f * fromMiddle : 1.1f * fromMiddle;
}

// Returns where one of the swords that rain down around a target is now. Every second one stays in
// the ground. The others fall again and again.
Drop DropAt(int number, const FightEffects::Attack& attack) {
  // From 0 to 1. The first ones are farthest away: higher on the screen, and smaller.
  const float nearness = (static_cast<float>(number) + 0.5f) / CountOfDrops(attack.spread);
  // At each target, Chance() gets other numbers, so that the swords fall in another way.
  const int numberForChance = number + std::abs(static_cast<int>(attack.targetMiddle.x));
  const bool staysInGround = number % 2 == 0;
  const Vec2 fromFeet{PlaceOfDrop(staysInGround, Chance(numberForChance, /*seed=*/0)),
                      0.5f * (1 - nearness) - 0.02f};
  return {.landingPlace =
              Vec2{attack.targetMiddle.x, attack.feetHeight} + fromFeet * attack.fighterHeight,
          .partFallen = PartFallen(staysInGround, Chance(numberForChance, /*seed=*/1), attack.age),
          .staysInGround = staysInGround,
          .scale = (0.75f + 0.65f * nearness) * ScaleOf(attack)};
}

// Draws a sword that rains down, or sticks in the ground. Its tip is where `drop` says.
void DrawDrop(Screen& screen, const FightEffects::Attack& attack, const Drop& drop, float alpha) {
  const bool isStuck = drop.staysInGround && drop.partFallen == 1;
  const char* kind = isStuck ? "stuck " : "falling ";
  const Vec2 size = isStuck ? Vec2{52, 78} : Vec2{104, 190};
  // Where the tip is in the picture, from its middle, as parts of its size.
  const Vec2 tipInPicture = isStuck ? Vec2{0.267f, -0.367f} : Vec2{0.417f, -0.445f};
  const Vec2 tipToMiddle = tipInPicture * size * (-1 * drop.scale);
  // While it falls, it gets clearer at first.
  const Vec2 stillAway = fromAbove * (1.1f * attack.fighterHeight * (1 - drop.partFallen));
  const float clearness = isStuck ? 1 : std::min(1.0f, 4 * drop.partFallen);
  const Vec2 middle = stillAway + tipToMiddle;  // from where it reaches the ground
  const float side = DirectionOf(attack);       // For an attack to the left, all is mirrored.
  DrawStretched(screen, kind + attack.skill, drop.landingPlace + Vec2{side * middle.x, middle.y},
                size, drop.scale, LookOf(attack, alpha * clearness));
}

// Lets swords rain down behind the target of a skill, until its light has faded.
void DrawRain(Screen& screen, const FightEffects::Attack& attack, float alpha) {
  for (int i = 0; i < CountOfDrops(attack.spread); ++i)
    DrawDrop(screen, attack, DropAt(i, attack), alpha);
}

// Draws a picture of a skill in the way in which it reaches its target. `kind` is "spell" for the
// part behind him, "spell-front" for the part in front of him, or "whole-spell" for both in one.
void DrawSpell(Screen& screen, const FightEffects::Attack& attack, std::string_view kind,
               float alpha) {
  // Of a flying weapon, the part in front is the weapon, and the part behind is its trail.
  const bool isTrail = IsFlyingWeapon(attack.skill) && kind == "spell";
  const auto draw = isTrail                         ? DrawTrail
                    : IsStream(attack.skill)        ? DrawStream
                    : attack.way == SpellWay::Flies ? DrawFlying
                    : attack.way == SpellWay::Falls ? DrawFalling
                                                    : DrawAppearing;
  draw(screen, attack, fmt::format("{} {}", kind, attack.skill), alpha);
}

// Draws the light of the hit on the ground, and the dust that it drives away from the target.
void DrawOnGround(Screen& screen, const FightEffects::Attack& attack, float alpha) {
  constexpr float begin = FightEffects::secondsToHit, end = FightEffects::secondsToEnd;  // seconds
  if (attack.age < begin) return;
  const Vec2 feet = attack.targetMiddle - Vec2{0, FightEffects::heartHeight * attack.fighterHeight};
  const float scale = ScaleOf(attack), opacity = alpha * OpacityOf(attack);
  const float brightness = 0.5f + 0.5f * attack.force;
  DrawStretched(screen, "hit-light", feet, {1.8f * usualHeight, 0.4f * usualHeight}, scale,
                {.alpha = opacity * brightness, .tint = attack.light});
  // The dust spreads fast at first, and then slower.
  const float spread = 0.35f + 0.8f * std::sqrt(Passed(attack.age, begin, end));
  DrawStretched(screen, "dust-ring", feet, {1.5f * usualHeight, 0.42f * usualHeight},
                scale * spread, {.alpha = 0.9f * opacity});
}

// Returns by which factor the flash of a hit is drawn larger than it is painted.
float ScaleOfFlash(const FightEffects::Attack& attack) {
  constexpr float begin = FightEffects::secondsToHit, settled = 0.2f;  // seconds
  const float outburst = 1.15f - 0.15f * Passed(attack.age, begin, settled);
  const float strength = 0.7f + 0.5f * attack.force;  // Strong blows have larger flashes.
  // At its end, it shrinks instead of fading. Otherwise, it would look like a smudge on a dark
  // body.
  const float shrinking = std::sqrt(OpacityOf(attack));
  return outburst * strength * shrinking * ScaleOf(attack);
}

// Draws a flash where a blow hits. It stays until the number of the damage has been read, so that
// one always sees what has thrown the target back.
void DrawFlash(Screen& screen, const FightEffects::Attack& attack, float alpha) {
  if (attack.age < FightEffects::secondsToHit) return;
  const Vec2 place = attack.flashPlace;
  const float scale = ScaleOfFlash(attack);
  const Screen::Look look{.alpha = alpha, .isMirrored = DirectionOf(attack) < 0};
  const std::string usualFlash = InLight(attack.light, "hit-flash");
  if (attack.spread == Spread::EachTarget) {
    // Several are hit at once. Their flashes are smaller, and none looks like the one beside it.
    const float chance = Chance(static_cast<int>(place.x), /*seed=*/0);  // from 0 to 1
    screen.PushTurn(place, 360 * chance);
    DrawStretched(screen, usualFlash, place, sizeOfFlash, scale * (0.6f + 0.3f * chance), look);
    screen.PopTurn();
  } else if (attack.targetFalls) {
    const std::string largeFlash = InLight(attack.light, "last-flash");
    DrawStretched(screen, largeFlash, place, sizeOfLastFlash, scale, look);
  } else {
    DrawStretched(screen, usualFlash, place, sizeOfFlash, scale, look);
  }
}

// A spark that flies away from a hit.
struct Spark {
  Vec2 place;
  float degrees;  // of its way
  float size;     // about 1
};

// Returns where a spark is, `age` seconds after a hit. The sparks fly back to the attacker, so that
// they don't cover the target. The air soon stops them, and they sink slowly.
Spark SparkAt(int number, const FightEffects::Attack& attack, float age) {
  // Two random numbers from 0 to 1, which are always the same for this spark.
  const float spread = Chance(number, /*seed=*/0), strength = Chance(number, /*seed=*/1);
  const float angle = 1.8f + 2 * spread;  // in radians; 0 is the blow's direction
  const float speed = (0.9f + 0.9f * strength) * attack.fighterHeight;  // units in a second
  const Vec2 launch{DirectionOf(attack) * std::cos(angle) * speed, std::sin(angle) * speed};
  // For how many seconds it has flown, if the air didn't brake it. It begins beside the flash, and
  // not in its middle.
  constexpr float besideFlash = 0.17f, braking = 0.14f;
  const float flown = besideFlash + braking * (1 - std::exp(-age / braking));
  const float sinking = 0.12f * attack.fighterHeight * age;
  return {.place = attack.flashPlace + launch * flown - Vec2{0, sinking},
          .degrees = std::atan2(launch.y, launch.x) * degreesPerRadian,
          .size = 0.7f + 0.6f * strength};
}

// Draws the sparks of a hit until its light has faded.
void DrawSparks(Screen& screen, const FightEffects::Attack& attack, float alpha) {
  const float age = attack.age - FightEffects::secondsToHit;
  if (age < 0) return;
  constexpr int sparks = 7;
  const std::string picture = InLight(attack.light, "spark");
  for (int i = 0; i < sparks; ++i) {
    const Spark spark = SparkAt(i, attack, age);
    screen.PushTurn(spark.place, spark.degrees);
    DrawStretched(screen, picture, spark.place, {30, 7.5f}, spark.size * ScaleOf(attack),
                  {.alpha = alpha * OpacityOf(attack)});
    screen.PopTurn();
  }
}

}  // namespace

// Begins to paint the pictures of a skill, its flash, and the burst with which its target may fall.
// The player will see them soon, and painting takes a moment.
void FightEffects::PrepareSpell(const std::string& skill, Spread spread, Color light) {
  Screen& screen = Stage::Get().screen;
  PaintedAs(InLight(light, "hit-rays"), sizeOfRays, screen);
  PaintedAs(InLight(light, "hit-flash"), sizeOfFlash, screen);
  PaintedAs(InLight(light, "last-flash"), sizeOfLastFlash, screen);
  PaintedAs(lastBurst, sizeOfLastBurst, screen);
  const Vec2 size = SizeOfSpell(skill, spread);
  if (spread == Spread::WholeSide) {
    PaintedAs("whole-spell " + skill, size, screen);
    return;
  }
  PaintedAs("spell " + skill, size, screen);
  PaintedAs("spell-front " + skill, size, screen);
  if (!IsFlyingWeapon(skill)) return;
  for (const char* picture : {struckGround, struckSlabs})
    PaintedAs(picture, sizeOfStruckGround, screen);
}

// Returns whether a skill stays behind the fighters with all its parts: what covers a whole side
// would hide those who stand there, and what flies to a friend would hit him in the face.
static bool IsAllBehind(const FightEffects::Attack& attack) {
  return attack.spread == Spread::WholeSide || (attack.isHelp && attack.way == SpellWay::Flies);
}

// Draws the part of a skill that is in front of its target, but only within these places.
static void DrawFrontWithin(std::initializer_list<Rect> places, Screen& screen,
                            const FightEffects::Attack& attack, float alpha) {
  for (const Rect& place : places) {
    screen.PushClip(place);
    DrawSpell(screen, attack, "spell-front", alpha);
    screen.PopClip();
  }
}

// Draws the part of a skill that is in front of its target. His name and his bars stay free, and so
// does the ground below them, where he can't be hit.
static void DrawFront(Screen& screen, const FightEffects::Attack& attack, float alpha) {
  const Vec2 size = screen.Size();
  const Rect name = attack.placeOfName();
  // The places around the name overlap with it by one unit, or a thin gap could be seen there. y
  // grows upwards.
  const float leftEdge = name.min.x + 1, rightEdge = name.Max().x - 1, top = name.Max().y - 1;
  const Rect above{{0, top}, {size.x, size.y - top}};
  const Rect left{{0, 0}, {leftEdge, top}}, right{{rightEdge, 0}, {size.x - rightEdge, top}};
  DrawFrontWithin({above, left, right}, screen, attack, alpha);
}

// Returns whether one sees the pictures of a skill. If an attacker's weapon has missed his target,
// there is nothing but the weapon.
static bool IsSkillSeen(const FightEffects::Attack& attack) {
  const bool hasMissed = attack.force == 0 && attack.way == SpellWay::Touches;
  return !attack.skill.empty() && !hasMissed;
}

// Draws what is behind the fighters. That is most of an attack, so that it doesn't hide them.
void FightEffects::DrawBehind(const Attack& attack, Screen& screen, float alpha) {
  const bool hits = attack.force > 0, isAllBehind = IsAllBehind(attack);
  if (hits) DrawOnGround(screen, attack, alpha);
  if (hits && !attack.isHelp) DrawRays(screen, attack, alpha);
  if (attack.targetFalls) DrawLastBurst(screen, attack, alpha);
  if (IsSkillSeen(attack)) DrawSpell(screen, attack, isAllBehind ? "whole-spell" : "spell", alpha);
  if (IsRain(attack.skill)) DrawRain(screen, attack, alpha);
  // The front part of a skill leaves out the target's name (DrawFront). If it is large, one would
  // see a hole there, so what is missing is drawn here, behind the name.
  const bool isLarge = attack.way == SpellWay::Appears || IsFlyingWeapon(attack.skill);
  if (isLarge && !isAllBehind) DrawFrontWithin({attack.placeOfName()}, screen, attack, alpha);
}

// Draws what is in front of the fighters: the cut of a weapon, or the front part of a skill.
void FightEffects::DrawInFront(const Attack& attack, Screen& screen, float alpha) {
  if (!attack.cutPicture.empty()) DrawCut(screen, attack, alpha);
  if (!IsSkillSeen(attack) || IsAllBehind(attack)) return;
  // Flying magic only comes to the front when it hits, so that it doesn't cover the attacker. A
  // flying weapon is always in front.
  const bool isFlyingMagic = attack.way == SpellWay::Flies && !IsFlyingWeapon(attack.skill);
  const bool hasHit = attack.age >= secondsToHit && attack.force > 0;
  if (isFlyingMagic && !hasHit) return;
  DrawStruckGround(screen, attack, struckGround, alpha);
  DrawFront(screen, attack, alpha);
  DrawStruckGround(screen, attack, struckSlabs, alpha);
}

void FightEffects::DrawLight(const Attack& attack, Screen& screen, float alpha) {
  if (attack.force == 0 || attack.isHelp) return;
  DrawFlash(screen, attack, alpha);
  DrawSparks(screen, attack, alpha);
}

// Draws one part of all attacks. There are three such objects: behind the fighters, in front of
// them, and above all. Each draws the part that belongs there.
void FightEffects::OnDraw(Screen& screen, float alpha) {
  const auto draw = part == Part::Behind    ? DrawBehind
                    : part == Part::InFront ? DrawInFront
                                            : DrawLight;
  // Nothing is drawn on the paper with the log. Its torn edge begins a little below the stage.
  constexpr float toPaper = 6;
  const float lowest = Object().ScreenRect().min.y - toPaper;
  screen.PushClip({{0, lowest}, {screen.Size().x, screen.Size().y - lowest}});
  for (const Attack& attack : attacks) draw(attack, screen, alpha);
  screen.PopClip();
}
