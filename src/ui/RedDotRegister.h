#pragma once

#include <functional>

// Says which red dots are due. A dot is one notice: rewards to claim, a task that is done, a store
// that is full. Each feature adds the rules of its own, from its door.
namespace RedDotRegister {

void Add(int key, std::function<bool()> isDue);

bool IsDue(int key);

// Shows the dots that are due and takes away the others. The main screen does this once a second,
// since the player's state and the clock both decide.
void RegisterAll();

}  // namespace RedDotRegister
