#pragma once

#include <cstdint>

#include "config/ruinsrows.h"

namespace WishingTree {
constexpr int32_t fruitsPerTree = 8;       // on the tree; the player wishes for one of them
constexpr int32_t priceOfNewWishes = 100;  // in spirit stones
constexpr int32_t mostBlessings = 9;
// In the server's list of fruits, the `State` at this index is that of the whole tree.
constexpr size_t wholeTree = 2;

enum RewardClass : int32_t { Ordinary = 1, Rare };

// The player can exchange rewards of the wishing tree for spirit stones. A reward consists of
// _rewardNum items. Returns how many stones he gets for `count` items.
inline int32_t StonesFor(const XuYuanData& reward, int32_t count) {
  return count / reward._rewardNum * (reward._type == Ordinary ? 10 : 50);
}
}  // namespace WishingTree
