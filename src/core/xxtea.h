#pragma once

#include <array>
#include <cstdint>
#include <span>

using XxteaKey = std::array<uint32_t, 4>;

// XXTEA in place, over all whole little-endian words; up to three last bytes stay plain, as does a
// single word.
void Xxtea(std::span<char> data, const XxteaKey& key, bool encipher);
