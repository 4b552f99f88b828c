#include "features/servant/LingPuPanel.h"

#include <ranges>

#include "config/boss.h"
#include "config/home.h"
#include "config/vip.h"
#include "core/MessageManger.h"
#include "features/bosses/attack.h"
#include "features/combat/Adventure.h"
#include "features/combat/Fights.h"
#include "features/dungeons/FloorChallenge.h"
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

// Returns whether the servant may buy another attempt. VIP level and settings limit the number.
bool MayBuyEntry(const FubenData& dungeon) {
  const VipData* vip = Tables().vipData.Find(Player().vipLevel);
  const int bought = Player().fubenBuyTimes;
  return dungeon.type == FubenData::Ordinary && vip && bought < vip->fubenTimes &&
         bought < SettingOf(ServantSetting::DungeonEntries) &&
         Player().diamond >= dungeonAttemptPrice;
}

}  // namespace

// Returns whether the bags have room for what the servant brings. If not, shows a toast.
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

// Gives the servant new tasks in place of the old ones. He begins with the last of them.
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
  pendingRequest.Await(AskForBosses());
}

// Ends the servant's work and forgets the remaining tasks.
void LingPuPanel::Clear() {
  _newType = noWork;
  _newMonsterID = -1;
  isReporting = false;
  LingPuIds.clear();
  nextStep.Stop();
  pendingRequest.Stop();
}

void LingPuPanel::End(const std::string& toast) {
  Clear();
  MessageManger::Show(toast);
}

// Drops the current task, because it is complete. The servant goes on with the next one.
void LingPuPanel::DropTask() {
  LingPuIds.pop_back();
  GoOn();
}

void LingPuPanel::GoOn(float seconds) {
  nextStep.Stop();
  nextStep = After(seconds, {this, &LingPuPanel::Step});
}

// Called when the report about the last task has ended. Then the servant does the next one.
void LingPuPanel::Resume() {
  isReporting = false;
  if (IsWorking() && !pendingRequest.IsRunning()) GoOn();
}

// Called when the server has replied to the servant's request, or when the reply is lost. Most
// replies open a report for the player. Then the servant goes on when the report ends (Resume).
void LingPuPanel::OnAnswered(Series::End end) {
  if (!IsWorking()) return;  // the work was stopped in the meantime
  if (end != Series::End::Done) {
    Clear();
    return SayInterrupted(end);
  }
  if (!isReporting) GoOn();
}

// Takes the next step of the current task, which is the last one in the list.
void LingPuPanel::Step() {
  if (LingPuIds.empty()) return Finish();
  constexpr const char* soWorkEnds = ",结束任务";  // how the toast about a full bag ends
  if (!HasRoomForSpoils(soWorkEnds)) {
    Clear();
    return SayInterrupted(Series::End::Refused);
  }
  const LingPuFubenData task = LingPuIds.back();
  _newType = task.type;
  _newMonsterID = task.EndID;
  WorkOn(task);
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

// Sends the next request for the current task, such as a fight. OnAnswered hears of the reply. If
// the task is complete, the next one follows. If the servant can't go on, his work ends.
void LingPuPanel::WorkOn(const LingPuFubenData& task) {
  switch (task.type) {
    case Dungeons:
    case TeamDungeons:
      return SweepDungeon(task);
    case OwnBosses:
      return AtkBoss(task);
    case HelpBosses:
    case FieldBosses:
      return FightListedBoss(task);
    case Towers:
      return SaoDangChallengeData(task.EndID);
    case QuickFights:
      return QuickFight();
    default:
      return End("执行错误");
  }
}

void LingPuPanel::QuickFight() {
  if (const std::string why = WhyNoQuickFight(); !why.empty()) return End(why);
  const auto request = Fights::AskQuickFight(QuickFightPrice(Player().saodangBuyTimes));
  if (!request) return Clear();
  Await(*request);
}

// Requests a sweep, which brings the dungeon's rewards without a fight, or buys another attempt.
void LingPuPanel::SweepDungeon(const LingPuFubenData& task) {
  const FubenData& dungeon = Tables().fubendata[task.startID];
  if (EntriesOf(dungeon) > 0) return Await(Model().CTosSaoDangFuBen(task.fubenType, task.EndID));
  if (MayBuyEntry(dungeon)) return Await(Model().CTosBuyFuBenTimes(task.startID));
  DropTask();
}

// Requests a fight against a boss whom the server has listed. The servant fights him only once.
void LingPuPanel::FightListedBoss(const LingPuFubenData& task) {
  const bool isToHelp = task.type == HelpBosses;
  const int fightsLeft = isToHelp ? Player().yuanzhuTimes : Player().yewaiBossAtkTimes;
  if (fightsLeft < 1) return End("执行完成");
  LingPuIds.pop_back();
  if (!isToHelp) return Await(Model().CTosChallengeBoss(task.EndID, /*menpaiID=*/0));
  constexpr int usualBoss = 0;  // 1 would be the New Year beast
  Await(Model().CTosFightYuanZhuBoss(/*actorid=*/task.startID, task.EndID, usualBoss));
}

// Requests a fight against one of the player's own bosses, until the boss is dead. If the player
// can't fight, a toast says why, and the work ends.
void LingPuPanel::AtkBoss(const LingPuFubenData& task) {
  const auto boss = Find(Player().bossItem, task.EndID);
  if (!boss || boss->leftHp <= 0) return DropTask();
  const int level = boss->bossData->lv;
  // Each of these checks shows its own toast. After the first that fails, the others don't run.
  const bool canFight =
      !IsHindered({{MainLevel() < level, fmt::format("等级不足 {} ，无法挑战", level)}}) &&
      IsFreeForBoss() && !IsHindered({{Player().selfBossAtkTimes < 1, "攻击次数不够，无法攻击"}});
  if (!canFight) return Clear();
  Await(Model().CTosChallengeBoss(task.EndID, /*menpaiID=*/0));
}

// Requests a tower's rewards up to the player's best floor, without fights (a sweep). If he has got
// them already, requests to reset the tower, or first to buy a reset.
void LingPuPanel::SaoDangChallengeData(int id) {
  const FloorChallenge tower(id);
  const auto endBecause = [this](const std::string& why) {
    MessageManger::Show(why);
    End("执行完成");
  };
  // While the player fights in a tower himself, he can't sweep any.
  if (Adventure::Manner() == CombatManner::Challenge) return End("执行完成");
  if (tower.CanSweep()) return Await(Model().CTosSaoDangFuBen(VQINSTANCETYPE_CHALLENGE, id));
  // If the player has never got beyond the first floor, a reset would bring nothing.
  if (tower.State().historyFloor < 2) return endBecause("已扫荡到历史最高层");
  if (tower.State().leftChongzhiTimes >= 1) return Await(Model().CTosTiaoZhanFuBenChongZhi(id));
  if (const std::string why = tower.WhyNoPurchase(); !why.empty()) return endBecause(why);
  Await(Model().CTosBuyTiaoZhanChongZhiTimes(id));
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

// Chooses the strongest boss that the player can fight. The table begins with the weakest one.
void LingPuPanel::FindOneYewaiBossToAtk() {
  if (_newType != FieldBosses) return;
  LingPuIds.clear();
  for (const int id : Tables().lingPuData[fieldBossRow]._params | std::views::reverse) {
    const auto boss = Find(Player().bossItem, id);
    if (!boss || boss->leftHp <= 0) continue;
    if (IsFieldBossFor(*boss->bossData, MainLevel(), Player().jingjieLevel))
      return LingPuIds.push_back({.type = FieldBosses, .startID = id, .EndID = id});
  }
  End(noBosses);
}

void RegisterServantQueue() {
  MyLauncher::Add<LingPuPanel>("LingPuPanel", "灵仆");
}
