/*
 * Finds ranks by binary search, so the rungs must be sorted by rising `from`, and At needs at
 * least one.
 */
#include "ui/Ladder.h"

#include <algorithm>

const Rung& Ladder::At(int64_t value) const {
  const auto next = std::ranges::upper_bound(rungs, value, {}, &Rung::from);
  // With rungs from 0 and 500, 499 gives the first and 500 the second.
  return next == rungs.begin() ? *next : *(next - 1);
}

const Rung* Ladder::Next(int64_t value) const {
  const auto next = std::ranges::upper_bound(rungs, value, {}, &Rung::from);
  return next == rungs.end() ? nullptr : &*next;
}

std::string Ladder::Name(int64_t value) const {
  const Rung& rung = At(value);
  return TextManager::SetColor(rung.name, rung.color);
}
