#pragma once

#include <string>

// Sets the player's age, which decides how long he may play. The birthday has the form "20060831".
void SetAge(const std::string& birthday);
void SetAge(int years);
