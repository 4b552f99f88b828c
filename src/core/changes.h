#pragma once

#include <string>

// Shows a toast when a value of the hero has changed, such as 力量+3. `value` is the name of the
// value. The toast is red if the value has fallen.
void ShowChange(const std::string& value, int change);
