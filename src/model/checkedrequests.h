#pragma once

#include <string>

// Whether a blocked word stands in a name, or in what the player says. He is told so.
bool IsBlockedName(const std::string& name);
bool IsBlockedLine(const std::string& line);
