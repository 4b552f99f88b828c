#pragma once

#include <functional>

// Each feature adds the conditions for its red dots, such as a finished task.
namespace RedDotRegister {

void Add(int key, std::function<bool()> isDue);

bool IsDue(int key);

// Shows and removes red dots. The main screen calls it once a second.
void RegisterAll();

}  // namespace RedDotRegister
