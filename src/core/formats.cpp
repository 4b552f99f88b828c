// Functions that turn numbers, dates and periods of time into texts.

#include <cmath>
#include <ctime>

#include "core/Main.h"
#include "core/MessageManger.h"
#include "core/TextManager.h"
#include "core/ToolManager.h"
#include "core/words.h"

namespace {

constexpr int minute = 60, hour = 3600, day = 86400;

struct Unit {
  int seconds;
  const char* name;
};
constexpr Unit units[] = {{day, "天"}, {hour, "小时"}, {minute, "分钟"}, {1, "秒"}};

// Writes a period in its largest unit, such as "3天" (3 days). `smallest` is the smallest unit to
// use, in seconds: if it is a minute, 30 seconds become "0分钟" (0 minutes).
std::string InUnits(int seconds, int smallest) {
  for (const Unit& unit : units)
    if (seconds >= unit.seconds || unit.seconds == smallest)
      return fmt::format("{}{}", seconds / unit.seconds, unit.name);
  return {};
}

int Since(int stamp) {
  return Main::_instance->GetGameServerTime() - stamp;
}

template <size_t count>
std::string Word(const char* const (&words)[count], int index) {
  return index >= 0 && index < static_cast<int>(count) ? words[index] : "";
}

constexpr const char* digits[] = {"一", "二", "三", "四", "五", "六", "七", "八", "九"};

}  // namespace

std::string ToolManager::NumShow(int64_t num) {
  if (num >= 1'000'000'000'000) return fmt::format("{:.2f}万亿", static_cast<double>(num) / 1e12);
  if (num >= 100'000'000) return fmt::format("{:.2f}亿", static_cast<double>(num) / 1e8);
  if (num >= 100'000) return fmt::format("{}万", num / 10'000);
  return fmt::format("{}", num);
}

std::string ToolManager::FightNumShow(float num) {
  if (num / 1e8f >= 1) return fmt::format("{:.2f}亿", double{num} / 1e8);
  if (num / 1e6f >= 1) return fmt::format("{:.2f}万", num / 1e4f);
  if (num > 0 && num < 1) return "1";
  return fmt::format("{:.0f}", std::nearbyint(num) + 0.0f);  // adding 0 avoids the text "-0"
}

std::string ToolManager::GetNumCN(int num) {
  return Word(digits, num - 1);
}

std::string Numeral(int number) {
  if (number < 1 || number > 99) return std::to_string(number);
  const std::string tens = number < 20 ? "" : Word(digits, number / 10 - 1);
  return tens + (number < 10 ? "" : "十") + Word(digits, number % 10 - 1);
}

DateTime ToolManager::GetDateTime(int timeStamp) {
  const std::time_t time = timeStamp;
  std::tm local{};
  localtime_r(&time, &local);
  return {local.tm_year + 1900, local.tm_mon + 1, local.tm_mday,
          local.tm_hour,        local.tm_min,     local.tm_sec};
}

DateTime ToolManager::ConvertIntDateTime(int d) {
  return GetDateTime(d);
}

std::string ToolManager::LongDateTimeToDateTimeString(int longDateTime) {
  return GetDateTime(longDateTime).Text();
}

std::string ToolManager::GetShiKe(int shi, int ke) {
  constexpr const char* hours[] = {"子", "丑", "寅", "卯", "辰", "巳",
                                   "午", "未", "申", "酉", "戌", "亥"};
  return Word(hours, shi) + "时" + (ke < 4 ? Word(digits, ke) : "") + "刻";
}

std::string ToolManager::GetCommonTimeStateStr(int time) {
  return time < 1 ? "" : InUnits(time, 1);
}

std::string ToolManager::GetCommonTimeStateStrs(int time) {
  if (time < hour) return GetCommonTimeStateStr(time);
  return fmt::format("{}时{}分", time / hour, time % hour / minute);
}

std::string ToolManager::DaysHoursMinutes(int64_t time) {
  return fmt::format("{}天{}小时{}分", time / day, time % day / hour, time % hour / minute);
}

std::string ToolManager::GetTimeCommonTimeStateStr(int time) {
  return time > 0 ? GetCommonTimeStateStr(Since(time)) : "";
}

std::string ToolManager::GetTimeCreateStr(int value) {
  return value > 0 && Since(value) > 0 ? InUnits(Since(value), minute) + "前" : "";
}

std::string ToolManager::GetTimeExpireStr(int value) {
  return value > 0 && Since(value) < 0 ? InUnits(-Since(value), minute) + "后" : "";
}

// Says how long ago a player has logged out. `offlineTime` is that moment, or 0 while he is online.
// After ten days, the text doesn't change any more: it stays 10天前 (10 days ago).
std::string ToolManager::GetTimeStateStr(int offlineTime) {
  if (offlineTime == 0) return TextManager::SetColor("在线", ColorMySelf::Green);
  const bool isInPast = offlineTime > 0 && Since(offlineTime) > 0;
  if (!isInPast) return TextManager::SetColor("离线", ColorMySelf::Dark);  // just offline
  const std::string period = InUnits(std::min(Since(offlineTime), 10 * day), /*smallest=*/minute);
  return TextManager::SetColor(period + "前", ColorMySelf::Dark);
}

// In the game's own calendar one real second is two hours.
std::string ToolManager::GetGameTimeStrForSub(int time) {
  constexpr int day = 12, month = 30 * day, year = 365 * day;
  if (time >= year) return fmt::format("{}年", time / year);
  if (time >= month) return fmt::format("{}个月", time / month);
  return time >= day ? fmt::format("{}天", time / day) : "";
}

void ToolManager::HuoDongReturnVerify(int stateIndex, const std::function<void()>& action) {
  if (stateIndex == 0) action();
  if (stateIndex == 1) MessageManger::Show("活动已结束");
  if (stateIndex == -1) MessageManger::Show("活动尚未开始");
}
