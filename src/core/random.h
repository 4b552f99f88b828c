#pragma once

#include <random>

// A whole number from `least` up to, not including, `end`.
inline int RandomBetween(int least, int end) {
  static std::mt19937 source{std::random_device()()};
  return std::uniform_int_distribution(least, end - 1)(source);
}
