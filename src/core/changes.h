#pragma once

#include <string>

// Shows a toast with the change of one of the hero's values. It is red if the value has fallen.
void ShowChange(const std::string& value, int change);
