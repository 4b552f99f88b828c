#pragma once

#include <charconv>
#include <optional>
#include <string_view>

// The whole number that somebody typed, with or without spaces around it and a sign. Nothing when
// it is none, or too large.
inline std::optional<int> ReadWhole(std::string_view text) {
  while (text.starts_with(' ')) text.remove_prefix(1);
  while (text.ends_with(' ')) text.remove_suffix(1);
  if (text.starts_with('+') && !text.starts_with("+-")) text.remove_prefix(1);
  int number = 0;
  const char* end = text.data() + text.size();
  const auto [rest, error] = std::from_chars(text.data(), end, number);
  return error == std::errc{} && rest == end ? std::optional(number) : std::nullopt;
}
