// How fights end: what was won, and what comes next.

#include "config/boss.h"
#include "config/csvmanager.h"
#include "config/item.h"
#include "config/magicweapon.h"
#include "config/monster.h"
#include "core/TextManager.h"
#include "features/combat/CombatPanel.h"
#include "features/combat/combatlog.h"
#include "net/LogicModel.h"
#include "player/CharacterData.h"
#include "player/PlayerInfoForSocket.h"
#include "player/records/MagicWeaopnItem.h"
#include "player/records/TianJiZhiZhengInfo.h"
#include "player/records/dungeon.h"
#include "ui/mainscreen/MainTitlePanel.h"

using enum CombatManner;
using enum ColorMySelf;

namespace {

constexpr int lastContestFloor = 39, mostBossFights = 20;

const PlayerInfoForSocket& Player() {
  return *PlayerInfoForSocket::_instance;
}

// "金钱 +50" in its colour; empty for nothing.
std::string Gain(const char* what, int64_t value, ColorMySelf color) {
  return value > 0 ? TextManager::SetColor(fmt::format("{} +{}", what, value), color) : "";
}

std::string NameOf(const Inventory& row) {
  return TextManager::SetQualityColor(row.name, row.quality);
}

void TellItems(const GameServerMessage::TocFightReward& reward) {
  const CsvManager& tables = *CsvManager::_instance;
  for (const auto& item : reward.itemRewards)
    if (const Inventory* row = tables.inventory.Find(item.id))
      Tell(fmt::format("获得 {}x{}", NameOf(*row), item.count));
  for (const auto& item : reward.sellItems) {
    const Inventory* row = tables.inventory.Find(item.id);
    const auto& sells = Player().equipSellSetDataDic;
    const auto setting = row ? sells.find(row->quality) : sells.end();
    if (setting == sells.end()) continue;
    CombatInfoTextShow::Add(fmt::format("{}， {} 已出售，获得金币+{:.0f}",
                                        setting->second ? "设定卖出" : "背包已满", NameOf(*row),
                                        static_cast<double>(row->salePrice)));
  }
}

// The treasures that the party wears grow with its fights.
void GrowTreasures(int magicExp) {
  for (const auto& character : {Player().character01, Player().character02, Player().character03})
    if (character && character->magicWeaponItem && character->magicWeaponItem->magicWeaponItem)
      character->magicWeaponItem->magicWeaponItem->exp += magicExp;
}

// All that a fight gave besides items, on a line of its own for each kind of company.
std::string GetRewardSourceStr(const GameServerMessage::TocFightReward& l,
                               const CombatPoint* point) {
  std::string exp, money, sect, xiuwei, xiayi, jiyuan;
  if (l.props) {
    const auto& props = *l.props;
    for (const auto type : props.propTypes) {
      switch (type) {
        case GameServerMessage::VQPROPTYPE_EXP:
          exp = Gain("阅历", props.Exp, SkyBlue);
          break;
        case GameServerMessage::VQPROPTYPE_MONEY:
          money = Gain("金钱", props.Coin, Battle_Green);
          break;
        case GameServerMessage::VQPROPTYPE_GONGXIAN:
          if (props.MenpaiGongxian >= 1)
            sect = Gain("门派贡献", props.MenpaiGongxian, Blue) + "，" +
                   Gain("门派威望", props.MenpaiGongxian, Blue);
          break;
        case GameServerMessage::VQPROPTYPE_XIUWEI: {
          const int64_t value = props.JingjieCurrentXiuwei;
          xiuwei = Gain("修为", value, value > 3 ? Red : value == 3 ? Battle_Green : Dark);
          break;
        }
        case GameServerMessage::VQPROPTYPE_XIAYIVALUE:
          xiayi = Gain("侠义值", props.XiayiValue, Battle_Green);
          break;
        case GameServerMessage::VQPROPTYPE_JIYUANVALUE:
          jiyuan = Gain("机缘", props.Jiyuan, Battle_Green);
          break;
        default:
          break;
      }
    }
  }
  std::string line;
  for (const std::string& part : {Gain("经验", l.charExp1, Battle_Green), money, xiayi, xiuwei, exp,
                                  jiyuan, Gain("炼狱积分", l.lianyujifen, Battle_Green)})
    if (!part.empty()) line += (line.empty() ? "" : "，") + part;
  if (!sect.empty()) line += "\n" + sect;
  if (point && point->magicExp > 0 && Player().character01->magicWeaponItem) {
    line += "\n" + Gain("法宝成长度", point->magicExp, Battle_Pink);
    GrowTreasures(point->magicExp);
  }
  return line;
}

// What even a lost fight against a boss gives.
std::string AttackReward(const GameServerMessage::TocFightReward& reward) {
  std::string line;
  for (const std::string& part :
       {Gain("经验", reward.charExp1, SkyBlue), Gain("金钱", reward.extraCoin, SkyBlue),
        Gain("侠义值", reward.xiayivalue, SkyBlue),
        Gain("门派贡献", reward.menpaiGongxian, SkyBlue), Gain("修为", reward.extraXiuWei, Red)})
    if (!part.empty()) line += (line.empty() ? "" : "，") + part;
  return line;
}

}  // namespace

void CombatPanel::OnReplayed(bool isWon) {
  if (isWon) return SetCombatVictory();
  if (combatManner == Fuben && aim.fubenData) {
    LogicModel::Instance->CTosNewSingleInstanceReward(aim.fubenData->fubenid, 1, false);
    return;
  }
  SetFailedResult();
}

// What was fought here, the server rewards on request. Its own fights bring their reward along.
void CombatPanel::SetCombatVictory() {
  LogicModel& model = *LogicModel::Instance;
  const bool isRewardedLater = isLocalCombat || combatManner == Normal ||
                               combatManner == FightBoss || combatManner == ChangeMap;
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
  if (!bconnectVictoryFinish && isLocalCombat) SetCombatVictory();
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
  const std::string gains = GetRewardSourceStr(reward, combatpoint);
  CombatInfoTextShow::Add("战斗胜利\n" + gains);
  if (combatpoint)
    MainTitlePanel::CombatInfoTextShowAdd(fmt::format("与{}战斗胜利\n{}", PointName(), gains));
  TellItems(reward);
  EndWonFight(paramReward);
  SetWaitNextCombat();
}

void CombatPanel::TellReward(const TocFightReward& reward, const char* heading) {
  if (*heading) Tell(heading);
  if (const std::string line = AttackReward(reward); combatManner == SelfBoss && !line.empty())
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
    if (paramReward) TellReward(*paramReward, heading);
  };
  switch (combatManner) {
    case Normal:
    case ChuansongMap:
    case ChangeMap:
      return;
    case FightBoss:
      return CountSeries();
    case Fuben: {
      const MapData* map = CsvManager::_instance->mapData.Find(mapID);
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
      const ChallengeData& row = CsvManager::_instance->challengeData[aim.challengeID];
      tellParam("获得首通奖励");
      Tell(fmt::format("战斗胜利，挑战 {} {} 成功", row.name, PointName()));
      const auto state = Player().challengeServerData.find(aim.challengeID);
      if (row.type == ChallengeType::Tianjizhizheng && state != Player().challengeServerData.end())
        Tell(Gain("机缘", state->second->currentFloor * 4 + 10, SkyBlue));
      if (!isPrivileged || Player().CheckMaxFloor(aim.challengeID)) ChongzhiMap();
      return CheckYinDaoGameOb();
    }
    case TianjiZhizheng: {
      Tell("恭喜道友，你战胜了 " + OpponentName());
      const auto& contest = Player().tianJiZhiZhengInfo;
      if (!isPrivileged || !contest || contest->index > lastContestFloor) ChongzhiMap();
      return CheckYinDaoGameOb();
    }
    case WuJinShiLian: {
      const Trial trial = CurrentTrial();
      Tell(fmt::format("挑战无间炼狱{}第{}层成功", trial.name, trial.floor));
      tellParam("");
      if (!isPrivileged) ChongzhiMap();
      return CheckYinDaoGameOb();
    }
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
      Tell("恭喜道友，你胜利了");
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
      if (paramRewards) TellReward(*std::exchange(paramRewards, {}), "获得攻击奖励");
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
  const BossData* boss = CsvManager::_instance->bossData.Find(aim.selfBossItemid);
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
      return privilege != 0 && Player().zhuzaiTiaozhanTimes < mostBossFights;
    case BossType::MenPaiBoss:
      return privilege != 0 && Player().menpaiBossTimes < mostBossFights;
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
