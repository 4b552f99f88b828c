#include "features/combat/FighterStance.h"

#include <algorithm>

#include "theme/FighterPictures.h"

// Returns where a point of a fighter's picture is while he leans forwards, which turns it around
// his feet. `point` is in parts of his height.
static Vec2 WhileLeaning(const FighterStance& stance, Vec2 point, float degrees) {
  const Vec2 leaning = Turned(point * stance.height, /*around=*/{}, -degrees);
  return {stance.facing * leaning.x, leaning.y};
}

// Returns where such a point is when a blow has thrown him back.
static Vec2 WhenThrownBack(const FighterStance& stance, Vec2 point) {
  const float thrown = 0.11f * stance.RoomToReel() * stance.height;
  return WhileLeaning(stance, point, -5) - Vec2{stance.facing * thrown, 0};
}

Vec2 FighterStance::WeaponTip() const {
  return WhileLeaning(*this, ReachOf(fighter).weaponTip, leanOfBlow);
}

Vec2 FighterStance::WeaponTipInLeap() const {
  return WhileLeaning(*this, ReachOf(fighter).tipInLeap, leanOfLeap);
}

Vec2 FighterStance::CommandingHand() const {
  return WhileLeaning(*this, CommandingHandOf(fighter), /*degrees=*/6);
}

Vec2 FighterStance::HeartWhenHit() const {
  const Reach& reach = ReachOf(fighter);
  return WhenThrownBack(*this, {reach.trunk, reach.heightOfHit});
}

Vec2 FighterStance::ChestWhenHit() const {
  const Reach& reach = ReachOf(fighter);
  return WhenThrownBack(*this, {reach.chest, reach.heightOfHit});
}

// Returns how high a fighter reaches between two places when a blow has thrown him back. All three
// are measured from his feet.
float FighterStance::TopWhenHit(float left, float right) const {
  float top = 0;
  for (const Vec2& point : ReachOf(fighter).outline) {
    const Vec2 place = WhenThrownBack(*this, point);
    if (place.x > left && place.x < right) top = std::max(top, place.y);
  }
  return top;
}

float FighterStance::RoomToReel() const {
  const float wayOfHead = 0.28f * height;  // which is longer than that of his feet, since he leans
  return PossiblePartOfWayBack(wayOfHead);
}

float FighterStance::RoomBehind(float reach) const {
  return screenEdge - reach - std::abs(feet.x);
}

float FighterStance::PossiblePartOfWayBack(float way) const {
  return std::clamp(RoomBehind(height / 2) / way, 0.0f, 1.0f);
}
