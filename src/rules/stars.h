#pragma once

// A night of stargazing. The sky shows one of the patterns, or all of them.
namespace Stars {

constexpr int patterns = 6, all = -1;
enum Sky : int { AsItComes, SevenInARow, Whole };

// How much star sand a sky uses up, and how much the player must own for it.
constexpr int SandFor(int sky) {
  return sky == SevenInARow ? 6 : sky == Whole ? 60 : 0;
}
constexpr int SandAtHandFor(int sky) {
  return sky == SevenInARow ? 10 : sky == Whole ? 100 : 0;
}

}  // namespace Stars
