#pragma once

#include <string>

// Return whether a text contains a forbidden word. If so, a toast asks the player to change it.
bool IsBlockedName(const std::string& name);
bool IsBlockedLine(const std::string& line);
