// Random names for new players, and the check for words that players may not write.
#include "config/NetManager.h"
#include "config/interface.h"
#include "core/ToolManager.h"

// Returns the first forbidden word in the text, or "" if there is none.
std::string NetManager::CheckStringMingan(const std::string& str) const {
  constexpr std::string_view always[] = {"官方客服", "系统公告", "管理员",
                                         "充值返利", "代充",     "外挂"};
  const auto occurs = [&](std::string_view word) { return str.find(word) != str.npos; };
  for (const std::string_view word : always)
    if (occurs(word)) return std::string(word);
  const auto found = std::ranges::find_if(pingbiciList, occurs);
  return found == pingbiciList.end() ? "" : *found;
}

// Returns a family name and a given name that fits the character's sex.
std::string NetManager::RandomName() const {
  const int count = static_cast<int>(randomDic.size());
  if (count == 0) return "";
  // The table's rows have the ids 1 to `count`. RandomRange never returns the end of its range.
  const auto draw = [&]() -> auto& {
    return randomDic[ToolManager::RandomRange(1, count + 1)];
  };
  const auto& given = draw();
  const bool isWoman = sexIndex == 1;
  return draw().xing + (isWoman ? given.name02 : given.name);
}
