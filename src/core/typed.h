#pragma once

#include <charconv>
#include <cmath>
#include <optional>
#include <string_view>

// Reads a number that the player has typed. It may have a sign, and spaces around it. Returns
// nothing if the text isn't a number or if the number is too large.
template <class Number>
std::optional<Number> ReadAs(std::string_view text) {
  while (text.starts_with(' ')) text.remove_prefix(1);
  while (text.ends_with(' ')) text.remove_suffix(1);
  if (text.starts_with('+') && !text.starts_with("+-")) text.remove_prefix(1);
  Number number = 0;
  const char* end = text.data() + text.size();
  const auto [rest, error] = std::from_chars(text.data(), end, number);
  return error == std::errc{} && rest == end ? std::optional(number) : std::nullopt;
}

inline std::optional<int> ReadWhole(std::string_view text) {
  return ReadAs<int>(text);
}

// Reads a number such as 0.25. Returns nothing if the text isn't a number, or if the number has
// more than nine digits before the point.
inline std::optional<double> ReadDecimal(std::string_view text) {
  const auto number = ReadAs<double>(text);
  return number && std::abs(*number) < 1e9 ? number : std::nullopt;
}

// Returns whether a text consists only of spaces, including the wide space of Chinese keyboards.
// The search compares single bytes. That is safe, because no other character consists only of the
// wide space's bytes.
inline bool IsBlank(std::string_view text) {
  return text.find_first_not_of(" 　") == text.npos;
}
