#pragma once

#include <limits>

#include "config/elixir.h"
#include "protocol/bag.h"

// How many more pills of one type the player may take.
struct PillsLeft {
  int32_t ever = std::numeric_limits<int32_t>::max(), thisWeek = ever;

  PillsLeft(const DanYaoData& pill, const GameServerMessage::PackageItemInfo* swallowed) {
    if (pill.weekNums < 0) return;
    ever = pill.nums - (swallowed ? swallowed->count : 0);
    thisWeek = pill.weekNums - (swallowed ? swallowed->bindFlag : 0);
  }
};
