#pragma once

#include <cstdint>

constexpr int32_t mostFighters = 3;  // the first is the player's own hero

// The hero who becomes the player's first partner. A new player already has the items that are the
// price for him.
constexpr int32_t firstFriend = 103;  // 石阿磐
