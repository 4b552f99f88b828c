#pragma once

// Two players watch the stars at night, and see one of six patterns or all.
namespace Stars {

constexpr int patterns = 6, all = -1;
enum Sky : int { AsItComes, SevenInARow, Whole };

// Returns how much star sand it costs to choose the pattern.
constexpr int SandFor(int sky) {
  return sky == SevenInARow ? 6 : sky == Whole ? 60 : 0;
}
// Returns how much star sand the player must own, which is more than he uses.
constexpr int SandAtHandFor(int sky) {
  return sky == SevenInARow ? 10 : sky == Whole ? 100 : 0;
}

}  // namespace Stars
