#pragma once

#include <cstdint>

#include "config/ruinsrows.h"

namespace WishingTree {
constexpr int32_t fruits = 8;              // on the tree, and as many things can be wished for
constexpr int32_t priceOfNewWishes = 100;  // in spirit stones
constexpr int32_t mostBlessings = 9;
constexpr size_t teller = 2;  // the entry of the tree's list whose State is that of the whole tree

enum RewardClass : int32_t { Ordinary = 1, Rare };

// How many stones the player gets for breaking down so many items of a reward.
inline int32_t StonesFor(const XuYuanData& reward, int32_t count) {
  return count / reward._rewardNum * (reward._type == Ordinary ? 10 : 50);
}
}  // namespace WishingTree
