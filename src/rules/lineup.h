#pragma once

#include <cstdint>

constexpr int32_t mostFighters = 3;  // the first of them is the player himself

// A beginner owns the items that this hero asks for, so that he can win him at once.
constexpr int32_t firstFriend = 103;  // 石阿磐
