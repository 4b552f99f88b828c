#pragma once

#include "sandbox/Player.h"

// The heroes who fight, in the order that the player gave them.
std::vector<int32_t> LineUp(const Player& player);
