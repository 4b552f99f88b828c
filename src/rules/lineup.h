#pragma once

#include <cstdint>

constexpr int32_t mostFighters = 3;  // the first is the player's own hero

// Every new player begins with enough items to get this hero as his first partner.
constexpr int32_t firstFriend = 103;  // 石阿磐
