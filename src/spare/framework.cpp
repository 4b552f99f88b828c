#include "spare/framework.h"

#include <fmt/format.h>

#include <algorithm>

namespace Varne {

std::string UITextColor::SetTextColor(std::string_view color, std::string_view text) {
  return fmt::format("<color=#{}>{}</color>", color, text);
}

Color UITextColor::CreateColor(std::string_view strColor) {
  strColor.remove_prefix(std::min(strColor.find_first_not_of(' '), strColor.size()));
  return ParseColor(fmt::format("#{}", strColor.substr(0, 6))).value_or(Color{});
}

const char* GoodsRank::GetGoodsColor(int nRank) {
  constexpr const char* colors[] = {"ffffff", "48D1CC", "c703ff", "ff7f00", "ff0000", "daa520"};
  return colors[nRank >= 1 && nRank <= 5 ? nRank : 0];
}

const char* GoodsRank::GetGoodsColor(std::string_view strRank) {
  return GetGoodsColor(strRank.size() == 1 ? strRank[0] - '0' : 0);
}

int GoodsRank::GetResIdByGoodsRank(int rank) {
  constexpr int ids[] = {0, 11209, 11211, 11210, 11212, 11213};
  return ids[rank >= 1 && rank <= 5 ? rank : 0];
}

const char* sUI_UnitIcon::GetUnitIcon(eUI_UnitType type) {
  if (type == eUI_UnitType::Ware) return "main_slice_qian_02";
  if (type == eUI_UnitType::Gift) return "main_slice_bangyuan";
  if (type == eUI_UnitType::Honor) return "main_slice_rongyu";
  if (type == eUI_UnitType::Gold) return "main_slice_qian_01";
  return "";
}

void StringHelper::Strip(std::string& strOut, bool bR, bool bT, bool bSpace, bool bN, bool bLK,
                         bool bRK, bool bC) {
  const std::pair<bool, char> unwanted[] = {{bR, '\r'}, {bT, '\t'}, {bSpace, ' '}, {bN, '\n'},
                                            {bLK, '<'}, {bRK, '>'}, {bC, '"'}};
  for (const auto& [isUnwanted, character] : unwanted)
    if (isUnwanted) std::erase(strOut, character);
}

// Gives a path the form that Windows uses, in lower case, so that two spellings of it are equal.
// The folder a/B becomes a\b\ and the file a/b.txt becomes a\b.txt. A path with a dot counts as a
// file, unless the dot is its first character, as in ./data.
void StringHelper::StandardPath(std::string& strPath) {
  for (size_t at; (at = strPath.find("//")) != strPath.npos;) strPath.erase(at, 1);
  std::ranges::replace(strPath, '/', '\\');
  if (!strPath.ends_with('\\') && strPath.find('.', 1) == strPath.npos) strPath += '\\';
  for (char& letter : strPath) letter = char(std::tolower(uint8_t(letter)));
}

}  // namespace Varne
