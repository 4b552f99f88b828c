// The red dots of rewards and gifts whose screens have no rules of their own yet.

#include "config/shop.h"
#include "config/taskrows.h"
#include "config/vip.h"
#include "core/Main.h"
#include "features/mainscreen/mainscreen.h"
#include "player/CharacterData.h"
#include "protocol/ruins.h"
#include "protocol/task.h"
#include "ui/RedDotRegister.h"
#include "ui/screen.h"

namespace {

constexpr int day = 86400;

int Now() {
  return Main::_instance ? Main::_instance->GetCurrentTime() : 0;
}

// The player may still claim this reward; nothing when he has, or never could.
const GetTreasure* OpenReward(int id) {
  const auto& claims = Player().getTreasureItemList();
  const auto claim = claims.find(id);
  if (claim == claims.end() || claim->second->isFinished) return nullptr;
  return Tables().getTreasure.Find(id);
}

// Any reward that is open and asks for no more than the player has, among a shop's …
bool IsAnyReached(int shop, int reached) {
  const ShopData* row = Tables().shopData.Find(shop);
  return row && std::ranges::any_of(row->shopItemArray, [reached](int id) {
           const GetTreasure* reward = OpenReward(id);
           return reward && reward->value <= reached;
         });
}

// … or from `first` on, as far as there are any.
bool IsAnyReachedFrom(int first, int last, GetTreasureType type, int reached, int most = 0) {
  const auto& claims = Player().getTreasureItemList();
  for (int id = first; id <= last && claims.contains(id); ++id) {
    const GetTreasure* reward = OpenReward(id);
    if (reward && reward->getTreaSureType == type && reward->value <= reached &&
        (most == 0 || reached <= reward->value + most))
      return true;
  }
  return false;
}

const ZhanLingData* BattlePass() {
  return Tables().zhanlingData.Find(Player().zhanLingId);
}

bool HasPassReward() {
  const ZhanLingData* pass = BattlePass();
  return pass && (IsAnyReached(pass->rewardShopID01, Player().zhanLingLv) ||
                  (Player().isZhanLing && IsAnyReached(pass->rewardShopID02, Player().zhanLingLv)));
}

bool HasPassTask() {
  const ZhanLingData* pass = BattlePass();
  if (!pass || Player().zhanLingLv > 44) return false;
  const auto isFinished = [](int id) {
    const auto task = Player().taskItemDic.find(id);
    return task != Player().taskItemDic.end() &&
           task->second->step == GameServerMessage::VQTASKSTATUS_FINISH;
  };
  return std::ranges::any_of(pass->taskIDs01, isFinished) ||
         std::ranges::any_of(pass->taskIDs02, isFinished);
}

// A reward that comes back three days after the last one.
bool HasRested(int lastTime) {
  return lastTime <= 0 || Now() >= lastTime + 3 * day;
}

// For those who came a month or more after their server opened, once for each further month.
bool HasFirstPlan() {
  const int opened = std::max(Player().serverstarttime, 1562256000);  // the plan's own beginning
  const int late = Player().chushengTime - opened;
  if (late < 30 * day || Player().chushengTime < 1) return false;
  const int allowed = std::min((late / day - 30) / 30 + 2, 12);
  return Player().houJinRewardTimes < allowed && HasRested(Player().houJinRewardShiJian);
}

bool HasSecondPlan() {
  constexpr int beginning = 1579816800;
  return Player().diamond >= 3000 && Player().chushengTime - beginning >= 3 * day &&
         Player().houJinRewardTimes02 <= 4 && HasRested(Player().houJinRewardShiJian02);
}

// The zither's store: one melody after each interval, and room for 120.
bool IsZitherFull() {
  const auto& zither = Player().shiQinInfo;
  constexpr int intervals[] = {0, 3000, 2400, 1800}, room = 120;
  if (!zither || zither->qinType < 1 || zither->qinType > 3) return false;
  const int melodies = std::min((Now() - zither->qinStartTime) / intervals[zither->qinType], room);
  return melodies - zither->RewardTimes == room;
}

// A gift for each so much that the player has spent.
bool HasGift(int claimed, int each) {
  return claimed != Player().chongzhizuanshi / each;
}

int HoursPlayed() {
  return Main::_instance ? (Main::_instance->GetGameServerTime() - Player().chushengTime) / 3600
                         : 0;
}

struct Rule {
  int key;
  bool (*isDue)();
};

const Rule rules[] = {
    {1, HasPassReward},
    {2, HasPassTask},
    {3,
     [] {
       return IsAnyReachedFrom(2001, 2999, GetTreasureType::LoginTreasure, Player().leijidengluDays,
                               100);
     }},
    {4,
     [] {
       return Player().character01 && IsAnyReachedFrom(1001, 1999, GetTreasureType::LevelTreasure,
                                                       Player().character01->lv);
     }},
    {5, [] { return Player().chongzhizuanshi >= 60 && OpenReward(11001); }},
    {6, [] { return Player().yuekaLeftRewardTimes >= 1; }},
    {7, [] { return Player().xianyuanKaFlag == 1 && Player().XianYuanRewardFlag != 1; }},
    {8,
     [] {
       return Player().chongzhizuanshi > 0 &&
              IsAnyReachedFrom(3001, 3999, GetTreasureType::LeiJiZanzhuTreasure,
                               Player().chongzhizuanshi / 10);
     }},
    {9, [] { return HasGift(Player().lingqu200times, 2000); }},
    {10, [] { return HasGift(Player().lingqu500times, 5000); }},
    {21,
     [] {
       return HasGift(Player().wuxianlingqu1000times, 10000) ||
              HasGift(Player().wuxianlingqu2000times, 20000);
     }},
    {17, [] { return !Player().isTodayMobai; }},

    // For newcomers, and the way to all of it.
    {12,
     [] {
       for (int id = 20101; id <= 20163; ++id) {
         const GetTreasure* reward = OpenReward(id);
         if (reward && reward->value <= Player().leijidengluDays) return true;
       }
       return false;
     }},
    {13, [] { return IsAnyReached(143, Player().jingjieLevel); }},
    {14,
     [] {
       const auto& claims = Player().getTreasureItemList();
       for (int id = 8001; id <= 8998 && claims.contains(id); ++id) {
         const GetTreasure* reward = OpenReward(id);
         if (reward && reward->value <= HoursPlayed()) return true;
       }
       return false;
     }},
    {15, HasFirstPlan},
    {16, HasSecondPlan},
    {22, [] { return IsAnyReached(163, Player().leijidengluDays); }},
    {11,
     [] {
       return std::ranges::any_of(std::array{12, 13, 14, 15, 16, 22}, RedDotRegister::IsDue);
     }},

    // The zither, and the way to it through the home and the cave.
    {20, IsZitherFull},
    {19, IsZitherFull},
    {18, IsZitherFull},
};

}  // namespace

void AddRedDots() {
  for (const Rule& rule : rules) RedDotRegister::Add(rule.key, rule.isDue);
}
