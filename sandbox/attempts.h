#pragma once

#include <algorithm>
#include <cstdint>

// Fills up the attempts of a new day to `ofDay`, the number of free ones. Attempts that the player
// has bought and not used are kept and come on top. `kept` counts those that were left from earlier
// days, `bought` those that he has bought on the day that is over.
inline void FillUp(int32_t& attempts, int32_t ofDay, int32_t& kept, int32_t bought = 0) {
  kept = std::min(attempts, kept + bought);
  attempts = std::max(attempts, ofDay + kept);
}
