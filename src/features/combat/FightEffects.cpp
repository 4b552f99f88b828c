#include "features/combat/FightEffects.h"

#include <fmt/format.h>

#include "engine/Stage.h"
#include "features/combat/effectparts.h"
#include "theme/Drawing.h"

void FightEffects::Clear() {
  strokes.clear();
  for (SceneObject* effect : Object().Children()) {
    effect->SetActive(false);  // or it would still be seen in this frame
    effect->Destroy();
  }
}

// Lets all attacks go on. In the moment in which one reaches its target, its `hit` is called.
void FightEffects::OnFrame(float seconds) {
  if (strokes.empty()) return;
  std::vector<Callback<>> hits;  // called later, because they may begin new strokes
  for (Stroke& stroke : strokes) {
    const bool wasOnItsWay = stroke.age < flight;
    stroke.age += seconds;
    if (wasOnItsWay && stroke.age >= flight) hits.push_back(std::move(stroke.hit));
  }
  for (const Callback<>& hit : hits) hit();
  std::erase_if(strokes, [](const Stroke& stroke) { return stroke.age > numberGone; });
  Object().Redraw();
}

namespace {

constexpr float usualTarget = FightEffects::usualTarget;
constexpr float degreesPerRadian = 57.3f;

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
  return size * usualTarget;
}

// Returns how much of the time from `begin` to `end` has passed, from 0 to 1. All these times are
// in seconds since the attack began.
float Passed(float age, float begin, float end) {
  return std::clamp((age - begin) / (end - begin), 0.0f, 1.0f);
}

// Returns how much is left of the light of a hit: all of it until the number of the blow fades.
float RestOfHit(const FightEffects::Stroke& stroke) {
  return 1 - Passed(stroke.age, FightEffects::numberFades, FightEffects::numberGone);
}

// Returns 1 if the attack goes to the right, and -1 if to the left.
float DirectionOf(const FightEffects::Stroke& stroke) {
  return stroke.from.x < stroke.to.x ? 1.0f : -1.0f;
}

// Draws the cut of the attacker's blade. Until the hit, it swings into the target: it moves
// forwards, turns down and grows. Then it does the same slowly, until the number fades.
void DrawCut(Screen& screen, const FightEffects::Stroke& stroke, float alpha) {
  constexpr float begin = 0.03f, hit = FightEffects::flight;  // seconds
  if (stroke.age < begin) return;
  const float swing = Passed(stroke.age, begin, hit);
  const float later = Passed(stroke.age, hit, FightEffects::numberGone);
  // Who steps aside isn't cut: the blade ends before him.
  const float missed = stroke.force == 0 ? 0.3f : 0;
  // 0 is the middle of the target.
  const float forwards = -0.28f + 0.24f * swing + 0.08f * later - missed;
  const float degrees = 34 - 62 * swing - 10 * later;
  const float growth = 0.7f + 0.3f * swing + 0.08f * later;
  const float strength = 0.7f + 0.3f * stroke.force;  // Strong blows have larger cuts.
  const float side = DirectionOf(stroke);
  constexpr float lower = 0.09f;  // than the heart, so that his face stays free
  const Vec2 center = stroke.contact + Vec2{side * forwards, -lower} * stroke.size;
  constexpr Vec2 size{0.47f * usualTarget, 0.76f * usualTarget};
  screen.PushTurn(center, side * degrees);
  DrawStretched(screen, stroke.cut, center, size, growth * strength * stroke.size / usualTarget,
                {.alpha = alpha * RestOfHit(stroke), .isMirrored = side < 0});
  screen.PopTurn();
}

constexpr Vec2 sizeOfRays{1.6f * usualTarget, 1.6f * usualTarget};
constexpr Vec2 sizeOfFlash{0.4f * usualTarget, 0.4f * usualTarget};
constexpr Vec2 sizeOfLastFlash{0.75f * usualTarget, 0.75f * usualTarget};

// Returns the name of a picture of a blow's flash in its own colour, such as the "spark" of a green
// one.
std::string InLight(Color light, std::string_view picture) {
  return fmt::format("in-light {} {}", HexOf(light), picture);
}

// Draws the rays that a blow drives out behind its target, so that they don't hide his face.
void DrawRays(Screen& screen, const FightEffects::Stroke& stroke, float alpha) {
  constexpr float begin = FightEffects::flight, grown = 0.15f;  // seconds
  if (stroke.age < begin) return;
  const float growth = 0.5f + 0.5f * std::sqrt(Passed(stroke.age, begin, grown));
  DrawStretched(screen, InLight(stroke.light, "hit-rays"), stroke.flash, sizeOfRays,
                growth * (0.75f + 0.35f * stroke.force) * stroke.size / usualTarget,
                {.alpha = alpha * RestOfHit(stroke), .isMirrored = DirectionOf(stroke) < 0});
}

constexpr const char* lastBurst = "drawing effects/last-burst";
constexpr Vec2 sizeOfLastBurst{2.1f * usualTarget, 2.1f * usualTarget};

// Draws the light that bursts out behind a target who falls, and the ring of ink around it.
void DrawLastBurst(Screen& screen, const FightEffects::Stroke& stroke, float alpha) {
  constexpr float begin = FightEffects::flight, grown = 0.16f;  // seconds
  if (stroke.age < begin) return;
  const float growth = 0.75f + 0.25f * std::sqrt(Passed(stroke.age, begin, grown));
  DrawStretched(screen, lastBurst, stroke.to, sizeOfLastBurst, growth * stroke.size / usualTarget,
                {.alpha = 0.95f * alpha * RestOfHit(stroke),
                 .tint = stroke.light,
                 .isMirrored = DirectionOf(stroke) < 0});
}

// Returns where an attack hits. What falls and misses the target hits the ground where he has just
// stood.
Vec2 ContactOf(const FightEffects::Stroke& stroke) {
  const bool hasMissed = stroke.force == 0 && stroke.spread != Spread::WholeSide;
  if (stroke.way != SpellWay::Falls || !hasMissed) return stroke.contact;
  return stroke.to + Vec2{-0.02f * DirectionOf(stroke), -0.38f} * stroke.size;
}

// Draws a picture of a skill that appears at the target. It grows fast until the hit, and then
// slowly until it has faded. Several of them only grow until the hit, and one that covers a whole
// side doesn't grow at all, or the frames would take too long.
void DrawAppearing(Screen& screen, const FightEffects::Stroke& stroke, const std::string& picture,
                   float alpha) {
  constexpr float begin = 0.06f, clear = 0.08f, hit = FightEffects::flight;  // seconds
  if (stroke.age < begin) return;
  const float arrival = Passed(stroke.age, begin, hit);
  const float later =
      stroke.spread == Spread::OneTarget ? Passed(stroke.age, hit, FightEffects::numberGone) : 0;
  const float opacity = Passed(stroke.age, begin, clear) * RestOfHit(stroke);
  const float growth =
      stroke.spread == Spread::WholeSide ? 1 : 0.5f + 0.5f * arrival + 0.07f * later;
  // The attacker's own blow is where it hits. All else grows around the place of the target.
  const Vec2 place = stroke.way == SpellWay::Touches ? stroke.contact : stroke.to;
  DrawStretched(screen, picture, place, SizeOfSpell(stroke.skill, stroke.spread),
                growth * stroke.size / usualTarget,
                {.alpha = alpha * opacity, .isMirrored = DirectionOf(stroke) < 0});
}

// Returns in which direction what flies to its target points, with the length 1. A weapon comes in
// a shallow arc from above the attacker's hand, so it points a little downwards. This angle is the
// same for small and tall enemies opposite him, but not for those in the back row.
Vec2 DirectionOfFlight(const FightEffects::Stroke& stroke) {
  const Vec2 way = ContactOf(stroke) - stroke.from;
  const float side = DirectionOf(stroke);
  float angle = std::atan2(way.y, side * way.x);  // in radians, above the horizon
  if (IsFlyingWeapon(stroke.skill)) {
    constexpr float toSmallest = -0.07f, toTallest = 0.12f, downwards = 0.14f;
    angle -= std::clamp(angle, toSmallest, toTallest) + downwards;
  }
  return {side * std::cos(angle), std::sin(angle)};
}

// Returns how far a weapon has sunk into the ground before somebody whom it has missed. Those that
// pass over his shoulder don't.
Vec2 WayIntoGround(const FightEffects::Stroke& stroke) {
  const Vec2 direction = DirectionOfFlight(stroke);
  const bool isOnGround = stroke.force == 0 && stroke.contact.y < stroke.to.y;
  if (!IsFlyingWeapon(stroke.skill) || !isOnGround || direction.y > 0) return {};
  return direction * (0.14f * stroke.size);
}

// Returns by how many degrees a picture must be turned so that it points into this direction. It
// points to the right or, if it is mirrored, to the left.
float TurnTowards(Vec2 direction, float side) {
  return std::atan2(side * direction.y, side * direction.x) * degreesPerRadian;
}

// Returns how far what flies has come: 0 is the attacker, and 1 is its target. `length` is that of
// the whole way.
float PartOfFlight(const FightEffects::Stroke& stroke, float length) {
  constexpr float begin = 0.02f, hit = FightEffects::flight;  // seconds
  const float flown = Passed(stroke.age, begin, hit);
  if (IsFlyingWeapon(stroke.skill)) {
    const float weapon = 0.66f * stroke.size;  // At first, its grip is still at the hand.
    const float start = std::min(0.9f, weapon / length);
    return start + (1 - start) * flown;
  }
  constexpr float start = 0.3f;
  // After the hit it glides on a little, until the number fades.
  const float gliding = Passed(stroke.age, hit, FightEffects::numberGone);
  return start + (1 - start) * flown + 0.14f * stroke.size / length * gliding;
}

// Returns by how many degrees the picture of something that flies is turned. What covers a whole
// side, such as a wave, stays level.
float TurnInFlight(const FightEffects::Stroke& stroke) {
  if (stroke.spread == Spread::WholeSide) return 0;
  const float degrees = TurnTowards(DirectionOfFlight(stroke), DirectionOf(stroke));
  // A turned picture takes longer to draw, so small angles don't count, unless they would be seen
  // beside the trail of a weapon.
  const float smallest = IsFlyingWeapon(stroke.skill) ? 0 : 8;
  return std::abs(degrees) > smallest ? degrees : 0;
}

// Draws a picture of a skill that flies from the attacker to his target.
void DrawFlying(Screen& screen, const FightEffects::Stroke& stroke, const std::string& picture,
                float alpha) {
  constexpr float begin = 0.02f;  // seconds
  if (stroke.age < begin) return;
  const Vec2 intoGround = WayIntoGround(stroke);
  const Vec2 way = ContactOf(stroke) + intoGround - stroke.from;
  const Vec2 place = stroke.from + way * PartOfFlight(stroke, std::hypot(way.x, way.y));
  const float degrees = TurnInFlight(stroke);
  const float lowest = intoGround.y < 0 ? ContactOf(stroke).y : 0;  // What is below isn't seen.
  screen.PushClip({{0, lowest}, {screen.Size().x, screen.Size().y - lowest}});
  if (degrees != 0) screen.PushTurn(place, degrees);
  DrawStretched(screen, picture, place, SizeOfSpell(stroke.skill, stroke.spread),
                stroke.size / usualTarget,
                {.alpha = alpha * RestOfHit(stroke), .isMirrored = DirectionOf(stroke) < 0});
  if (degrees != 0) screen.PopTurn();
  screen.PopClip();
}

// What a weapon does to the ground into which it falls, behind its blade and before it.
constexpr const char* struckGround = "drawing effects/struck-ground";
constexpr const char* struckSlabs = "drawing effects/struck-slabs";
constexpr Vec2 sizeOfStruckGround{120, 56};

// Draws one of these two pictures if a weapon has missed its target and sticks in the ground. They
// hide where the blade ends.
void DrawStruckGround(Screen& screen, const FightEffects::Stroke& stroke, const char* picture,
                      float alpha) {
  constexpr float hit = FightEffects::flight, grown = 0.16f;  // seconds
  const bool isInGround = WayIntoGround(stroke).y < 0;
  if (!isInGround || stroke.age < hit) return;
  constexpr float upToMiddle = 4;  // of the picture, from where the blade ends
  const float scale = stroke.size / usualTarget;
  const float growth = 0.7f + 0.3f * Passed(stroke.age, hit, grown);
  DrawStretched(screen, picture, ContactOf(stroke) + Vec2{0, upToMiddle * scale},
                sizeOfStruckGround, growth * scale,
                {.alpha = alpha * RestOfHit(stroke), .isMirrored = DirectionOf(stroke) < 0});
}

// A ribbon shoots out of the attacker's weapon, and stays between him and his target until the
// number fades. In its picture, the weapon is on the left, and the target on the right.
constexpr float weaponInRibbon = 8.0f / 280, targetInRibbon = 224.0f / 280;  // parts of the width

// Returns how much of its way a ribbon has shot out of the weapon, from 0 to 1.
float GrowthOfRibbon(const FightEffects::Stroke& stroke) {
  constexpr float begin = 0.02f, hit = FightEffects::flight;  // seconds
  return stroke.age < begin ? 0 : 0.4f + 0.6f * Passed(stroke.age, begin, hit);
}

// Returns by which factor the picture of a ribbon is stretched to reach as far as this.
float StretchOfRibbon(const FightEffects::Stroke& stroke, Vec2 reach) {
  const float painted =
      (targetInRibbon - weaponInRibbon) * SizeOfSpell(stroke.skill, stroke.spread).x;
  return std::hypot(reach.x, reach.y) / painted;
}

// Draws a ribbon that reaches so far from the attacker's weapon. `lower` is how much lower than the
// middle of its picture it is there, as a part of the height.
void DrawRibbon(Screen& screen, const FightEffects::Stroke& stroke, const std::string& picture,
                Vec2 reach, Vec2 stretch, float lower, float alpha) {
  const Vec2 size = SizeOfSpell(stroke.skill, stroke.spread);
  const float side = DirectionOf(stroke);
  const float partToMiddle = (0.5f - weaponInRibbon) / (targetInRibbon - weaponInRibbon);
  const Vec2 middle = stroke.from + reach * partToMiddle;
  screen.PushTurn(middle, TurnTowards(reach, side));
  DrawStretched(screen, picture, middle + Vec2{0, lower * size.y * stretch.y}, size, stretch,
                {.alpha = alpha * RestOfHit(stroke), .isMirrored = side < 0});
  screen.PopTurn();
}

// Draws a skill that is a ribbon. It rises from the weapon or sags, so its picture has more room
// above than below.
void DrawStream(Screen& screen, const FightEffects::Stroke& stroke, const std::string& picture,
                float alpha) {
  const float growth = GrowthOfRibbon(stroke);
  if (growth == 0) return;
  const Vec2 reach = (ContactOf(stroke) - stroke.from) * growth;
  const float longer = StretchOfRibbon(stroke, reach);
  const float leastBreadth = 0.6f * stroke.size / usualTarget;  // or it would be too thin
  DrawRibbon(screen, stroke, picture, reach, {longer, std::max(longer, leastBreadth)},
             /*lower=*/30.0f / 160, alpha);
}

// Draws the trail of a flying weapon, from the attacker's hand to its guard.
void DrawTrail(Screen& screen, const FightEffects::Stroke& stroke, const std::string& picture,
               float alpha) {
  const float growth = GrowthOfRibbon(stroke), usual = stroke.size / usualTarget;
  const float blade = 66.0f / 280 * SizeOfSpell(stroke.skill, stroke.spread).x * usual;
  const Vec2 tip = ContactOf(stroke) + WayIntoGround(stroke);
  const Vec2 way = tip - DirectionOfFlight(stroke) * blade - stroke.from;
  const bool isWeaponLonger = DirectionOf(stroke) * way.x <= 0;  // than its way
  if (growth == 0 || isWeaponLonger) return;
  const float longer = StretchOfRibbon(stroke, way * growth);
  // A short trail is narrow, so that it still looks like a stroke.
  DrawRibbon(screen, stroke, picture, way * growth, {longer, std::min(usual, 3 * longer)},
             /*lower=*/0, alpha);
}

// Draws a picture of a skill that falls onto its target, from above on the side of the attacker. It
// gets clearer on its way, stops where it hits, and fades together with the number.
void DrawFalling(Screen& screen, const FightEffects::Stroke& stroke, const std::string& picture,
                 float alpha) {
  constexpr float begin = 0.02f, hit = FightEffects::flight;  // seconds
  if (stroke.age < begin) return;
  const float arrival = Passed(stroke.age, begin, hit), side = DirectionOf(stroke);
  constexpr Vec2 backUp{-0.45f, 0.89f};  // where it comes from, 63 degrees above the ground
  const Vec2 fromTarget = backUp * (0.5f * stroke.size * (1 - arrival));
  const Vec2 size = SizeOfSpell(stroke.skill, stroke.spread);
  const float scale = stroke.size / usualTarget;
  // In the picture, the target is at the lower right, so that there is room for a long tail.
  constexpr Vec2 middleFromTarget{-0.16f, 0.2f};  // as parts of the picture's size
  const Vec2 away = fromTarget + middleFromTarget * size * scale;
  DrawStretched(screen, picture, ContactOf(stroke) + Vec2{side * away.x, away.y}, size, scale,
                {.alpha = alpha * arrival * RestOfHit(stroke), .isMirrored = side < 0});
}

// One of the many things that rain down around the target of a skill, such as swords.
struct Drop {
  Vec2 ground;  // where it gets to
  float way;    // how much of its way it has gone, from 0 to 1
  bool stays;   // and sticks in the ground
  float size;   // Those that are farther away are smaller.
};

constexpr int CountOfDrops(Spread spread) {
  return spread == Spread::OneTarget ? 22 : 14;
}

// Returns how much of its way a drop has gone. Each begins at another moment, by `chance`. Those
// that don't stay in the ground fall again and again.
float WayOfDrop(bool stays, float chance, float age) {
  constexpr float secondsToFall = 0.2f;
  const float falls = age / secondsToFall;
  return stays ? std::clamp(falls - 1.4f * chance, 0.0f, 1.0f) : std::fmod(falls + chance, 1.0f);
}

// Returns how far on the right of the target a drop gets to the ground, as a part of his height.
// Those that stay there leave him free.
float PlaceOfDrop(bool stays, float chance) {
  const float fromMiddle = chance - 0.5f;
  return stays ? std::copysign(0.26f, fromMiddle) + 0.56f * fromMiddle : 1.1f * fromMiddle;
}

// Returns one of the things that rain down, as it is now. The first ones are farthest away, and
// every second stays in the ground.
Drop DropAt(int number, const FightEffects::Stroke& stroke) {
  const float nearness = (static_cast<float>(number) + 0.5f) / CountOfDrops(stroke.spread);
  const int seed = number + std::abs(static_cast<int>(stroke.to.x));  // differs at each target
  const bool stays = number % 2 == 0;
  const Vec2 fromFeet{PlaceOfDrop(stays, Chance(seed, 0.618f)), 0.5f * (1 - nearness) - 0.02f};
  return {.ground = Vec2{stroke.to.x, stroke.ground} + fromFeet * stroke.size,
          .way = WayOfDrop(stays, Chance(seed, 0.37f), stroke.age),
          .stays = stays,
          .size = (0.75f + 0.65f * nearness) * stroke.size / usualTarget};
}

// Lets swords rain down behind the target until the number fades.
void DrawRain(Screen& screen, const FightEffects::Stroke& stroke, float alpha) {
  constexpr Vec2 fallingSize{104, 190}, stuckSize{52, 78};
  // Where the tip is in the two pictures, measured from their middles.
  constexpr Vec2 fallingTip{0.417f, -0.445f}, stuckTip{0.267f, -0.367f};
  constexpr float height = 1.1f;  // from which they are seen, as a part of the target's size
  const float side = DirectionOf(stroke);
  for (int i = 0; i < CountOfDrops(stroke.spread); ++i) {
    const Drop drop = DropAt(i, stroke);
    const bool isStuck = drop.stays && drop.way == 1;
    const Vec2 size = isStuck ? stuckSize : fallingSize;
    const Vec2 fromTip = (isStuck ? stuckTip : fallingTip) * size * Vec2{-side, -1} * drop.size;
    // It comes from above, on the side of the attacker.
    const Vec2 up = Vec2{-0.45f * side, 0.89f} * (height * (1 - drop.way) * stroke.size);
    const float seen = isStuck ? 1 : std::min(1.0f, 4 * drop.way);
    DrawStretched(screen, (isStuck ? "stuck " : "falling ") + stroke.skill,
                  drop.ground + up + fromTip, size, drop.size,
                  {.alpha = alpha * RestOfHit(stroke) * seen, .isMirrored = side < 0});
  }
}

// Draws one of the pictures of a skill: "spell", "spell-front" or "whole-spell". Behind a flying
// weapon is its trail.
void DrawSpell(Screen& screen, const FightEffects::Stroke& stroke, std::string_view kind,
               float alpha) {
  const bool isTrail = IsFlyingWeapon(stroke.skill) && kind == "spell";
  const auto draw = isTrail                         ? DrawTrail
                    : IsStream(stroke.skill)        ? DrawStream
                    : stroke.way == SpellWay::Flies ? DrawFlying
                    : stroke.way == SpellWay::Falls ? DrawFalling
                                                    : DrawAppearing;
  draw(screen, stroke, fmt::format("{} {}", kind, stroke.skill), alpha);
}

// Draws the light of the hit on the ground, and the dust that it drives away from the target.
void DrawOnGround(Screen& screen, const FightEffects::Stroke& stroke, float alpha) {
  constexpr float begin = FightEffects::flight, end = FightEffects::numberGone;  // seconds
  if (stroke.age < begin) return;
  const Vec2 feet = stroke.to - Vec2{0, FightEffects::heart * stroke.size};
  const float scale = stroke.size / usualTarget, rest = RestOfHit(stroke);
  const float brightness = 0.5f + 0.5f * stroke.force;
  DrawStretched(screen, "hit-light", feet, {1.8f * usualTarget, 0.4f * usualTarget}, scale,
                {.alpha = alpha * rest * brightness, .tint = stroke.light});
  // The dust spreads fast at first, and then slower.
  const float spread = 0.35f + 0.8f * std::sqrt(Passed(stroke.age, begin, end));
  DrawStretched(screen, "dust-ring", feet, {1.5f * usualTarget, 0.42f * usualTarget},
                scale * spread, {.alpha = alpha * rest * 0.9f});
}

// Draws a flash where the blow hits, on the side of the attacker. It is largest in this moment, and
// stays bright until the number fades, so that one always sees what has thrown the target back. If
// he falls, it is much larger, unless several are hit at once.
void DrawFlash(Screen& screen, const FightEffects::Stroke& stroke, float alpha) {
  constexpr float begin = FightEffects::flight, settled = 0.2f;  // seconds
  if (stroke.age < begin) return;
  const float strength = 0.7f + 0.5f * stroke.force;  // Strong blows have larger flashes.
  const float outburst = 1.15f - 0.15f * Passed(stroke.age, begin, settled);
  const Vec2 place = stroke.flash;
  // If several are hit at once, their flashes are smaller, and none looks like the one beside it.
  const bool isOneOfSeveral = stroke.spread == Spread::EachTarget;
  const bool isLarge = stroke.isLast && !isOneOfSeveral;
  const float chance = Chance(static_cast<int>(place.x), 0.618f);
  const float part = isOneOfSeveral ? 0.6f + 0.3f * chance : 1;
  if (isOneOfSeveral) screen.PushTurn(place, 360 * chance);
  // It shrinks at last, since pale light would look like a smudge on a dark body.
  DrawStretched(
      screen, InLight(stroke.light, isLarge ? "last-flash" : "hit-flash"), place,
      isLarge ? sizeOfLastFlash : sizeOfFlash,
      outburst * std::sqrt(RestOfHit(stroke)) * strength * part * stroke.size / usualTarget,
      {.alpha = alpha, .isMirrored = DirectionOf(stroke) < 0});
  if (isOneOfSeveral) screen.PopTurn();
}

// A spark that flies away from a hit.
struct Spark {
  Vec2 place;
  float degrees;  // of its way
  float size;     // about 1
};

// Returns one of the sparks of a hit, `age` seconds after it. They fly back to the attacker, so
// that they don't cover the target, and soon hang in the air. Each number has another spark.
Spark SparkAt(int number, const FightEffects::Stroke& stroke, float age) {
  const float spread = Chance(number, 0.618f), chance = Chance(number, 0.37f);  // from 0 to 1
  const float angle = 1.8f + 2 * spread;  // in radians; 0 is the blow's direction
  const float speed = (0.9f + 0.9f * chance) * stroke.size;  // units in a second
  const Vec2 launch{DirectionOf(stroke) * std::cos(angle) * speed, std::sin(angle) * speed};
  constexpr float aroundFlash = 0.17f;  // It begins so far on its way.
  constexpr float braking = 0.14f;      // The air stops it in about so many seconds.
  const float flown = aroundFlash + braking * (1 - std::exp(-age / braking));
  const float sinking = 0.12f * stroke.size * age;
  return {.place = stroke.flash + launch * flown - Vec2{0, sinking},
          .degrees = std::atan2(launch.y, launch.x) * degreesPerRadian,
          .size = 0.7f + 0.6f * chance};
}

// Draws the sparks of a hit until the number fades.
void DrawSparks(Screen& screen, const FightEffects::Stroke& stroke, float alpha) {
  const float age = stroke.age - FightEffects::flight;
  if (age < 0) return;
  constexpr int sparks = 7;
  const std::string picture = InLight(stroke.light, "spark");
  for (int i = 0; i < sparks; ++i) {
    const Spark spark = SparkAt(i, stroke, age);
    screen.PushTurn(spark.place, spark.degrees);
    DrawStretched(screen, picture, spark.place, {30, 7.5f}, spark.size * stroke.size / usualTarget,
                  {.alpha = alpha * RestOfHit(stroke)});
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
static bool IsAllBehind(const FightEffects::Stroke& stroke) {
  return stroke.spread == Spread::WholeSide || (stroke.isHelp && stroke.way == SpellWay::Flies);
}

// Draws the part of a skill that is in front of its target, but only within these places.
static void DrawFrontWithin(std::initializer_list<Rect> places, Screen& screen,
                            const FightEffects::Stroke& stroke, float alpha) {
  for (const Rect& place : places) {
    screen.PushClip(place);
    DrawSpell(screen, stroke, "spell-front", alpha);
    screen.PopClip();
  }
}

// Draws the part of a skill that is in front of its target, but neither on his name and his bars
// nor below them, where he can't be hit.
static void DrawFront(Screen& screen, const FightEffects::Stroke& stroke, float alpha) {
  constexpr Vec2 edge{1, 1};  // is covered, or a thin gap would stay free beside the name
  const Vec2 size = screen.Size();
  const Rect name = stroke.findName();
  const Vec2 first = name.min + edge, last = name.Max() - edge;
  const Rect above{{0, last.y}, {size.x, size.y - last.y}};
  const Rect left{{0, 0}, {first.x, last.y}}, right{{last.x, 0}, {size.x - last.x, last.y}};
  DrawFrontWithin({above, left, right}, screen, stroke, alpha);
}

// Returns whether one sees the pictures of a skill. If an attacker's weapon has missed his target,
// there is nothing but the weapon.
static bool IsSkillSeen(const FightEffects::Stroke& stroke) {
  const bool hasMissed = stroke.force == 0 && stroke.way == SpellWay::Touches;
  return !stroke.skill.empty() && !hasMissed;
}

// Most of an attack is drawn behind the fighters, so that both stay visible.
void FightEffects::DrawBehind(const Stroke& stroke, Screen& screen, float alpha) {
  const bool hasHit = stroke.force > 0, isAllBehind = IsAllBehind(stroke);
  if (hasHit) DrawOnGround(screen, stroke, alpha);
  if (hasHit && !stroke.isHelp) DrawRays(screen, stroke, alpha);
  if (stroke.isLast) DrawLastBurst(screen, stroke, alpha);
  if (IsSkillSeen(stroke)) DrawSpell(screen, stroke, isAllBehind ? "whole-spell" : "spell", alpha);
  if (IsRain(stroke.skill)) DrawRain(screen, stroke, alpha);
  const bool isLarge = stroke.way == SpellWay::Appears || IsFlyingWeapon(stroke.skill);
  if (isLarge && !isAllBehind) DrawFrontWithin({stroke.findName()}, screen, stroke, alpha);
}

void FightEffects::DrawBefore(const Stroke& stroke, Screen& screen, float alpha) {
  if (!stroke.cut.empty()) DrawCut(screen, stroke, alpha);
  // What flies is behind everybody until it hits, so that it doesn't cover the attacker. If it
  // misses the target, it stays there. Only a weapon is always in front.
  const bool hasHit = stroke.age >= flight && stroke.force > 0;
  const bool isHidden = stroke.way == SpellWay::Flies && !hasHit && !IsFlyingWeapon(stroke.skill);
  const bool isBehind = IsAllBehind(stroke) || isHidden;
  const bool hasFront = IsSkillSeen(stroke) && !isBehind;
  if (!hasFront) return;
  DrawStruckGround(screen, stroke, struckGround, alpha);
  DrawFront(screen, stroke, alpha);
  DrawStruckGround(screen, stroke, struckSlabs, alpha);
}

void FightEffects::DrawLight(const Stroke& stroke, Screen& screen, float alpha) {
  if (stroke.force == 0 || stroke.isHelp) return;
  DrawFlash(screen, stroke, alpha);
  DrawSparks(screen, stroke, alpha);
}

void FightEffects::OnDraw(Screen& screen, float alpha) {
  const auto draw = part == Part::Behind   ? DrawBehind
                    : part == Part::Before ? DrawBefore
                                           : DrawLight;
  // A little below the stage is the torn edge of the paper with the log.
  constexpr float toPaper = 6;
  const float foot = Object().ScreenRect().min.y - toPaper;
  screen.PushClip({{0, foot}, {screen.Size().x, screen.Size().y - foot}});
  for (const Stroke& stroke : strokes) draw(stroke, screen, alpha);
  screen.PopClip();
}
