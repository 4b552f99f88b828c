#pragma once

#include <string>

// Returns a number as it is written in a sentence: 三, 四十五. From 100 on it has digits.
std::string Numeral(int number);
