#pragma once

#include <string>

// Sets how old the player is, and what that allows, from a birthday such as "20060831".
void SetAge(const std::string& birthday);
void SetAge(int years);

// Identity numbers have eighteen digits; the old ones have fifteen, without the century.
std::string BirthdayOf(const std::string& identity);
