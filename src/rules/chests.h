#pragma once

#include <cstdint>
#include <optional>

struct GetTreasure;

// Chests are bundles of items. The player can claim each of them once, when he has reached a
// certain level, realm of cultivation, map or the like.

struct HowFar {
  int32_t level{}, realm{}, loginDays{}, farthestMap{}, passLevel{};
  int32_t recharged{}, rechargedToday{};  // in spirit stones
  int64_t age{};                          // in seconds
};
// Returns the player's progress towards a chest, in the unit of GetTreasure::value: levels, days,
// yuan or maps. Returns nothing for chests that are earned in another way.
std::optional<int32_t> ProgressFor(const GetTreasure& chest, const HowFar& player);

int32_t YearsOfCultivation(int64_t age);
int32_t MapsBehind(int32_t farthestMap);

// Chests up to this id are gifts for a certain number of login days. The player can claim such a
// chest for another loginGiftLasts login days, then it disappears.
constexpr int32_t lastLoginGift = 2999, loginGiftLasts = 100;
