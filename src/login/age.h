#pragma once

#include <string>

// Sets how old the player is, and what that allows, from a birthday such as "20060831".
void SetAge(const std::string& birthday);
void SetAge(int years);
