#pragma once

#include <cstdint>

#include "config/ruinsrows.h"

namespace WishingTree {
constexpr int32_t fruits = 8;              // they are also what can be wished for
constexpr int32_t priceOfNewWishes = 100;  // in spirit stones
constexpr int32_t mostBlessings = 9;
constexpr size_t teller = 2;  // the entry that says how far the tree is

enum RewardClass : int32_t { Ordinary = 1, Rare };

// What so many of a reward bring when they are broken down.
inline int32_t StonesFor(const XuYuanData& reward, int32_t count) {
  return count / reward._rewardNum * (reward._type == Ordinary ? 10 : 50);
}
}  // namespace WishingTree
