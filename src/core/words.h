#pragma once

#include <string>

// A number as a sentence counts: 三, 四十五. From a hundred on it has digits.
std::string Numeral(int number);
