// Handlers for the fights and rewards that the server sends.

#include "config/boss.h"
#include "config/monster.h"
#include "core/Bootstrap.h"
#include "core/MessageManger.h"
#include "features/bosses/ZhanDouJieSuanPanel.h"
#include "features/combat/Adventure.h"
#include "features/combat/LixianPanel.h"
#include "features/servant/servant.h"
#include "protocol/arts.h"
#include "protocol/contest.h"
#include "protocol/friends.h"
#include "protocol/marriage.h"
#include "protocol/palace.h"
#include "protocol/partner.h"
#include "protocol/sect.h"
#include "protocol/treasure.h"
#include "protocol/welfare.h"
#include "rules/sharedbosses.h"
#include "sdk/GmInf.h"
#include "ui/MenuBtn.h"
#include "ui/screen.h"
#include "ui/unwatched.h"

namespace {

using namespace GameServerMessage;

void Replay(const Maybe<TocFight>& fight, const Maybe<TocFightReward>& reward = {},
            const Maybe<TocFightReward>& paramReward = {}) {
  if (!fight || !Adventure::_instance) return;
  auto rewards = reward ? std::vector{*reward} : std::vector<TocFightReward>();
  Adventure::_instance->SetFightInfos({*fight}, std::move(rewards), paramReward);
}

// Returns whether a replay of this type of fight would break off another one that the player has
// begun. This happens if he has given up waiting for it, or if his servant has fought it and he has
// left the servant's page.
bool BreaksOffAnother(CombatManner manner) {
  const auto& adventure = Adventure::_instance;
  const bool isAwaited =
      adventure && Adventure::Manner() == manner && adventure->Now() == Adventure::Stage::Asking;
  return !isAwaited && !Fights::CheckCurrentFight(manner, /*returnMsg=*/false);
}

void ReplayUnlessLate(CombatManner manner, const Maybe<TocFight>& fight) {
  if (!BreaksOffAnother(manner)) Replay(fight);
}

// A fight that the server sends again after a lost connection has no fighters and no actions.
bool HasOnlyResult(const TocFight& fight) {
  return fight.selfIDs.empty();
}

void ShowResult(const TocChallengeBoss& fight) {
  MyLauncher::BaseCreatorShow("ZhanDouJieSuanPanel", ZhanDouJieSuanPanel::boss, fight);
}

void ReplayOrShowResult(CombatManner manner, const TocChallengeBoss& fight) {
  if (!fight.fightInfos) return;
  if (HasOnlyResult(*fight.fightInfos) || BreaksOffAnother(manner)) return ShowResult(fight);
  Replay(fight.fightInfos, fight.fightRewards, fight.canyuRewards);
}

void Reward(Adventure::Prize prize, const Maybe<TocFightReward>& reward) {
  const auto rewards = reward ? std::vector{*reward} : std::vector<TocFightReward>();
  if (Adventure::_instance) Adventure::_instance->OnReward(prize, rewards);
}

bool IsOfServant(ServantWork task, int boss) {
  const auto* servant = SpiritServant::AtWork();
  return servant && servant->TaskEquality(task, boss);
}

void ReportOfServant(const Maybe<TocFightReward>& reward, const Maybe<TocFightReward>& taking,
                     int boss) {
  MyLauncher::BaseCreatorShow("LingPuInfoPanel", int(ServantReport::Boss), reward, {taking, boss});
}

// On the panel `page`, the player can choose to see only the results of fights against this boss.
struct SkippedBoss {
  BossType type;
  const char* page;
};
constexpr SkippedBoss skippedBosses[] = {{BossType::TianDiBoss, "TianDiBaoKuPanel"},
                                         {BossType::QiZongZui, "QiZongZuiPanel"},
                                         {BossType::Zhuzai, "ZhuzaiPanel"},
                                         {BossType::TianGouBoss, "TianGouPanel"},
                                         {BossType::XueRen, "DaXueGuaiPanel"}};

// Returns nullptr if the player watches the fights against this boss.
const SkippedBoss* FindSkipped(int bossID) {
  const BossData* boss = Tables().bossData.Find(bossID);
  if (!boss) return nullptr;
  const auto* found = std::ranges::find(skippedBosses, boss->type, &SkippedBoss::type);
  if (found == std::end(skippedBosses)) return nullptr;
  const auto* page = dynamic_cast<BossPage*>(MyUiManger::GetUI(found->page));
  return page && page->IsSkip() ? found : nullptr;
}

// Updates the hit points on the boss's page. All players attack the dog (TianGou) and the snow
// monster (XueRen) together, so these must be requested. The other bosses are the player's own.
void RefreshBossPage(const SkippedBoss& boss, int bossID) {
  if (boss.type == BossType::TianGouBoss)
    Model().CTosActorWorldBossData({firstDog});  // all stages of the dog share its data
  else if (boss.type == BossType::XueRen)
    Model().CTosActorWorldBossData({bossID});
  else
    MyLauncher::Show(boss.page);
}

// Shows the result of a fight that the player has skipped. Returns false for other fights.
bool ShowEndOnly(const TocChallengeBoss& reply) {
  const SkippedBoss* skipped = FindSkipped(reply.bossID);
  if (!skipped) return false;
  const bool isWon = reply.fightInfos && reply.fightInfos->IsSuccess;
  // Tells the adventure that this fight is over, without a replay.
  if (Adventure::_instance) Adventure::_instance->OnSeenElsewhere(isWon);
  ShowResult(reply);
  if (MyUiManger::GetUI(skipped->page)->IsShown()) RefreshBossPage(*skipped, reply.bossID);
  return true;
}

// In a publisher's build, tells the publisher how fights on the usual maps end. Every third combat
// point is enough for his statistics.
void ReportToPublisher(const TocFight& fight) {
  const MapData* map = Tables().mapData.Find(fight.MapID);
  const bool isReported = map && map->type == MapType::Tavrin && fight.combatpointID % 3 == 0;
  if (Bootstrap::bZelphu && isReported)
    Zelph::GmInf::dupRec(std::to_string(fight.MapID), /*result=*/fight.IsSuccess ? "1" : "0",
                         /*useTime=*/"1");
}

}  // namespace

SpiritServant* SpiritServant::AtWork() {
  Panel* panel = MyUiManger::GetUI("LingPuPanel");
  return panel && panel->IsShown() ? dynamic_cast<SpiritServant*>(panel) : nullptr;
}

namespace GameServerMessage {

void LogicModel::STocFight(const TocFight& reply) {
  ReportToPublisher(reply);
  using enum CombatManner;
  // The player has asked for the boss of his map, or somebody stands in his way to another one.
  ReplayUnlessLate(Adventure::Manner() == ChangeMap ? ChangeMap : FightBoss, reply);
}
void LogicModel::STocPK(const TocPK& reply) {
  ReplayUnlessLate(CombatManner::Pk, reply.fightInfos);
}
void LogicModel::STocFightNpc(const TocFightNpc& reply) {
  ReplayUnlessLate(CombatManner::TiaoZhanServerNpc, reply.fightInfo);
}
void LogicModel::STocFightYeWaiMonster(const TocFightYeWaiMonster& reply) {
  ReplayUnlessLate(CombatManner::TiaoZhanServerNpc, reply.fightInfos);
}
void LogicModel::STocFightChuanSongMap(const TocFightChuanSongMap& reply) {
  Replay(reply.fightInfos, reply.fightRewards);
}
void LogicModel::STocFightTianJiZhiZheng(const TocFightTianJiZhiZheng& reply) {
  ReplayOrShowResult(CombatManner::TianjiZhizheng,
                     {.fightInfos = reply.fightInfos, .fightRewards = reply.reward});
}
void LogicModel::STocChallengeBoss(const TocChallengeBoss& reply) {
  if (IsOfServant(OwnBosses, reply.bossID) || IsOfServant(FieldBosses, reply.bossID))
    return ReportOfServant(reply.fightRewards, reply.canyuRewards, reply.bossID);
  if (!ShowEndOnly(reply)) ReplayOrShowResult(CombatManner::SelfBoss, reply);
}
// Shows a fight against another player's boss. If a spirit servant has fought it for the player,
// only its report is shown.
void LogicModel::STocFightYuanZhuBoss(const TocFightYuanZhuBoss& reply) {
  if (IsOfServant(HelpBosses, reply.bossid))
    return ReportOfServant(reply.fightRewards, reply.canyuRewards, reply.bossid);
  ReplayOrShowResult(CombatManner::SelfBoss, {.bossID = reply.bossid,
                                              .fightInfos = reply.fightInfos,
                                              .fightRewards = reply.fightRewards,
                                              .canyuRewards = reply.canyuRewards});
}
// Shows a fight against a boss whom a master and his pupil attack together.
void LogicModel::STocFightShiTuBoss(const TocFightShiTuBoss& reply) {
  TocChallengeBoss fight{.fightInfos = reply.fightInfos,
                         .fightRewards = reply.fightRewards,
                         .canyuRewards = reply.canyuRewards};
  for (const auto [id, boss] : Tables().bossData)  // the reply contains only the boss's map
    if (reply.canyuRewards && boss->mapid == reply.canyuRewards->MapID) fight.bossID = id;
  ReplayOrShowResult(CombatManner::SelfBoss, fight);
}
void LogicModel::STocFightTongXinSuoBoss(const TocFightTongXinSuoBoss& reply) {
  ReplayOrShowResult(
      CombatManner::SelfBoss,
      {.bossID = reply.bossID, .fightInfos = reply.fightInfos, .fightRewards = reply.fightRewards});
}
// Shows a fight on a floor of the endless trial.
void LogicModel::STocFightWuJinShiLian(const TocFightWuJinShiLian& reply) {
  const bool isLate = BreaksOffAnother(CombatManner::WuJinShiLian);
  if (reply.fightInfos && (isLate || HasOnlyResult(*reply.fightInfos)))
    return ShowResult({.fightInfos = reply.fightInfos,
                       .fightRewards = reply.fightRewards,
                       .canyuRewards = reply.canyuRewards});
  const int kind = std::max(reply.type - 1, 0);  // the server counts the parts of the trial from 1
  if (Adventure::_instance) Adventure::_instance->SetTrial({.kind = kind, .floor = reply.floor});
  Replay(reply.fightInfos, reply.fightRewards, reply.canyuRewards);
}
void LogicModel::STocFightMenPaiOtherMember(const TocFightMenPaiOtherMember& reply) {
  if (reply.id < 1 || !reply.fightInfos) return;  // The office was free, or there was no fight.
  if (BreaksOffAnother(CombatManner::MenpaiDiweiPk)) return;
  if (Adventure::_instance) Adventure::_instance->SetTocFightPosTiaozhan(*reply.fightInfos);
  MenuBtn::OnCombatBtnClick();
}
// Shows the fights in a dungeon for one player, or on a floor of a tower.
void LogicModel::STocFightFuBen(const TocFightFuBen& reply) {
  const bool hasFight = !reply.fightInfos.empty() && !reply.fightRewards.empty();
  const bool isInDungeon = reply.fubenType == VQINSTANCETYPE_SINGLE;
  const bool isInTower = reply.fubenType == VQINSTANCETYPE_CHALLENGE;
  const bool isLate = BreaksOffAnother(isInTower ? CombatManner::Challenge : CombatManner::Fuben);
  // If a reply was lost with the connection, the server repeats only the result of the fight.
  if (hasFight && (isLate || HasOnlyResult(reply.fightInfos[0])))
    return ShowResult({.fightInfos = reply.fightInfos[0],
                       .fightRewards = reply.fightRewards[0],
                       .canyuRewards = reply.paramRewards});
  // The other types are for teams and bosses, whose fights come in messages of their own.
  if ((isInDungeon || isInTower) && !isLate && Adventure::_instance)
    Adventure::_instance->SetTocFightFuben(reply);
}

void LogicModel::STocFightReward(const TocFightReward& reply) {
  Reward(Adventure::Prize::OfServer, reply);
}
void LogicModel::STocNewFightReward(const TocNewFightReward& reply) {
  Reward(Adventure::Prize::OfMap, reply.reward);
}
void LogicModel::STocNewChuanSongMapFightReward(const TocNewChuanSongMapFightReward& reply) {
  Reward(Adventure::Prize::OfTransferMap, reply.reward);
}
void LogicModel::STocNpcFightReward(const TocNpcFightReward& reply) {
  Reward(Adventure::Prize::OfNpc, reply.reward);
}
void LogicModel::STocNewSingleInstanceReward(const TocNewSingleInstanceReward& reply) {
  if (!Adventure::_instance) return;
  auto rewards = reply.fightRewards;
  if (!reply.isSuccess) rewards = {TocFightReward{}};
  Adventure::_instance->OnReward(Adventure::Prize::OfDungeon, rewards, reply.paramRewards);
}

void LogicModel::STocCommonFightFailNotice(const TocCommonFightFailNotice& reply) {
  if (Adventure::_instance) Adventure::_instance->OnRefused(reply.type, reply.errCode);
}

void LogicModel::STocChangeMap(const TocChangeMap& reply) {
  if (reply.bSuccess && Adventure::_instance) Adventure::_instance->OnMapChanged();
}

// A transfer charm has taken the player to 试剑崖 (the practice cliff), or he has left it.
void LogicModel::STocChangeChuanSongMap(const TocChangeChuanSongMap& reply) {
  if (!reply.bSuccess) return;
  const bool hasReturned = reply.mapID == 0;
  if (hasReturned) {  // OnFarMapLeft breaks off his fight there
    MessageManger::Show("修炼多时，是到了离开的时候了");
    MessageManger::Show("你离开了试剑崖");
  } else if (Adventure::_instance) {
    // Breaks off the fight on his old map. The next one begins on the cliff.
    Adventure::_instance->ZhongduanCombat("你离开了地图！");
  }
}

void LogicModel::STocQuickFight(const TocQuickFight& reply) {
  if (SpiritServant::AtWork() && Player().lingPuInfo)
    return MyLauncher::BaseCreatorShow("LingPuInfoPanel", int(ServantReport::QuickFight), reply);
  LixianPanel::Instance().Show(reply);
}

// Shows what was won while the player was offline, or keeps it until LixianPanel exists.
void LogicModel::STocLeaveReward(const TocLeaveReward& reply) {
  if (LixianPanel::_instance) return LixianPanel::_instance->Show(reply);
  cache_LevelReward = std::make_shared<TocLeaveReward>(reply);
}

void LogicModel::CacheLevelRewardShow() {
  if (const auto held = std::exchange(cache_LevelReward, nullptr))
    LixianPanel::Instance().Show(*held);
}

}  // namespace GameServerMessage
