#pragma once

#include <algorithm>
#include <cstdlib>
#include <string>
#include <string_view>

// A picture's name is often a kind and a thing, such as "scroll 炼器".
struct Words {
  std::string_view first, rest;  // the rest is empty if there is no space
};

inline Words SplitAtSpace(std::string_view text) {
  const size_t space = std::min(text.find(' '), text.size());
  return {text.substr(0, space), text.substr(std::min(space + 1, text.size()))};
}

inline int NumberIn(std::string_view digits) {
  return std::atoi(std::string(digits).c_str());
}

// Returns whether a text begins with a Latin letter or a digit. In UTF-8, Chinese characters begin
// with a byte from 0x80 on.
inline bool IsLatin(std::string_view text) {
  return !text.empty() && static_cast<unsigned char>(text[0]) < 0x80;
}
