#pragma once

#include <string>

// A toast: by how much a value of the hero has changed, in red when it is less.
void ShowChange(const std::string& value, int change);
