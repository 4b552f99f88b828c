#pragma once

// Two players can watch the stars together. They see one of six patterns by chance (AsItComes) or,
// if they pay, the pattern SevenInARow for certain, or all patterns at once (Whole).
namespace Stars {
constexpr int patternCount = 6, allPatterns = -1;
enum Sky : int { AsItComes, SevenInARow, Whole };

// Returns how much star sand (an item) the inviting player pays to see `sky`.
constexpr int SandFor(int sky) {
  return sky == SevenInARow ? 6 : sky == Whole ? 60 : 0;
}
// Returns how much star sand a player must own before he can choose `sky`. The game asks for more
// than the price, so check this number and not SandFor.
constexpr int SandAtHandFor(int sky) {
  return sky == SevenInARow ? 10 : sky == Whole ? 100 : 0;
}
}  // namespace Stars
