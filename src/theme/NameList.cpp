#include "theme/NameList.h"

#include <sstream>

// Reads a list that says something of names, such as which drawing belongs to each. In the line
// "雪狼 wolf fur=bone", the first word is a name. The others are stored under it just as they are.
// A word that begins with # begins a comment.
NameList ReadNameList(const std::string& text) {
  NameList list;
  std::istringstream lines(text);
  for (std::string line; std::getline(lines, line);) {
    std::istringstream words(line);
    std::string name, word;
    words >> name;
    if (name.starts_with('#')) continue;
    while (words >> word && !word.starts_with('#')) list[name].push_back(word);
  }
  return list;
}

const std::vector<std::string>* FindName(const NameList& list, std::string_view name) {
  for (size_t at = 0; at < name.size(); ++at)
    if (const auto found = list.find(name.substr(at)); found != list.end()) return &found->second;
  // Some names have an addition, such as 聚气丹x20 or 断岳灵剑·二转.
  for (const std::string_view mark : {"x", "·", "（"})
    if (const size_t at = name.rfind(mark); at != name.npos)
      return FindName(list, name.substr(0, at));
  return nullptr;
}

unsigned NumberOf(std::string_view name) {
  unsigned number = 7;
  for (const char letter : name) number = number * 31 + static_cast<uint8_t>(letter);
  return number;
}
