#include "engine/Stretching.h"

#include <algorithm>

std::vector<Sample> SamplesFor(int firstPixel, int count, int from, int to, bool isMirrored,
                               bool isSmooth) {
  // All places in the picture are in 65536ths of a pixel.
  const int64_t step = (int64_t{from} << 16) / to, end = int64_t{from - 1} << 16;
  const int64_t toMiddle = isSmooth ? (1 << 15) : 0;  // half a pixel
  // The last pixel has no next one, so it is the next one of that before it.
  const int lastFirst = isSmooth ? from - 2 : from - 1;
  std::vector<Sample> samples(count);
  for (int i = 0; i < count; ++i) {
    const int pixel = isMirrored ? to - 1 - firstPixel - i : firstPixel + i;
    const int64_t place = std::clamp<int64_t>(pixel * step + step / 2 - toMiddle, 0, end);
    const int first = std::min(static_cast<int>(place >> 16), lastFirst);
    const int64_t part = isSmooth ? (place - (int64_t{first} << 16)) >> 8 : 0;
    samples[i] = {first, static_cast<uint16_t>(part)};
  }
  return samples;
}
