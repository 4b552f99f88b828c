#pragma once

#include <algorithm>

// Demons that the whole server fights grow weaker the longer they live: blows tell so many times
// more with each step, and in the end each takes a share of all hit points besides.
namespace Demons {
// Each thirty levels meet one of their own; beginners have one, too.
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

// Ordinary ones that fall sooner come back tougher.
constexpr int soonSeconds = 300;

// Everybody who fights a super-rare one gets high stones and coins.
constexpr int stonesOfRare = 10, coinsOfRare = 20'000'000;
}  // namespace Demons
