#pragma once

// Two players watch the stars at night. They see one of six patterns, or all of them.
namespace Stars {

constexpr int patterns = 6, all = -1;
enum Sky : int { AsItComes, SevenInARow, Whole };

// For star sand the player can choose what they will see. SandFor returns how much is used up,
// SandAtHandFor how much he must own.
constexpr int SandFor(int sky) {
  return sky == SevenInARow ? 6 : sky == Whole ? 60 : 0;
}
constexpr int SandAtHandFor(int sky) {
  return sky == SevenInARow ? 10 : sky == Whole ? 100 : 0;
}

}  // namespace Stars
