/*
 * Turns the player's claim counters, last claim times and creation time into the texts and red dot
 * conditions of both offers. LatePlans supplies the allowed shares, and each offer passes them
 * with its own counters to ClaimProgress for the tips and to WhyNoShare for the reason against a
 * claim. Those two test the same limits, so they must change together. Nothing is stored here, so
 * each call works from the current values in Player().
 */
#include "features/welfare/plans.h"

#include "config/itemnames.h"
#include "core/Main.h"
#include "core/TextManager.h"
#include "rules/lateplans.h"
#include "ui/Cost.h"
#include "ui/screen.h"

namespace {

constexpr int minute = 60, hour = 60 * minute, day = 24 * hour;

// A lastTime of 0 means no wait. Without Main the clock counts as 0, so after an earlier claim the
// wait becomes huge and blocks the next one.
int SecondsToNext(int lastTime) {
  const int now = Main::_instance ? Main::_instance->GetCurrentTime() : 0;
  return lastTime > 0 ? std::max(lastTime + LatePlans::pause - now, 0) : 0;
}

// Tells how many of the allowed shares the player has claimed, and when he can claim the next.
std::string ClaimProgress(int times, int allowed, int lastTime) {
  using enum ColorMySelf;
  if (times >= allowed) return TextManager::SetColor("已领取全部奖励", Red);
  const std::string progress = fmt::format("领取进度 {}/{}", times, allowed);
  const int left = SecondsToNext(lastTime);
  if (left == 0) return TextManager::SetColor(progress + "\n可领取", Green);
  // Leftover seconds are dropped: 93784 seconds give 1 day, 2 hours and 3 minutes, and a wait
  // under a minute shows three zeros.
  return TextManager::SetColor(progress, Green) + "\n" +
         TextManager::SetColor(fmt::format("下次领取时间 {}天{}时{}分", left / day,
                                           left % day / hour, left % hour / minute),
                               Dark);
}

int FirstDaysLate() {
  return LatePlans::DaysLate(Player().chushengTime, Player().serverstarttime);
}

std::string WhyNoShare(int times, int allowed, int lastTime) {
  // Must come before the next test, which 0 claimed of 0 allowed would also pass.
  if (allowed == 0) return "无可领取奖励";
  if (times >= allowed) return "已领取全部奖励";
  return SecondsToNext(lastTime) > 0 ? "尚未到下次领取时间" : "";
}

int FirstAllowed() {
  // Without a creation time there are no shares, whatever FirstDaysLate would return.
  return Player().chushengTime < 1 ? 0 : LatePlans::SharesOfFirst(FirstDaysLate());
}

int SecondAllowed() {
  return LatePlans::SharesOfSecond(Player().chushengTime);
}

// Says when the player joined the game, and which gift he gets therefore.
std::string ReasonForSecond() {
  const int late = Player().chushengTime - LatePlans::secondBeginning;
  if (late < 0) return "（活动开始开始前建号）可领全服性补偿";
  if (late < LatePlans::pause) return fmt::format("（开服{}天建号）可领全服性补偿", late / day);
  return fmt::format("（活动开启后{}天建号）后进追赶计划Ⅱ", late / day);
}

}  // namespace

std::string Plans::FirstReward() {
  const int late = FirstDaysLate(), allowed = FirstAllowed();
  if (allowed == 0) return fmt::format("（开服{}天建号）\n无补偿奖励", late);
  return fmt::format("（开服{}天建号）后进补偿\n", late) +
         GiftText(LatePlans::giftOfFirst, "灵石x{}、金钱x{}亿、仙炼石x{}、战魂x{}", allowed);
}

std::string Plans::FirstTips() {
  const int allowed = FirstAllowed();
  // ClaimProgress would call 0 of 0 shares fully claimed, so this case is handled first.
  if (allowed == 0) return TextManager::SetColor("无可领取奖励", ColorMySelf::Dark);
  return ClaimProgress(Player().houJinRewardTimes, allowed, Player().houJinRewardShiJian);
}

std::string Plans::WhyNoFirst() {
  return WhyNoShare(Player().houJinRewardTimes, FirstAllowed(), Player().houJinRewardShiJian);
}

bool Plans::IsFirstDue() {
  return WhyNoFirst().empty();
}

std::string Plans::SecondReward() {
  return fmt::format("{}\n花费{}灵石可领取，{}!", ReasonForSecond(), LatePlans::priceOfSecond,
                     GiftText(LatePlans::giftOfSecond));
}

std::string Plans::SecondTips() {
  return ClaimProgress(Player().houJinRewardTimes02, SecondAllowed(),
                       Player().houJinRewardShiJian02);
}

std::string Plans::WhyNoSecond() {
  const std::string why =
      WhyNoShare(Player().houJinRewardTimes02, SecondAllowed(), Player().houJinRewardShiJian02);
  // The price matters only once a share is due, so limits and waiting time are reported before a
  // lack of stones.
  return why.empty() ? Cost().Diamond(LatePlans::priceOfSecond).Lack() : why;
}

// Returns whether a red dot advertises the second offer for late players. It does if the player
// joined at least three days after secondBeginning, until he has accepted the offer five times.
bool Plans::IsSecondDue() {
  constexpr int announced = 5;
  // WhyNoSecond also hides the dot during the wait between two shares.
  return Player().chushengTime - LatePlans::secondBeginning >= LatePlans::pause &&
         Player().houJinRewardTimes02 < announced && WhyNoSecond().empty();
}
