#pragma once

#include <cstdint>
#include <optional>

struct GetTreasure;

// The player's progress. It decides which gifts (chests) he can claim.
struct HowFar {
  int32_t level{}, realm{}, loginDays{}, farthestMap{}, passLevel{};
  int32_t recharged{}, rechargedToday{};  // in spirit stones
  int64_t age{};                          // in seconds
};
std::optional<int32_t> ProgressFor(const GetTreasure& chest, const HowFar& player);

int32_t YearsOfCultivation(int64_t age);
int32_t MapsBehind(int32_t farthestMap);

// Gifts with ids up to 2999 reward the player for his login days. For example, he can claim the
// gift for 10 login days until his 110th login day.
constexpr int32_t lastLoginGift = 2999, loginGiftLasts = 100;
