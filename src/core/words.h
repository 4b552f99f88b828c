#pragma once

#include <string>

// Returns a number in Chinese, such as 四十五, or in digits from 100 on.
std::string Numeral(int number);
