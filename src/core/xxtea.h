#pragma once

#include <array>
#include <cstdint>
#include <span>

using XxteaKey = std::array<uint32_t, 4>;

// Enciphers or deciphers data in place by XXTEA. Only whole little-endian words are changed, so up
// to three last bytes stay plain, and so does data of a single word.
void Xxtea(std::span<char> data, const XxteaKey& key, bool encipher);
