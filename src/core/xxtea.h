#pragma once

#include <array>
#include <cstdint>
#include <span>

using XxteaKey = std::array<uint32_t, 4>;

// Encrypts or decrypts data in place with XXTEA. It changes only whole words of four bytes. So up
// to three bytes at the end stay as they are, and so does data with less than two words.
void Xxtea(std::span<char> data, const XxteaKey& key, bool encipher);
