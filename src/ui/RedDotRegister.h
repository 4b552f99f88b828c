#pragma once

#include <functional>

// Here each feature registers when a red dot is shown, for example while a finished task has a
// reward.
namespace RedDotRegister {

void Add(int key, std::function<bool()> isDue);

bool IsDue(int key);

// Shows the red dots that are due, and removes the others. The main screen calls this function once
// a second.
void RegisterAll();

}  // namespace RedDotRegister
