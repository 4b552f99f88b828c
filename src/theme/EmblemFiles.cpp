#include "theme/EmblemFiles.h"

#include <zlib.h>

#include <sstream>

EmblemWords ReadEmblemWords(const std::string& list) {
  EmblemWords words;
  std::istringstream lines(list);
  for (std::string line; std::getline(lines, line);) {
    std::istringstream parts(line.starts_with('#') ? "" : line.substr(0, line.find(" #")));
    std::string word;
    parts >> word;
    for (std::string icon; parts >> icon;) words[word].push_back(icon);
  }
  return words;
}

const std::vector<std::string>* FindWord(const EmblemWords& words, std::string_view name) {
  for (size_t at = 0; at < name.size(); ++at)
    if (const auto found = words.find(name.substr(at)); found != words.end()) return &found->second;
  // Some names have an addition, such as 聚气丹x20 or 断岳灵剑·二转.
  for (const std::string_view mark : {"x", "·", "（"})
    if (const size_t at = name.rfind(mark); at != name.npos)
      return FindWord(words, name.substr(0, at));
  return nullptr;
}

std::string FindIcon(const EmblemWords& words, std::string_view name) {
  const std::vector<std::string>* icons = FindWord(words, name);
  if (!icons) return "";
  // Names with the same word may differ in their icons, but each keeps its own.
  const auto* bytes = reinterpret_cast<const Bytef*>(name.data());
  return (*icons)[crc32(0, bytes, uInt(name.size())) % icons->size()];
}
