#include "features/servant/LingPuPanel.h"

#include "config/boss.h"
#include "config/home.h"
#include "config/vip.h"
#include "core/MessageManger.h"
#include "features/bosses/attack.h"
#include "features/combat/Adventure.h"
#include "features/combat/Fights.h"
#include "features/dungeons/FloorChallenge.h"
#include "features/servant/servant.h"
#include "player/records/dungeonrecords.h"
#include "player/state/Find.h"
#include "protocol/operations.h"
#include "rules/adventure.h"
#include "rules/dungeons.h"
#include "rules/fieldbosses.h"
#include "ui/screen.h"

using namespace GameServerMessage;

namespace {

constexpr int fieldBossRow = 1016;

// Returns how many attempts the player has left in this dungeon.
int EntriesOf(const FubenData& dungeon) {
  const auto state = Find(Player().fubenListData, dungeon.commonID);
  return state ? state->times : 0;
}

// Returns whether the servant may buy another attempt. The player's VIP level limits the purchases,
// and so does his own setting for the servant.
bool MayBuyEntry(const FubenData& dungeon) {
  const VipData* vip = Tables().vipData.Find(Player().vipLevel);
  const int bought = Player().fubenBuyTimes;
  return dungeon.type == FubenData::Ordinary && vip && bought < vip->fubenTimes &&
         bought < SettingOf(ServantSetting::DungeonEntries) &&
         Player().diamond >= dungeonAttemptPrice;
}

}  // namespace

// Returns whether the player's bags have room for what the servant brings. If not, a toast says so,
// and ends with `consequence`.
bool HasRoomForSpoils(const char* consequence) {
  constexpr int roomForEquipment = 30, roomForItems = 10;
  const auto hasRoom = [consequence](const PlayerBags::Bag& bag, int needed, const char* name) {
    if (Player().inventoryNumMax - std::ssize(bag) >= needed) return true;
    MessageManger::Show(fmt::format("{}背包空位小于{}{}", name, needed, consequence));
    return false;
  };
  return hasRoom(Player().inventoryItemlist, roomForEquipment, "装备") &&
         hasRoom(Player().daojuItemList, roomForItems, "道具");
}

std::string WhyNoQuickFight() {
  const bool isEnough = SettingOf(ServantSetting::QuickFights) < Player().saodangBuyTimes;
  return isEnough ? "已达到设置快速战斗次数限制" : "";
}

void LingPuPanel::OnUpdateShow(Any, Args) {
  std::vector<const LingPuData*> rows;
  for (const auto [id, row] : Tables().lingPuData) rows.push_back(row);
  clickItemUIs.Fill(rows, &LingPuClickItemUI::SetInfo);
}

// --- The servant's work ---

// Starts these tasks. They replace any that the servant still had.
void LingPuPanel::Run(Tasks tasks) {
  Clear();
  if (tasks.empty()) return;
  LingPuIds = std::move(tasks);
  Step();
}

// Starts fights against bosses that the server must list first. Its reply fills the tasks.
void LingPuPanel::RunListed(ServantWork kind) {
  Clear();
  _newType = kind;
  asking.Await(AskForBosses());
}

// Ends the servant's work and forgets the remaining tasks.
void LingPuPanel::Clear() {
  _newType = noWork;
  _newMonsterID = -1;
  isTelling = false;
  LingPuIds.clear();
  next.Stop();
  asking.Stop();
}

std::nullopt_t LingPuPanel::End(const std::string& toast) {
  Clear();
  MessageManger::Show(toast);
  return std::nullopt;
}

void LingPuPanel::GoOn(float seconds) {
  next.Stop();
  next = After(seconds, {this, &LingPuPanel::Step});
}

// Called when the report about the last task has ended. Then the servant does the next one.
void LingPuPanel::Resume() {
  isTelling = false;
  if (IsWorking() && !asking.IsRunning()) GoOn();
}

// Called when the server has replied to the servant's request, or when the reply is lost.
void LingPuPanel::OnAnswered(Series::End end) {
  if (!IsWorking()) return;  // the work was stopped in the meantime
  if (end != Series::End::Done) {
    Clear();
    return SayInterrupted(end);
  }
  if (!isTelling) GoOn();  // otherwise Resume goes on after the report
}

// Does the last task of the list.
void LingPuPanel::Step() {
  if (LingPuIds.empty()) return Finish();
  if (!HasRoomForSpoils(",结束任务")) {
    Clear();
    return SayInterrupted(Series::End::Refused);
  }
  _newType = LingPuIds.back().type;
  _newMonsterID = LingPuIds.back().EndID;
  if (const std::optional<Request> request = Ask())
    asking.Await(request);
  else if (IsWorking())  // otherwise Ask has ended the work
    GoOn();
}

// Called when no task is left.
void LingPuPanel::Finish() {
  // If the player may fight more bosses today, RunListed requests a new list of them.
  const bool isForMore = (_newType == HelpBosses && Player().yuanzhuTimes > 0) ||
                         (_newType == FieldBosses && Player().yewaiBossAtkTimes > 0);
  if (isForMore) return RunListed(static_cast<ServantWork>(_newType));
  if (_newType == TeamDungeons) return Clear();  // their end isn't announced
  End("执行完成");
}

// Requests the next task, and returns the request. If the work ends here, returns nothing.
std::optional<Request> LingPuPanel::Ask() {
  const LingPuFubenData task = LingPuIds.back();
  // Sends the request for a fight, if the player may still fight such bosses today.
  const auto fight = [this](int timesLeft, auto request) -> std::optional<Request> {
    if (timesLeft < 1) return End("执行完成");
    LingPuIds.pop_back();
    return request();
  };
  switch (task.type) {
    case Dungeons:
    case TeamDungeons:
      return SweepDungeon(task);
    case OwnBosses:
      return AtkBoss(task);
    case HelpBosses:
      return fight(Player().yuanzhuTimes, [&] {
        // startID is the player who wants help with this boss. jinshuFlag is only 1 for the New
        // Year beast.
        return Model().CTosFightYuanZhuBoss(task.startID, task.EndID,
                                            /*jinshuFlag=*/0);
      });
    case FieldBosses:
      return fight(Player().yewaiBossAtkTimes,
                   [&] { return Model().CTosChallengeBoss(task.EndID, /*menpaiID=*/0); });
    case Towers:
      return SaoDangChallengeData(task.EndID);
    case QuickFights:
      return QuickFight();
    default:
      return End("执行错误");
  }
}

std::optional<Request> LingPuPanel::QuickFight() {
  if (const std::string why = WhyNoQuickFight(); !why.empty()) return End(why);
  std::optional<Request> request = Fights::AskQuickFight(QuickFightPrice(Player().saodangBuyTimes));
  if (!request) Clear();
  return request;
}

// Requests the dungeon's rewards without a fight (a sweep). If no attempt is left, requests to buy
// one.
std::optional<Request> LingPuPanel::SweepDungeon(const LingPuFubenData& task) {
  const FubenData& dungeon = Tables().fubendata[task.startID];
  if (EntriesOf(dungeon) > 0) return Model().CTosSaoDangFuBen(task.fubenType, task.EndID);
  if (MayBuyEntry(dungeon)) return Model().CTosBuyFuBenTimes(task.startID);
  LingPuIds.pop_back();
  return {};
}

// Requests a fight against this boss. Returns nothing if he is dead or if the player can't fight
// now.
std::optional<Request> LingPuPanel::AtkBoss(const LingPuFubenData& task) {
  const auto boss = Find(Player().bossItem, task.EndID);
  if (!boss || boss->leftHp <= 0) {
    LingPuIds.pop_back();
    return {};
  }
  const int level = boss->bossData->lv;
  // The first of these checks that fails tells the player why, and ends the work.
  const auto isTooWeak = [level] {
    return IsHindered({{MainLevel() < level, fmt::format("等级不足 {} ，无法挑战", level)}});
  };
  const auto hasNoAttacks = [] {
    return IsHindered({{Player().selfBossAtkTimes < 1, "攻击次数不够，无法攻击"}});
  };
  if (isTooWeak() || !IsFreeForBoss() || hasNoAttacks()) {
    Clear();
    return {};
  }
  return Model().CTosChallengeBoss(task.EndID, /*menpaiID=*/0);
}

// Requests a tower's rewards without fights (a sweep). If the tower is already cleared, requests to
// reset it.
std::optional<Request> LingPuPanel::SaoDangChallengeData(int id) {
  const FloorChallenge tower(id);
  const auto stop = [this](const char* why) {
    MessageManger::Show(why);
    return End("执行完成");
  };
  const bool isPlayerThere = Adventure::Manner() == CombatManner::Challenge;
  if (isPlayerThere) return End("执行完成");
  if (!Player().CheckCurrentMaxFloor(id))
    return Model().CTosSaoDangFuBen(VQINSTANCETYPE_CHALLENGE, id);
  // If the player has never got beyond the first floor, a reset would bring nothing.
  if (tower.State().historyFloor < 2) return stop("已扫荡到历史最高层");
  if (tower.State().leftChongzhiTimes >= 1) return Model().CTosTiaoZhanFuBenChongZhi(id);
  if (tower.PurchasesLeft() < 1) return stop("可购买次数不足，请提升会员等级后再来");
  if (Player().diamond < towerResetPrice) return stop("灵石不足，无法增加次数");
  return Model().CTosBuyTiaoZhanChongZhiTimes(id);
}

// --- Fights against bosses from a list that the server sends ---

std::optional<Request> LingPuPanel::AskForBosses() const {
  if (_newType == HelpBosses) return Model().CTosGetSomeYuanZhuBoss(0);
  return Model().CTosUpdateYeWaiBossInfo(BossesFor::Servant,
                                         Tables().lingPuData[fieldBossRow]._params);
}

// The server has sent the bosses that other players want help with, such as 1234_17: the player's
// id and the boss. Returns false if the servant hasn't asked for them.
bool LingPuPanel::YuanZhuList(const std::vector<std::string>& serchIds) {
  if (_newType != HelpBosses) return false;
  LingPuIds.clear();
  for (const std::string& id : serchIds) {
    int owner = 0, boss = 0;
    if (std::sscanf(id.c_str(), "%d_%d", &owner, &boss) == 2)
      LingPuIds.push_back({.type = HelpBosses, .startID = owner, .EndID = boss});
  }
  if (LingPuIds.empty()) End(noBosses);
  return true;
}

// Chooses the strongest boss that the player can fight. The table begins with the weakest boss, so
// the search runs backwards.
void LingPuPanel::FindOneYewaiBossToAtk() {
  if (_newType != FieldBosses) return;
  LingPuIds.clear();
  const std::vector<int32_t>& ids = Tables().lingPuData[fieldBossRow]._params;
  for (auto id = ids.rbegin(); id != ids.rend() && LingPuIds.empty(); ++id) {
    const auto boss = Find(Player().bossItem, *id);
    if (boss && boss->leftHp > 0 &&
        IsFieldBossFor(*boss->bossData, MainLevel(), Player().jingjieLevel))
      LingPuIds.push_back({.type = FieldBosses, .startID = *id, .EndID = *id});
  }
  if (LingPuIds.empty()) End(noBosses);
}

void RegisterServantQueue() {
  MyLauncher::Add<LingPuPanel>("LingPuPanel", "灵仆");
}
