#pragma once

#include <cstdint>

#include "config/home.h"

constexpr int32_t mostMansions = 5;  // how many ruined mansions a player can own

// The player knows some ruined mansions from the start. Returns whether he has to finish a story to
// find this one.
inline bool IsFoundByStory(const XianFuData& ruin) {
  constexpr int32_t ofStory = 2;
  return ruin.type == ofStory;
}
