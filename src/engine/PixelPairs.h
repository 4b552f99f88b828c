#pragma once

#include <bit>
#include <cstdint>
#include <cstring>

// Two neighbours in a row of pixels, whose colours are mixed at once. The left one is in the lower
// half.
using Pair = uint64_t;

constexpr Pair PairOf(uint32_t left, uint32_t right) {
  return left | Pair{right} << 32;
}

inline Pair PairAt(const void* pixel) {
  Pair pair;
  std::memcpy(&pair, pixel, sizeof pair);
  return pair;
}

// Sets a pixel and the next one.
inline void SetPair(void* pixel, Pair pair) {
  std::memcpy(pixel, &pair, sizeof pair);
}

// Returns the left one of two pixels.
template <class Pixel>
Pixel LeftOf(Pair pair) {
  return std::bit_cast<Pixel>(static_cast<uint32_t>(pair));
}

// The parts of two colours. Each has 16 bits, so that all of them can be multiplied at once.
using Spread = uint16_t __attribute__((vector_size(16)));
using Bytes = uint8_t __attribute__((vector_size(8)));

inline Spread SpreadOf(Pair pair) {
  return __builtin_convertvector(std::bit_cast<Bytes>(pair), Spread);
}

inline Pair PairOf(Spread colors) {
  return std::bit_cast<Pair>(__builtin_convertvector(colors, Bytes));
}

// Mixes colours. `part` is the weight of the second ones, from 0 to 256.
template <class Weight>
Spread Mixed(Spread a, Spread b, Weight part) {
  return ((a << 8) + (b - a) * part) >> 8;
}
