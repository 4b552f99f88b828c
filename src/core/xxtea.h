#pragma once

#include <array>
#include <cstdint>
#include <span>

using XxteaKey = std::array<uint32_t, 4>;

// Encrypts or decrypts data in place. Up to three bytes at its end stay unchanged.
void Xxtea(std::span<char> data, const XxteaKey& key, bool encipher);
