#pragma once

#include <string>
#include <string_view>

// How much of an item's name is the level of a gem, as in "3级红玉": its seal shows what follows,
// its corner the level. "拾级而上" climbs steps and has none.
inline size_t GemLevelIn(std::string_view name) {
  constexpr std::string_view level = "级", levels = "123456789一二三四五六七八九十低中高";
  const size_t at = name.find(level);
  const bool isLevel = at > 0 && at <= 3 && levels.find(name.substr(0, at)) != levels.npos;
  return isLevel && at + level.size() < name.size() ? at + level.size() : 0;
}

// "3" of "3级红玉": more would cover the seal.
inline std::string GemLevelOf(const std::string& name) {
  return GemLevelIn(name) ? name.substr(0, name.find("级")) : "";
}
