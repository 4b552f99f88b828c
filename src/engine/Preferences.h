#pragma once

#include <string>

// Small values that are saved by name and survive a restart.
namespace Preferences {

bool Has(const std::string& name);
int Get(const std::string& name, int otherwise = 0);
std::string Get(const std::string& name, const std::string& otherwise);
void Set(const std::string& name, int value);
void Set(const std::string& name, const std::string& value);
void Remove(const std::string& name);

}  // namespace Preferences
