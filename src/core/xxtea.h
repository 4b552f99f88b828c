#pragma once

#include <array>
#include <cstdint>
#include <span>

using XxteaKey = std::array<uint32_t, 4>;

// Encrypts or decrypts data in place, in groups of four bytes. Up to three bytes at the end stay
// unchanged, and so do data of fewer than eight bytes.
void Xxtea(std::span<char> data, const XxteaKey& key, bool encipher);
