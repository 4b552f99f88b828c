#pragma once

#include <cstdint>

#include "config/ruinsrows.h"

namespace WishingTree {
constexpr int32_t fruits = 8;              // on the tree; the player can choose as many wishes
constexpr int32_t priceOfNewWishes = 100;  // in spirit stones
constexpr int32_t mostBlessings = 9;
// In the list of the wishing tree's fruits, this entry's state stands for the whole tree.
constexpr size_t wholeTree = 2;

enum RewardClass : int32_t { Ordinary = 1, Rare };

// Returns how many spirit stones this many items of a reward can be exchanged for.
inline int32_t StonesFor(const XuYuanData& reward, int32_t count) {
  return count / reward._rewardNum * (reward._type == Ordinary ? 10 : 50);
}
}  // namespace WishingTree
