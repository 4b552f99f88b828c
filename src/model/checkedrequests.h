#pragma once

#include <string>

// Return whether a text contains a forbidden word, and tell the player if so.
bool IsBlockedName(const std::string& name);
bool IsBlockedLine(const std::string& line);
