#pragma once

#include <charconv>
#include <cmath>
#include <optional>
#include <string_view>

// Reads a number that the player has typed, or returns nothing if it isn't valid.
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

// Reads a number such as 0.25, with at most nine digits before the point.
inline std::optional<double> ReadDecimal(std::string_view text) {
  const auto number = ReadAs<double>(text);
  return number && std::abs(*number) < 1e9 ? number : std::nullopt;
}

// Returns whether a text has only spaces, including the wide ones of Chinese keyboards.
inline bool IsBlank(std::string_view text) {
  return text.find_first_not_of(" 　") == text.npos;
}
