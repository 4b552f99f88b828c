#pragma once

#include <cstdint>

constexpr int32_t mostFighters = 3;  // the first of them is the player himself

// A beginner has what this hero asks for.
constexpr int32_t firstFriend = 103;  // 石阿磐
