#pragma once

#include <functional>

// Here each feature registers when a red dot is shown, for example while a reward waits.
namespace RedDotRegister {

void Add(int key, std::function<bool()> isDue);
bool IsDue(int key);
void RegisterAll();  // the main screen calls it once a second

}  // namespace RedDotRegister
