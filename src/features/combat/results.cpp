// How fights end: what was won, and what comes next.

#include "config/boss.h"
#include "config/magicweapon.h"
#include "config/monster.h"
#include "core/TextManager.h"
#include "features/combat/CombatPanel.h"
#include "features/combat/combatlog.h"
#include "features/combat/rewardtexts.h"
#include "player/CharacterData.h"
#include "player/records/MagicWeaopnItem.h"
#include "player/records/TianJiZhiZhengInfo.h"
#include "player/records/dungeon.h"
#include "ui/mainscreen/MainTitlePanel.h"
#include "ui/screen.h"

using enum CombatManner;
using enum ColorMySelf;

namespace {

constexpr int lastContestFloor = 39, mostSectBossFights = 20;

void TellItems(const GameServerMessage::TocFightReward& reward) {
  for (const std::string& line : WonItems(reward.itemRewards)) Tell(line);
  for (const std::string& line : SoldItems(reward.sellItems, true)) CombatInfoTextShow::Add(line);
}

// The treasures that the party wears grow with its fights, if the hero leads with his.
void GrowTreasures(int magicExp) {
  if (!Player().character01 || !Player().character01->magicWeaponItem) return;
  for (const auto& character : {Player().character01, Player().character02, Player().character03})
    if (character && character->magicWeaponItem && character->magicWeaponItem->magicWeaponItem)
      character->magicWeaponItem->magicWeaponItem->exp += magicExp;
}

}  // namespace

void CombatPanel::OnReplayed(bool isWon) {
  if (isWon) return SetCombatVictory();
  if (combatManner == Fuben && aim.fubenData) {
    Model().CTosNewSingleInstanceReward(aim.fubenData->fubenid, 1, false);
    return;
  }
  SetFailedResult();
}

// What was fought here, the server rewards on request. Its own fights bring their reward along.
void CombatPanel::SetCombatVictory() {
  LogicModel& model = Model();
  const bool isOfTheMap =
      combatManner == Normal || combatManner == FightBoss || combatManner == ChangeMap;
  const bool isRewardedLater = isLocalCombat || (isOfTheMap && rewardInfos.empty());
  if (isRewardedLater) {
    bconnectVictoryFinish = false;
    const int point = combatpoint ? combatpoint->id : 0;
    if (!isLocalCombat)
      model.CTosFightReward();
    else if (combatManner == ChuansongMap)
      model.CTosNewChuanSongMapFightReward(point);
    else if (combatManner == Fuben)
      model.CTosNewSingleInstanceReward(aim.fubenData->fubenid, 1, true);
    else if (combatManner == TiaoZhanNpc)
      model.CTosNpcFightReward(aim.changemapdata ? aim.changemapdata->mapID : 0, point);
    else
      model.CTosNewFightReward(point);
    return;
  }
  if (combatManner == Pk || combatManner == MenpaiDiweiPk || combatManner == TiaoZhanServerNpc) {
    const std::string name = combatManner == TiaoZhanServerNpc && aim.changemapdata
                                 ? aim.changemapdata->name
                                 : OpponentName();
    Tell("恭喜道友，你战胜了 " + name);
    ChongzhiMap();
    aim = {};
    return SetWaitNextCombat();
  }
  const std::vector<TocFightReward> rewards(rewardInfos.begin(), rewardInfos.end());
  if (!rewardInfos.empty()) rewardInfos.pop_front();
  SetCombatResult(rewards,
                  fightInfos.empty() ? std::exchange(paramRewards, {}) : Maybe<TocFightReward>{});
}

void CombatPanel::AskRewardAgain() {
  if (!bconnectVictoryFinish && isLocalCombat) return SetCombatVictory();
  const bool goesOn = replay->IsRunning() || isWaitNextCombat || isConnectServerFight;
  if (!goesOn) SetFailedResultNoTips();
}

void CombatPanel::SetCombatResult(const std::vector<TocFightReward>& list,
                                  const Maybe<TocFightReward>& paramReward) {
  bconnectVictoryFinish = true;
  if (list.empty()) {
    Tell("战斗胜利!");
    return SetFailedResultNoTips();
  }
  const TocFightReward& reward = list.front();
  if (!reward.IsSuccess) return SetFailedResult();
  TocFightReward told = reward;
  if (combatpoint) told.combatpointID = combatpoint->id;
  const std::string gains = ToolManager::GetRewardSourceStr(told);
  CombatInfoTextShow::Add("战斗胜利\n" + gains);
  if (combatpoint) {
    MainTitlePanel::CombatInfoTextShowAdd(
        fmt::format("遇见了{0}\n与{0}战斗胜利\n{1}", PointName(), gains));
    GrowTreasures(combatpoint->magicExp);
  }
  TellItems(reward);
  EndWonFight(paramReward);
  SetWaitNextCombat();
}

void CombatPanel::TellParamReward(const TocFightReward& reward, const char* heading) {
  if (*heading) Tell(heading);
  if (const std::string line = TakingPartStr(reward); combatManner == SelfBoss && !line.empty())
    Tell(line);
  TellItems(reward);
}

void CombatPanel::CountSeries() {
  if (lianXuFightBoss < 1) return ChongzhiMap();
  --lianXuFightBoss;
  CheckYinDaoGameOb();
  fightBossBtn.SetText(fmt::format("({})取消", lianXuFightBoss));
}

void CombatPanel::EndWonFight(const Maybe<TocFightReward>& paramReward) {
  const bool isPrivileged = Player().tiaozhanTequan != 0;
  const auto tellParam = [&](const char* heading) {
    if (paramReward) TellParamReward(*paramReward, heading);
  };
  switch (combatManner) {
    case Normal:
    case ChuansongMap:
    case ChangeMap:
      return;
    case FightBoss:
      return CountSeries();
    case Fuben: {
      const MapData* map = Tables().mapData.Find(mapID);
      const int fights = map ? static_cast<int>(map->combatPointIDs.size()) : 0;
      if (fubenIndex < fights - 1) {
        ++fubenIndex;
        return;
      }
      [[fallthrough]];
    }
    case DuorenFuben:
      if (!fightInfos.empty()) return;
      Tell("战斗胜利，挑战副本成功");
      tellParam("获得通关奖励");
      return EndFuben();
    case Challenge: {
      const ChallengeData* row = Tables().challengeData.Find(aim.challengeID);
      tellParam("获得首通奖励");
      Tell(fmt::format("战斗胜利，挑战 {} {} 成功", row ? row->name : "", PointName()));
      const auto state = Player().challengeServerData.find(aim.challengeID);
      if (row && row->type == ChallengeType::Tianjizhizheng &&
          state != Player().challengeServerData.end())
        Tell(TextManager::SetColor(fmt::format("机缘 + {}", state->second->currentFloor * 4 + 10),
                                   SkyBlue));
      if (!isPrivileged || Player().CheckMaxFloor(aim.challengeID)) ChongzhiMap();
      return CheckYinDaoGameOb();
    }
    case TianjiZhizheng: {
      Tell("恭喜道友，你战胜了 " + OpponentName());
      const auto& contest = Player().tianJiZhiZhengInfo;
      if (!isPrivileged || !contest || contest->index > lastContestFloor) ChongzhiMap();
      return CheckYinDaoGameOb();
    }
    case WuJinShiLian:
      Tell("挑战无间炼狱" + aim.trial.Name() + "成功");
      if (!isPrivileged) ChongzhiMap();
      return CheckYinDaoGameOb();
    case RoomYiJiFuben:
      Tell("战斗胜利，挑战成功");
      tellParam("");
      return EndFuben();
    case SelfBoss:
      tellParam("获得攻击奖励");
      return ChongzhiMap();
    case TiaoZhanNpc:
    case TiaoZhanServerNpc:
      Tell("恭喜道友，你战胜了 " + (aim.changemapdata ? aim.changemapdata->name : ""));
      return ChongzhiMap();
    default:
      Tell("恭喜道友，你胜利了 ");
      return ChongzhiMap();
  }
}

void CombatPanel::SetFailedResult() {
  bconnectVictoryFinish = true;
  EndLostFight();
  SetWaitNextCombat();
}

void CombatPanel::EndLostFight() {
  switch (combatManner) {
    case Normal:
    case ChuansongMap:
      return Tell("战斗失败，敌人获胜，一无所获！");
    case FightBoss:
      Tell("战斗失败，敌人获胜，一无所获！");
      return CountSeries();
    case ChangeMap:
      return;
    case Fuben:
    case DuorenFuben:
      Tell("挑战副本失败！");
      return EndFuben();
    case RoomYiJiFuben:
      Tell("挑战遗迹战斗点失败！");
      return EndFuben();
    case Pk:
      Tell("挑战道友" + OpponentName() + "失败了！");
      return ChongzhiMap();
    case TiaoZhanNpc:
    case TiaoZhanServerNpc:
      Tell("挑战NPC" + (aim.changemapdata ? aim.changemapdata->name : "") + "失败了！");
      return ChongzhiMap();
    case SelfBoss:
      if (paramRewards) TellParamReward(*std::exchange(paramRewards, {}), "获得攻击奖励");
      Tell("挑战失败！");
      if (!KeepsAttackingBoss()) return ChongzhiMap();
      return CheckYinDaoGameOb();
    default:
      Tell("挑战失败！");
      return ChongzhiMap();
  }
}

// With the privilege for bosses the party goes on attacking, as far as the day allows.
bool CombatPanel::KeepsAttackingBoss() const {
  const BossData* boss = Tables().bossData.Find(aim.selfBossItemid);
  const int privilege = Player().bosstequan;
  if (!boss) return false;
  switch (boss->type) {
    case BossType::SelfBoss:
      return privilege != 0 && (privilege != 1 || Player().selfBossAtkTimes > 0);
    case BossType::WorldBoss:
    case BossType::YewaiBoss:
    case BossType::YuanzhuBoss:
    case BossType::RoomBoss:
      return false;
    case BossType::Zhuzai:
      return privilege != 0 && Player().zhuzaiTiaozhanTimes > 0;  // what is left of them
    case BossType::MenPaiBoss:
      return privilege != 0 && Player().menpaiBossTimes < mostSectBossFights;
    case BossType::ShituBoss:
      return privilege != 0;
    default:
      return true;
  }
}

void CombatPanel::SetFailedResultNoTips() {
  bconnectVictoryFinish = true;
  paramRewards = {};
  if (combatManner == FightBoss)
    CountSeries();
  else if (combatManner != Normal && combatManner != ChuansongMap && combatManner != ChangeMap)
    EndFuben();
  SetWaitNextCombat();
}

void CombatPanel::OnSeenElsewhere() {
  if (isConnectServerFight) SetFailedResultNoTips();
}
