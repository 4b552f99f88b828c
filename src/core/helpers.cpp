#include <fmt/format.h>

#include <algorithm>
#include <charconv>
#include <random>

#include "core/Bootstrap.h"
#include "core/ChannelSDK.h"
#include "core/MessageManger.h"
#include "core/ToolManager.h"
#include "core/typed.h"
#include "engine/Text.h"
#include "engine/TextBlock.h"

int ToolManager::RandomRange(int from, int below) {
  static std::mt19937 source{std::random_device{}()};
  return below <= from ? from : std::uniform_int_distribution(from, below - 1)(source);
}

bool ToolManager::CheckRate(int rate, int baseValue) {
  return rate >= baseValue || RandomRange(0, baseValue) < rate;
}

// Returns a random id. The greater an id's weight, the more probable it is.
int ToolManager::RandomFromWeight(std::span<const int32_t> ids, std::span<const int32_t> weight) {
  const size_t count = std::min(ids.size(), weight.size());
  int sum = 0;
  for (const int32_t each : weight.first(count)) sum += each;
  // A draw of 0 chooses the first id, so that there is a result even if all weights are 0.
  int left = RandomRange(0, sum + 1);
  for (size_t i = 0; i < count; ++i) {
    left -= weight[i];
    if (left <= 0) return ids[i];
  }
  return 0;
}

std::string PlayerName(std::string_view written) {
  return PlainText(ToolManager::GetUTF8Str(written));
}

std::string ToolManager::GetUTF8Str(std::string_view str) {
  std::string text;
  while (!str.empty()) {
    const std::string_view before = str;
    const bool isBroken = TakeCharacter(str) == U'\uFFFD';
    text += isBroken ? "\uFFFD" : before.substr(0, before.size() - str.size());
  }
  return text;
}

// Returns whether a text has only letters and digits, and a valid length. If not, tells the player.
bool ToolManager::FnIsDigitOrLetter(std::string_view strMessage, int iMinLong, int iMaxLong,
                                    std::string_view tipsName) {
  const int length = static_cast<int>(strMessage.size());
  if (length < iMinLong) {  // the text says "more than", but iMinLong itself is enough
    MessageManger::Show(fmt::format("{}长度必须大于{}位", tipsName, iMinLong));
    return false;
  }
  const auto isPlain = [](char c) {
    return (c >= '0' && c <= '9') || (c >= 'a' && c <= 'z') || (c >= 'A' && c <= 'Z');
  };
  if (length <= iMaxLong && std::ranges::all_of(strMessage, isPlain)) return true;
  MessageManger::Show(
      fmt::format("格式错误，{}只能由{} - {}位英文字母和数字组成", tipsName, iMinLong, iMaxLong));
  return false;
}

std::string ToolManager::GetStringPosForIntPos(int pos) {
  constexpr const char* names[] = {"", "大", "二", "三", "四", "五"};
  return pos >= 1 && pos <= 5 ? names[pos] : "";
}

int ToolManager::GetServerID(std::string_view key) {
  const size_t end = key.find('_');
  if (end == key.npos || key.find('_', end + 1) != key.npos) return 0;
  int id = 0;
  const auto [rest, error] = std::from_chars(key.data(), key.data() + end, id);
  return error == std::errc{} && rest == key.data() + end && id > 0 ? id : 0;
}

// Returns -1 if the first version is the earlier one, 1 if it is the later one, and otherwise 0.
int ToolManager::CompareVersions(std::string_view version1, std::string_view version2) {
  const auto take = [](std::string_view& version) {
    const std::string_view digits = version.substr(0, version.find('.'));
    version.remove_prefix(std::min(version.size(), digits.size() + 1));
    const auto part = ReadWhole(digits);
    if (!part) throw std::invalid_argument(fmt::format("\"{}\" is no part of a version", digits));
    return *part;
  };
  while (!version1.empty() && !version2.empty())
    if (const int difference = take(version1) - take(version2)) return difference < 0 ? -1 : 1;
  // All common parts are equal, so the longer version is the later one.
  return static_cast<int>(!version1.empty()) - static_cast<int>(!version2.empty());
}

bool ToolManager::CheckAppStore() {
  return Bootstrap::isIphone && ChannelSDK::channelName != "brennic";
}
