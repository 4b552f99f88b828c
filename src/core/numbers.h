#pragma once

#include <cmath>
#include <limits>

// Drops the fraction. What is too large or too small becomes the largest or smallest whole number,
// and what is no number becomes 0.
template <class Whole = int>
Whole Truncate(double value) {
  using Limits = std::numeric_limits<Whole>;
  if (std::isnan(value)) return 0;
  if (value <= double(Limits::min())) return Limits::min();
  if (value >= double(Limits::max())) return Limits::max();
  return Whole(value);
}
