#pragma once

#include <string>

// Sets the player's age, which limits his play time. A birthday looks like "20060831".
void SetAge(const std::string& birthday);
void SetAge(int years);
