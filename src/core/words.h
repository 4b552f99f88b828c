#pragma once

#include <string>

// Returns a number as Chinese sentences write it, such as 三 or 四十五. From 100 on it uses digits.
std::string Numeral(int number);
