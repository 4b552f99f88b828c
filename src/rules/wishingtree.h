#pragma once

#include <cstdint>

#include "config/ruinsrows.h"

namespace WishingTree {
constexpr int32_t fruits = 8;              // on the tree; the player can choose as many wishes
constexpr int32_t priceOfNewWishes = 100;  // in spirit stones
constexpr int32_t mostBlessings = 9;
// The wishing tree is a list with an entry for each fruit. The State of the entry with this index
// stands for the whole tree.
constexpr size_t teller = 2;

enum RewardClass : int32_t { Ordinary = 1, Rare };

// Returns how many spirit stones the player gets when he breaks down this many items of a reward.
inline int32_t StonesFor(const XuYuanData& reward, int32_t count) {
  return count / reward._rewardNum * (reward._type == Ordinary ? 10 : 50);
}
}  // namespace WishingTree
