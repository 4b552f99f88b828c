#pragma once

#include <cmath>
#include <limits>

// Drops the fraction of a number. If the number is too large or too small for the type, it returns
// the largest or smallest value. Returns 0 for NaN.
template <class Whole = int>
Whole Truncate(double value) {
  using Limits = std::numeric_limits<Whole>;
  if (std::isnan(value)) return 0;
  if (value <= double(Limits::min())) return Limits::min();
  if (value >= double(Limits::max())) return Limits::max();
  return Whole(value);
}
