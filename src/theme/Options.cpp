#include "theme/Options.h"

#include <fmt/format.h>

#include <algorithm>

const std::string* ValueOf(const Options& options, std::string_view name) {
  const auto option = options.find(name);
  return option == options.end() ? nullptr : &option->second;
}

std::string HexOf(Color color) {
  return fmt::format("#{:02x}{:02x}{:02x}{:02x}", color.r, color.g, color.b, color.a);
}

// Returns the colour or the part that an option stands for, such as "red-dark" for "robe-dark".
static std::string Meaning(std::string_view name, const Options& options) {
  const size_t shade = std::min(name.find('-'), name.size());
  const std::string* value = ValueOf(options, name.substr(0, shade));
  return value ? *value + std::string(name.substr(shade)) : std::string(name);
}

// Reads the options of a drawing from a text such as "robe=#7a3b38 belt=cloth". A value can be the
// name of an option that is `known` already: if that has cloth=red, the belt becomes red.
Options ReadOptions(std::string_view text, const Options& known) {
  Options options;
  while (!text.empty()) {
    const std::string_view pair = text.substr(0, text.find(' '));
    text.remove_prefix(std::min(pair.size() + 1, text.size()));  // the pair, and a space behind it
    const size_t equals = pair.find('=');
    if (equals == pair.npos) continue;
    const std::string_view name = pair.substr(0, equals), value = pair.substr(equals + 1);
    options.emplace(name, Meaning(value, known));
  }
  return options;
}

std::string Filled(std::string name, const Options& options) {
  for (size_t open = name.find('{'); open != name.npos; open = name.find('{', open)) {
    const size_t close = std::min(name.find('}', open), name.size() - 1);
    name.replace(open, close + 1 - open, Meaning(name.substr(open + 1, close - open - 1), options));
  }
  return name;
}
