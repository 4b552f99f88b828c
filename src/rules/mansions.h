#pragma once

#include <cstdint>

#include "config/home.h"

constexpr int32_t mostMansions = 5;  // how many ruined mansions a player can own

inline bool IsFoundByStory(const XianFuData& ruin) {
  constexpr int32_t ofStory = 2;
  return ruin.type == ofStory;
}
