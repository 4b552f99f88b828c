#include "theme/NameList.h"

#include <fmt/format.h>

#include <mutex>
#include <sstream>

#include "engine/Assets.h"

// Reads a list with a line for each name, for example to say which drawing belongs to it. In the
// line "雪狼 wolf fur=bone", the first word is the name. The others are stored under it as they
// are. A word that begins with # begins a comment.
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

const NameList& ListNamed(std::string_view name) {
  static std::mutex mutex;  // since several threads paint pictures
  static std::map<std::string, NameList, std::less<>> lists;
  const std::lock_guard lock(mutex);
  const auto known = lists.find(name);
  if (known != lists.end()) return known->second;
  const std::string text = Assets::Read(fmt::format("drawings/{}.txt", name)).value_or("");
  return lists.emplace(name, ReadNameList(text)).first->second;
}

// Returns what a list says of a name, or nullptr. The list has words, and the longest one at the
// end of the name counts: 黑风狼王 gets what the list says of 狼王, not of 王.
const std::vector<std::string>* FindName(const NameList& list, std::string_view name) {
  for (size_t start = 0; start < name.size(); ++start) {
    const auto found = list.find(name.substr(start));
    if (found != list.end()) return &found->second;
  }
  // Some names have an addition, such as 聚气丹x20 or 断岳灵剑·二转. Looks again without it.
  for (const std::string_view mark : {"x", "·", "（"}) {
    const size_t addition = name.rfind(mark);
    if (addition != name.npos) return FindName(list, name.substr(0, addition));
  }
  return nullptr;
}

unsigned HashOf(std::string_view name) {
  unsigned number = 7;
  for (const char letter : name) number = number * 31 + static_cast<uint8_t>(letter);
  return number;
}
