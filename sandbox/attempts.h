#pragma once

#include <algorithm>
#include <cstdint>

// Fills up attempts that can be bought, on a new day. Nothing is taken away: attempts that the
// player has bought and not used come on top of the day's own, for as many days as he leaves them.
// `kept` counts those that are left, `bought` those of the day that is over.
inline void FillUp(int32_t& attempts, int32_t ofDay, int32_t& kept, int32_t bought = 0) {
  kept = std::min(attempts, kept + bought);
  attempts = std::max(attempts, ofDay + kept);
}
