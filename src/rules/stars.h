#pragma once

// A night beneath the stars. It shows one of the patterns, or all of them.
namespace Stars {

constexpr int patterns = 6, all = -1;
enum Sky : int { AsItComes, SevenInARow, Whole };

// So much star sand is used up for that sky, and so much he has to bring.
constexpr int SandFor(int sky) {
  return sky == SevenInARow ? 6 : sky == Whole ? 60 : 0;
}
constexpr int SandAtHandFor(int sky) {
  return sky == SevenInARow ? 10 : sky == Whole ? 100 : 0;
}

}  // namespace Stars
