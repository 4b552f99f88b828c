#pragma once

#include <vector>

#include "engine/PixelPairs.h"

// Where a new pixel lies in a row or in a column of the old picture.
struct Sample {
  int first;      // the old pixel before it
  uint16_t part;  // how near it is to the next one, from 0 to 256
};

// Returns the samples for `count` new pixels. A picture with the length `from`, of at least two
// pixels, is stretched to the length `to`, and `firstPixel` is counted from its begin. Without
// `isSmooth`, each sample is the nearest old pixel.
std::vector<Sample> SamplesFor(int firstPixel, int count, int from, int to, bool isMirrored = false,
                               bool isSmooth = true);

// Stretches a row of pixels. To save time, two new ones are made at once.
template <class Pixel>
void StretchRow(const Pixel* row, const std::vector<Sample>& samples, Pixel* stretched) {
  const auto pairOf = [row](const Sample& left, const Sample& right) {
    const Spread a = SpreadOf(PairAt(row + left.first)), b = SpreadOf(PairAt(row + right.first));
    const Spread before = __builtin_shufflevector(a, b, 0, 1, 2, 3, 8, 9, 10, 11),
                 after = __builtin_shufflevector(a, b, 4, 5, 6, 7, 12, 13, 14, 15);
    const uint16_t l = left.part, r = right.part;
    return PairOf(Mixed(before, after, Spread{l, l, l, l, r, r, r, r}));
  };
  size_t i = 0;
  for (; i + 1 < samples.size(); i += 2) SetPair(stretched + i, pairOf(samples[i], samples[i + 1]));
  if (i < samples.size()) stretched[i] = LeftOf<Pixel>(pairOf(samples[i], samples[i]));
}

// Mixes two rows of pixels. `part` is the weight of the second, from 0 to 256.
template <class Pixel>
void MixRows(const Pixel* first, const Pixel* second, uint16_t part, Pixel* mixed, int width) {
  int i = 0;
  for (; i + 1 < width; i += 2)
    SetPair(mixed + i,
            PairOf(Mixed(SpreadOf(PairAt(first + i)), SpreadOf(PairAt(second + i)), part)));
  if (i == width) return;
  const auto spread = [i](const Pixel* row) { return SpreadOf(std::bit_cast<uint32_t>(row[i])); };
  mixed[i] = LeftOf<Pixel>(PairOf(Mixed(spread(first), spread(second), part)));
}
