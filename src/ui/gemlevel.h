#pragma once

#include <string>
#include <string_view>

// How much of an item's name is the level of a gem, as in "3级红玉": its seal shows what follows,
// its corner the level.
inline size_t GemLevelIn(std::string_view name) {
  constexpr std::string_view level = "级";
  const size_t at = name.find(level);
  return at <= 3 && at + level.size() < name.size() ? at + level.size() : 0;
}

// "3" of "3级红玉": more would cover the seal.
inline std::string GemLevelOf(const std::string& name) {
  return GemLevelIn(name) ? name.substr(0, name.find("级")) : "";
}
