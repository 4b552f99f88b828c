#pragma once

#include <algorithm>
#include <cstdint>

// Renews a player's attempts at something, such as fights against a boss, for a new day. He gets
// `ofDay` free ones, and keeps those that he has bought and not used. `bought` is how many he
// bought on the day that is over. `kept` remembers how many of his attempts come from earlier days.
inline void FillUp(int32_t& attempts, int32_t ofDay, int32_t& kept, int32_t bought = 0) {
  kept = std::min(attempts, kept + bought);
  attempts = std::max(attempts, ofDay + kept);
}
