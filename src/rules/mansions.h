#pragma once

#include <cstdint>

#include "config/home.h"

constexpr int32_t mostMansions = 5;  // that a player holds

// Some are found only at the end of a story.
inline bool IsFoundByStory(const XianFuData& ruin) {
  constexpr int32_t ofStory = 2;
  return ruin.type == ofStory;
}
