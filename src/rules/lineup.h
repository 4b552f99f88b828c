#pragma once

#include <cstdint>

constexpr int32_t mostFighters = 3;  // the first is the player's own hero

// A new player starts with enough to pay for this partner, his first one.
constexpr int32_t firstFriend = 103;  // 石阿磐
