#pragma once

#include <algorithm>

// The demons that the whole server fights grow weaker with time. After a while each step adds to
// the strength of all blows, and in the end each blow also takes a share of the full hit points.
namespace Demons {
// Returns the demon for players of a level: one for each thirty levels, and another one for
// beginners.
constexpr int ForLevel(int level) {
  if (level < 60) return 3004;
  return 3001 + std::min((level - 60) / 30, 3) + (level >= 150);
}

constexpr int weakerAfter = 15, step = 5, doomedAfter = 30;  // in minutes
constexpr int moreEachStep = 2, mostMore = 20;
constexpr int thousandthsWhenDoomed = 5;

constexpr int AddedStrength(int minutes) {
  if (minutes < weakerAfter) return 0;
  return std::min(moreEachStep * ((minutes - weakerAfter) / step + 1), mostMore);
}

// An ordinary demon that falls sooner comes back tougher.
constexpr int soonSeconds = 300;

// What everybody gets who fights a super-rare demon: high stones and coins.
constexpr int stonesOfRare = 10, coinsOfRare = 20'000'000;
}  // namespace Demons
