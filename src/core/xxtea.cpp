#include "core/xxtea.h"

#include <cstring>
#include <vector>

// The short names are those of the published algorithm. Up to three bytes at the end stay
// unencrypted, and so do data of fewer than eight bytes.
void Xxtea(std::span<char> data, const XxteaKey& key, bool encipher) {
  const size_t n = data.size() / 4;
  if (n < 2) return;
  std::vector<uint32_t> v(n);
  std::memcpy(v.data(), data.data(), n * 4);
  constexpr uint32_t delta = 0x9E3779B9;
  const uint32_t cycles = 6 + 52 / uint32_t(n);
  auto mix = [&](uint32_t before, uint32_t after, uint32_t sum, size_t i) {
    return (((before >> 5) ^ (after << 2)) + ((after >> 3) ^ (before << 4))) ^
           ((sum ^ after) + (key[(i & 3) ^ ((sum >> 2) & 3)] ^ before));
  };
  if (encipher) {
    for (uint32_t sum = delta, cycle = 0; cycle < cycles; ++cycle, sum += delta)
      for (size_t i = 0; i < n; ++i) v[i] += mix(v[(i + n - 1) % n], v[(i + 1) % n], sum, i);
  } else {
    for (uint32_t sum = cycles * delta; sum != 0; sum -= delta)
      for (size_t i = n; i-- > 0;) v[i] -= mix(v[(i + n - 1) % n], v[(i + 1) % n], sum, i);
  }
  std::memcpy(data.data(), v.data(), n * 4);
}
