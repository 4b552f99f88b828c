/*
 * Keeps the latest state of a shared boss and builds the texts that its panels show. New data
 * arrives as std::any, and its type decides whether it replaces the whole state or marks one
 * reward as claimed. LookForNext, called every second, asks the server for the state again, and
 * PassToPanel hands data to a panel found by name.
 */
#include "features/bosses/SharedBossPage.h"

#include "config/boss.h"
#include "config/guide.h"
#include "core/Main.h"
#include "core/TextManager.h"
#include "features/bosses/DamageTiers.h"
#include "protocol/marriage.h"
#include "rules/demons.h"
#include "rules/sharedbosses.h"
#include "ui/HelpPanel.h"
#include "ui/screen.h"

using namespace GameServerMessage;

namespace {

// Returns the rules for the bosses that all players attack together.
std::string Rules() {
  return fmt::format(
      "\n\n\n玩法介绍：\n"  // below the boss's own description
      "1、每轮魔神都会检测玩家的最高福缘状态进行记录，总福缘越高，出现超稀有魔神的几率就越高！\n"
      "2、超稀有魔神，会给所有参与此轮魔神的玩家额外奖励{}个高级淬炼石头以及{}万金钱！\n"
      "3、超稀有魔神的气血值特别高，需要大家一起配合！\n"
      "4、普通魔神会动态计算气血，当此轮魔神的存活时间不及{}分钟时，下一轮会重新调整魔神的气血值，"
      "击杀越快，则下一轮气血值越高。且不会额外增加奖励！\n"
      "5、如果此次魔神不是超稀有，则下次刷新超稀有魔神的概率不会被重置！\n"
      "6、如果此次魔神是超稀有，那么此次魔神的福缘积累将不会给下次刷新魔神带来任何增益。",
      Demons::stonesOfRare, Demons::coinsOfRare / 10'000, Demons::soonSeconds / 60);
}

std::string LastRule() {
  using namespace Demons;
  static_assert(step == 5);  // The text below says 五分钟 (five minutes).
  return fmt::format(
      "\n7、玩家对魔神的伤害将根据时间增加，{}分钟开始，每五分钟增加{}%，最大增加到{}%，且{}分钟后"
      "每次攻击都会附加魔神气血上限千分之{}的伤害",
      weakerAfter, 100 * moreEachStep, 100 * mostMore, doomedAfter, thousandthsWhenDoomed);
}

}  // namespace

void SharedBossPage::OnShow(Any param1, Any param2, Args args) {
  // The pointer form of any_cast gives null for another type instead of throwing, so the earlier
  // state then stays.
  if (const auto* given = std::any_cast<BossInfo>(&param1)) info = *given;
  OnUpdateShow(param2, args);
}

void SharedBossPage::OnSetInfo(Any param1, Any) {
  if (const auto* given = std::any_cast<BossInfo>(&param1))
    info = *given;
  else if (const auto* claim = std::any_cast<TocActorWorldBossReward>(&param1))
    MarkClaimed(info, claim->index);
  // A hidden page still stores the data, and only the drawing is left out.
  if (IsShown()) UpdateShow();
}

const BossData* SharedBossPage::Row() const {
  return Tables().bossData.Find(info.bossID);
}

int SharedBossPage::SecondsSinceAttack() const {
  return Main::_instance->GetCurrentTime() - info.lastChallengeTime;
}

std::string CoolDown(const char* what, int secondsLeft) {
  // Once the time is over, the line shows 0 seconds in green instead of a negative number.
  const int seconds = std::max(secondsLeft, 0);
  return TextManager::SetColor(fmt::format("{}冷却时间：{}秒", what, seconds),
                               seconds ? ColorMySelf::Red : ColorMySelf::Green);
}

std::string ProtectionLine(int secondsLeft) {
  return fmt::format("剩余保护时间：{}分{}秒\n（保护时间内首领不会损失气血，单次最高伤害计入排行）",
                     secondsLeft / 60, secondsLeft % 60);
}

std::string SharedBossPage::RefreshLine() {
  const DateTime now = Main::_instance->GetGameServerTimeDateTime();
  // The first entry has to be the earliest of the day. With demons at 12:00 and 20:00, nextHour is
  // 20 at 13:20, and the line says 6 hours and 40 minutes. After 20:00 it stays 36, which is noon
  // tomorrow.
  int nextHour = *demonsCome.begin() / 3600 + 24;  // tomorrow, if no demon comes today
  // An entry in the current hour is skipped, and the division drops any minutes of an entry.
  for (const int second : demonsCome)
    if (now.hour < second / 3600) nextHour = std::min(nextHour, second / 3600);
  return fmt::format("刷新时间：{}小时{}分", nextHour - 1 - now.hour, 60 - now.minute);
}

// Requests the boss's state shortly after each full and half hour, when a new one may have come.
void SharedBossPage::LookForNext() {
  constexpr int halfHour = 1800, untilItIsThere = 2;
  // Subtracting two seconds delays the change of number: at 3601 seconds this is still 1, and at
  // 3602 it becomes 2.
  const int look = (Main::_instance->GetCurrentTime() - untilItIsThere) / halfHour;
  const int before = std::exchange(lastLook, look);
  // On the first call, before is 0, so the half hour is only recorded. The -1 set by CatchUp
  // passes both tests and causes one request.
  if (before && before != look) Model().CTosActorWorldBossData({info.bossID});
}

// Shows the rules for the boss. `isLast` says whether to add the last one, which only demons have.
void SharedBossPage::ShowRules(bool isLast) const {
  const BossData* row = Row();
  if (!row) return;
  HelpPanel::Instance().Show(row->name + "数据详解",
                             row->desc + Rules() + (isLast ? LastRule() : ""),
                             HelpTextLoadType::BossInfo);
}

void PassToPanel(const char* uiName, const std::any& what) {
  // The cast gives null for a missing panel or one that isn't a BaseUI, and the data is then
  // dropped.
  if (auto* page = dynamic_cast<BaseUI*>(MyUiManger::GetUI(uiName))) page->SetInfo(what);
}
