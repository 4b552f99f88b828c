#pragma once

#include <string>

// Shows in a toast by how much a value of the hero has changed, in red when it has fallen.
void ShowChange(const std::string& value, int change);
