#pragma once

#include <cstdint>

constexpr int32_t mostFighters = 3;  // the first is the player's own hero

// The player's first partner, whose price a new player already has.
constexpr int32_t firstFriend = 103;  // 石阿磐
