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
// In levels, days, yuan or maps, as the chest's value counts. Others hand out such chests when
// there is nothing.
std::optional<int32_t> ProgressFor(const GetTreasure& chest, const HowFar& player);

int32_t YearsOfCultivation(int64_t age);
int32_t MapsBehind(int32_t farthestMap);

// The gifts for days in the game end there. After so many more days they are forgotten.
constexpr int32_t lastLoginGift = 2999, loginGiftLasts = 100;
