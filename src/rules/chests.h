#pragma once

#include <cstdint>
#include <optional>

struct GetTreasure;

// Chests: bundles of items that a player claims once each, when he has come far enough.

struct HowFar {
  int32_t level{}, realm{}, loginDays{}, farthestMap{}, passLevel{};
  int32_t recharged{}, rechargedToday{};  // in spirit stones
  int64_t age{};                          // in seconds
};
// How far the player has come towards a chest, in the unit of the chest's value: levels, days,
// yuan, maps. Nothing for chests that are earned in another way.
std::optional<int32_t> ProgressFor(const GetTreasure& chest, const HowFar& player);

int32_t YearsOfCultivation(int64_t age);
int32_t MapsBehind(int32_t farthestMap);

// The last chest for days in the game. Such a chest can be claimed for so many days, then it is
// gone.
constexpr int32_t lastLoginGift = 2999, loginGiftLasts = 100;
