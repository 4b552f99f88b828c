#pragma once

#include <algorithm>
#include <cstdint>

#include "config/home.h"

// The mine in the player's palace yields coins up to a limit, until he collects them.
struct GoldMine {
  explicit GoldMine(const JIanZaoData& level)
      : perHour(level.arrayParam.at(0) * tenThousand), most(level.arrayParam.at(1) * tenThousand) {}
  int64_t After(int64_t seconds) const { return std::min(seconds * (perHour / 3600), most); }

  static constexpr int64_t tenThousand = 10'000;
  int64_t perHour, most;
};
