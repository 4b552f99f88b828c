#pragma once

#include <algorithm>

// Demons are bosses that all players of a server fight. They take more damage the longer they live.
namespace Demons {
// Returns the id of the demon for players of this level. From the weakest demon to the strongest,
// the ids are 3004, 3001, 3002, 3003 and 3005.
constexpr int ForLevel(int level) {
  if (level < 60) return 3004;
  return 3001 + std::min((level - 60) / 30, 3) + (level >= 150);
}

constexpr int weakerAfter = 15, step = 5, doomedAfter = 30;  // minutes since the demon appeared
constexpr int moreEachStep = 2, mostMore = 20;
constexpr int thousandthsWhenDoomed = 5;

constexpr int AddedStrength(int minutes) {
  if (minutes < weakerAfter) return 0;
  return std::min(moreEachStep * ((minutes - weakerAfter) / step + 1), mostMore);
}

// If players defeat an ordinary demon in less time than this, the next one has more hit points.
constexpr int soonSeconds = 300;

// What a player gets for his first attack on a super-rare demon: enhancing stones and coins.
constexpr int stonesOfRare = 10, coinsOfRare = 20'000'000;
}  // namespace Demons
