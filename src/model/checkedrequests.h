#pragma once

#include <string>

// Return whether a name or another text contains a forbidden word. If so, a toast asks the player
// to change the text.
bool IsBlockedName(const std::string& name);
bool IsBlockedLine(const std::string& line);
