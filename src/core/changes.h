#pragma once

#include <string>

// Shows a toast such as 力量+3, which is red if the value has fallen.
void ShowChange(const std::string& value, int change);
