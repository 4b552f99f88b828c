#pragma once

#include <functional>

// Decides which red dots are shown. Each feature adds a condition for its own dots, such as rewards
// that can be claimed, a finished task or a full storehouse.
namespace RedDotRegister {

void Add(int key, std::function<bool()> isDue);

bool IsDue(int key);

// Checks all conditions, then shows and removes dots. The main screen calls it once a second,
// because a condition can depend on the player's state and on the time.
void RegisterAll();

}  // namespace RedDotRegister
