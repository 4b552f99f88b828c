#pragma once

#include <string>

// What the account service requires of a new account: a password of some length, and a code that
// the player gets by SMS. He can request another code after secondsBetweenCodes.

constexpr size_t shortestPassword = 6;
constexpr size_t digitsOfCode = 6;  // the code that comes by SMS
constexpr int secondsBetweenCodes = 60;

// Returns the birthday from a Chinese identity number, such as "19900131". The number has 18
// digits. Old ones have 15, without the century.
inline std::string BirthdayOf(const std::string& identity) {
  return identity.size() == 15 ? "19" + identity.substr(6, 6) : identity.substr(6, 8);
}
