#pragma once

#include <string>

// Rules for accounts, passwords and SMS codes.

constexpr size_t shortestAccount = 6, shortestPassword = 6;
constexpr size_t digitsOfCode = 6;  // the code that comes by SMS
constexpr int secondsBetweenCodes = 60;

// Returns the birthday in a Chinese identity number, such as "19900131".
inline std::string BirthdayOf(const std::string& identity) {
  return identity.size() == 15 ? "19" + identity.substr(6, 6) : identity.substr(6, 8);
}
