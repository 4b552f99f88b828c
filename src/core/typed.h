#pragma once

#include <charconv>
#include <cmath>
#include <optional>
#include <string_view>

// The number that somebody typed, with or without spaces around it and a sign. Nothing when it is
// none, or too large.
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

// Such as 0.25. What has no end isn't one.
inline std::optional<double> ReadDecimal(std::string_view text) {
  const auto number = ReadAs<double>(text);
  return number && std::abs(*number) < 1e9 ? number : std::nullopt;
}

// Whether there is nothing to see in it. Chinese keyboards have a wide blank, and no other
// character is made of the same bytes.
inline bool IsBlank(std::string_view text) {
  return text.find_first_not_of(" 　") == text.npos;
}
