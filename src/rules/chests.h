#pragma once

#include <cstdint>
#include <optional>

struct GetTreasure;

// Chests are gifts that the player can claim once, for example at a certain level.

struct HowFar {
  int32_t level{}, realm{}, loginDays{}, farthestMap{}, passLevel{};
  int32_t recharged{}, rechargedToday{};  // in spirit stones
  int64_t age{};                          // in seconds
};
// Returns the player's progress towards a chest, such as his level or his login days.
std::optional<int32_t> ProgressFor(const GetTreasure& chest, const HowFar& player);

int32_t YearsOfCultivation(int64_t age);
int32_t MapsBehind(int32_t farthestMap);

// Gifts for login days have ids up to 2999, and disappear after 100 more login days.
constexpr int32_t lastLoginGift = 2999, loginGiftLasts = 100;
