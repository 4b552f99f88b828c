#pragma once

#include <string>

// Return whether a name or a text contains a forbidden word. If so, they tell the player.
bool IsBlockedName(const std::string& name);
bool IsBlockedLine(const std::string& line);
