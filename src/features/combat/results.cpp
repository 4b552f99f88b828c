// The part of the class Adventure that handles the end of a fight and its rewards.

#include "battle/CombatInfo.h"
#include "config/boss.h"
#include "config/monster.h"
#include "core/TextManager.h"
#include "features/combat/Adventure.h"
#include "features/combat/CombatUI.h"
#include "features/combat/combatlog.h"
#include "features/combat/rewardtexts.h"
#include "features/mainscreen/MainTitlePanel.h"
#include "features/realm/JingJiePanel.h"
#include "player/records/TianJiZhiZhengInfo.h"
#include "player/records/dungeonrecords.h"
#include "player/state/Find.h"
#include "protocol/sect.h"
#include "rules/gate.h"
#include "rules/sects.h"
#include "ui/screen.h"

using enum CombatManner;
using enum ColorMySelf;

namespace {

void TellItems(const GameServerMessage::TocFightReward& reward) {
  for (const std::string& line : WonItems(reward.itemRewards)) Tell(line);
  for (const std::string& line : SoldItems(reward.sellItems, /*onlyWithSetting=*/true))
    CombatInfoTextShow::Add(line);
}

// Returns whether the party fights the usual monsters of its map, or changes to another map.
bool IsUsualFight(CombatManner manner) {
  return manner == Normal || manner == ChuansongMap || manner == ChangeMap;
}

}  // namespace

// Called when the player has seen a fight to its end. Goes on with his victory or defeat.
void Adventure::OnReplayed(const Shared<CombatInfo>& fight) {
  if (stage != Stage::Fighting) return;
  isWon = fight->IsSuccess;
  const bool isContest = plan.manner == MenpaiDiweiPk;
  if (isContest && !fight->isOwn) {  // the player has only watched a fight between others
    Tell(WhoWon(*fight));
    return EndFight(FightEnd::Won);  // as after his own victories, he has time to read the result
  }
  // In a contest, the server can choose the opponent. Then only `fight` has his name.
  if (isContest && plan.opponent.empty() && !fight->targetIDs.empty())
    plan.opponent = fight->targetIDs[0]->name;
  if (isWon) return SetCombatVictory();
  // A defeat ends the party's run through a dungeon, so the server must know of it. It doesn't yet
  // if the client has computed the fight.
  const bool mustReportDefeat = plan.manner == Fuben && isLocalCombat;
  if (!mustReportDefeat) return SetFailedResult();
  awaitedPrize = Prize::OfDungeon;
  AskReward();  // this request tells the server whether the fight was won
}

// Returns which reward the client must request, or None if the server has already sent it.
Adventure::Prize Adventure::PrizeOfFight() const {
  // The server sends a fight with its reward. Only on the map, it may leave that for later.
  const bool mayLackReward =
      plan.manner == Normal || plan.manner == FightBoss || plan.manner == ChangeMap;
  if (!isLocalCombat) return mayLackReward && rewardInfos.empty() ? Prize::OfServer : Prize::None;
  switch (plan.manner) {
    case ChuansongMap:
      return Prize::OfTransferMap;
    case Fuben:
      return Prize::OfDungeon;
    case TiaoZhanNpc:
      return Prize::OfNpc;
    default:
      return Prize::OfMap;
  }
}

// Requests the reward for the last fight from the server.
void Adventure::AskReward() {
  const int point = combatpoint ? combatpoint->id : 0;
  Await(Stage::Rewarding);
  // Shows OnReconnected whether the reward has come.
  monstersBeatenBefore = Player().todayDaguaiNum;
  switch (awaitedPrize) {
    case Prize::OfServer:
      Model().CTosFightReward();
      break;
    case Prize::OfMap:
      Model().CTosNewFightReward(point);
      break;
    case Prize::OfTransferMap:
      Model().CTosNewChuanSongMapFightReward(point);
      break;
    case Prize::OfNpc:
      Model().CTosNpcFightReward(plan.map ? plan.map->mapID : 0, point);
      break;
    case Prize::OfDungeon:
      Model().CTosNewSingleInstanceReward(plan.dungeon ? plan.dungeon->fubenid : 0,
                                          /*combatpointnum=*/1, isWon);
      break;
    case Prize::None:
      break;
  }
}

// Returns whether the player has asked to leave the far map on which his party fights. The server
// then refuses any further reward for victories there.
static bool IsLeavingFarMap() {
  using namespace GameServerMessage;
  return Adventure::Manner() == ChuansongMap &&
         (Model().Awaits<TosCancelMenPaiShiWu>() || Model().Awaits<TosFinishMenPaiShiWu>() ||
          Model().Awaits<TosChangeChuanSongMap>());
}

// Called when the party has won a fight. Shows its reward, or requests it first.
void Adventure::SetCombatVictory() {
  if (IsLeavingFarMap()) return SetWaitNextCombat();
  awaitedPrize = PrizeOfFight();
  if (awaitedPrize != Prize::None) return AskReward();
  const bool comesWithoutReward =
      plan.manner == Pk || plan.manner == MenpaiDiweiPk || plan.manner == TiaoZhanServerNpc;
  if (comesWithoutReward) {
    Tell("恭喜道友，你战胜了 " + OpponentName());
    return EndFight(FightEnd::Won);
  }
  // The server can send several fights at once, each with its own reward. After the last one, the
  // player also gets a reward for all of them (paramRewards).
  std::vector<TocFightReward> reward;
  if (!rewardInfos.empty()) {
    reward.push_back(std::move(rewardInfos.front()));
    rewardInfos.pop_front();
  }
  Maybe<TocFightReward> finalReward;
  if (fightInfos.empty()) finalReward = std::exchange(paramRewards, {});
  SetCombatResult(reward, finalReward);
}

// Gives up the fight after a lost connection, because a second request could cost another attempt.
void Adventure::GiveUpAsking() {
  if (plan.manner != ChangeMap) Tell("连接中断，请查看战况后再战");
  EndRefused();
}

// The reply for which the party was waiting may have been lost with the connection.
void Adventure::OnReconnected() {
  if (stage == Stage::Asking) return GiveUpAsking();
  if (stage != Stage::Rewarding) return;
  const bool wasReportingDefeat = awaitedPrize == Prize::OfDungeon && !isWon;
  // A second report of the same defeat could cost the player another attempt.
  if (wasReportingDefeat) return SetFailedResult();
  // If the number of monsters beaten today is unchanged, the server hasn't given the reward yet.
  if (Player().todayDaguaiNum == monstersBeatenBefore) return AskReward();
  Tell("战斗胜利!");
  EndWonFight({});
  SetWaitNextCombat();
}

void Adventure::OnReward(Prize prize, const std::vector<TocFightReward>& list,
                         const Maybe<TocFightReward>& paramReward) {
  if (stage == Stage::Rewarding && prize == awaitedPrize) return SetCombatResult(list, paramReward);
  if (list.empty() || !list.front().IsSuccess) return;
  // This reward belongs to an earlier fight. The player gets it, but the current fight goes on.
  GrowTreasures(list.front());
  CombatInfoTextShow::Add(ToolManager::GetRewardSourceStr(list.front()));
  TellItems(list.front());
  if (paramReward) TellParamReward(*paramReward, "获得通关奖励");
}

void Adventure::SetCombatResult(const std::vector<TocFightReward>& list,
                                const Maybe<TocFightReward>& paramReward) {
  if (list.empty()) {
    Tell("战斗胜利!");
    return SetFailedResultNoTips(FightEnd::Won);
  }
  TocFightReward reward = list.front();
  if (!reward.IsSuccess) return SetFailedResult();
  if (combatpoint) reward.combatpointID = combatpoint->id;
  GrowTreasures(reward);
  const std::string gains = ToolManager::GetRewardSourceStr(reward);
  CombatInfoTextShow::Add("战斗胜利\n" + gains);
  if (combatpoint)
    MainTitlePanel::CombatInfoTextShowAdd(
        fmt::format("遇见了{0}\n与{0}战斗胜利\n{1}", PointName(), gains));
  TellItems(reward);
  EndWonFight(paramReward);
  SetWaitNextCombat();
}

void Adventure::TellParamReward(const TocFightReward& reward, const char* heading) {
  if (*heading) Tell(heading);
  if (const std::string line = TakingPartStr(reward); !line.empty()) Tell(line);
  TellItems(reward);
}

// Lets the party leave the map's boss, unless the player has chosen a series of fights against him.
void Adventure::CountSeries(FightEnd how) {
  if (lianXuFightBoss < 1) return ChongzhiMap(how);
  --lianXuFightBoss;
}

// Decides whom the party fights after a victory. If `plan` stays as it is, a fight of the same type
// follows. ChongzhiMap changes it, so that the party fights the usual monsters of its map again.
void Adventure::EndWonFight(const Maybe<TocFightReward>& paramReward) {
  if (IsUsualFight(plan.manner)) return;
  const bool isAgainstBossOfMap = plan.manner == FightBoss;
  if (isAgainstBossOfMap) return CountSeries(FightEnd::Won);  // there may be ten such fights
  const bool isInDungeon = plan.manner == Fuben || plan.manner == DuorenFuben;
  if (isInDungeon) return EndWonFightInDungeon(paramReward);  // it usually has several fights
  TellVictory(paramReward);
  if (!ClimbsOn()) ChongzhiMap(FightEnd::Won);  // unless a tower's next floor follows
}

// Tells the player that he has won. Only some fights have an additional reward (paramReward).
void Adventure::TellVictory(const Maybe<TocFightReward>& paramReward) {
  const auto tellParamReward = [&](const char* heading) {
    if (paramReward) TellParamReward(*paramReward, heading);
  };
  switch (plan.manner) {
    case Challenge:
      tellParamReward("获得首通奖励");
      return TellFloor();
    case WuJinShiLian:
      return Tell("挑战无尽炼狱" + plan.trial.Name() + "成功");
    case RoomYiJiFuben:
      Tell("战斗胜利，挑战成功");
      return tellParamReward(/*heading=*/"");
    case SelfBoss:
      return tellParamReward("获得攻击奖励");
    case TianjiZhizheng:
    case TiaoZhanNpc:
    case TiaoZhanServerNpc:
      return Tell("恭喜道友，你战胜了 " + OpponentName());
    default:
      return Tell("恭喜道友，你胜利了 ");
  }
}

// Returns whether the party goes on to a tower's next floor by itself, which needs a privilege.
bool Adventure::ClimbsOn() const {
  if (Player().tiaozhanTequan == 0) return false;
  const auto& contest = Player().tianJiZhiZhengInfo;
  switch (plan.manner) {
    case Challenge:
      return !Player().CheckMaxFloor(plan.challengeID);
    case TianjiZhizheng:
      return contest && contest->index < gateFloors;
    case WuJinShiLian:
      return true;
    default:
      return false;
  }
}

void Adventure::SetFailedResult() {
  EndLostFight();
  SetWaitNextCombat();
}

// Goes on to the dungeon's next fight, or leaves it with the reward for all fights (paramReward).
void Adventure::EndWonFightInDungeon(const Maybe<TocFightReward>& paramReward) {
  const MapData* map = Tables().mapData.Find(mapID);
  const int fights = map ? static_cast<int>(map->combatPointIDs.size()) : 0;
  // The reward for all fights comes with the last one.
  const bool hasNext = plan.manner == Fuben && fubenIndex < fights - 1 && !paramReward;
  const bool hasUnseen = !fightInfos.empty();  // the server can send several fights at once
  if (hasNext || hasUnseen) {
    ++fubenIndex;
    return;
  }
  Tell("战斗胜利，挑战副本成功");
  if (paramReward)
    TellParamReward(*paramReward, "获得通关奖励");
  else if (plan.manner == DuorenFuben)
    Tell(helpedForNothing);
  const bool wasQuick = plan.manner == Fuben;  // so its fights were shown without a verdict
  if (wasQuick && CombatUI::_instance) CombatUI::_instance->ShowVerdict();
  ChongzhiMap(FightEnd::Won);
}

// Tells the player that he has won on a floor of a tower.
void Adventure::TellFloor() const {
  const ChallengeData* tower = Tables().challengeData.Find(plan.challengeID);
  Tell(fmt::format("战斗胜利，挑战 {} {} 成功", tower ? tower->name : "", PointName()));
  const auto state = Find(Player().challengeServerData, plan.challengeID);
  if (!tower || tower->type != ChallengeType::Tianjizhizheng || !state) return;
  constexpr int fortune = 10, morePerFloor = 4;  // the jiyuan that a floor brings
  Tell(TextManager::SetColor(fmt::format("机缘 + {}", fortune + morePerFloor * state->currentFloor),
                             SkyBlue));
}

// Decides whom the party fights after a defeat. If `plan` stays as it is, a fight of the same type
// follows. ChongzhiMap changes it, so that the party fights the usual monsters of its map again.
void Adventure::EndLostFight() {
  TellDefeat();
  if (IsUsualFight(plan.manner)) return;
  const bool isAgainstBossOfMap = plan.manner == FightBoss;
  if (isAgainstBossOfMap) return CountSeries(FightEnd::Lost);  // doesn't end a series
  const bool attacksAgain = plan.manner == SelfBoss && KeepsAttackingBoss();
  plan.isPersistent = attacksAgain;  // shows IsSeries that the same boss follows
  if (!attacksAgain) ChongzhiMap(FightEnd::Lost);
}

// Tells the player that he has lost. Against some bosses, he still gets a reward for the damage.
void Adventure::TellDefeat() {
  switch (plan.manner) {
    case ChangeMap:
      return;
    case Normal:
    case ChuansongMap:
      return Tell("战斗失败，敌人获胜，一无所获！");
    case FightBoss:
      Tell("战斗失败，敌人获胜，一无所获！");
      return Tell(JingJiePanel::IsRipe() ? "离突破不远了，去“角色”点“境界”看看吧"
                                         : "打不过时，不妨翻翻“攻略”");
    case Fuben:
    case DuorenFuben:
      TellRewardForDamage();
      return Tell("挑战副本失败！");
    case RoomYiJiFuben:
      TellRewardForDamage();
      return Tell("挑战遗迹战斗点失败！");
    case SelfBoss:
      TellRewardForDamage();
      return Tell("挑战失败！");
    case Pk:
      return Tell("挑战道友" + OpponentName() + "失败了！");
    case TiaoZhanNpc:
    case TiaoZhanServerNpc:
      return Tell("挑战NPC" + OpponentName() + "失败了！");
    default:
      return Tell("挑战失败！");
  }
}

// Even after a defeat, the player gets a reward for the damage that his party has done to a boss.
void Adventure::TellRewardForDamage() {
  if (paramRewards) TellParamReward(*std::exchange(paramRewards, {}), "获得攻击奖励");
}

// Returns whether the party attacks a boss again after a defeat. For some, this needs a privilege.
bool Adventure::KeepsAttackingBoss() const {
  const BossData* boss = Tables().bossData.Find(plan.bossID);
  const int privilege = Player().bosstequan;
  if (!boss) return false;
  switch (boss->type) {
    case BossType::SelfBoss:
      if (privilege == 1) return Player().selfBossAtkTimes > 0;  // how many attempts are left
      return privilege != 0;  // a higher level, which nobody can have yet, wouldn't need attempts
    case BossType::Zhuzai:
      return privilege != 0 && Player().zhuzaiTiaozhanTimes > 0;  // how many are left
    case BossType::MenPaiBoss:
      return privilege != 0 && Player().menpaiBossTimes < guardianFightsADay;
    case BossType::ShituBoss:
      return privilege != 0;
    case BossType::FuQiBoss:
    case BossType::YiJiBoss:
    case BossType::JinShuBoss:
      return true;
    default:
      // Against the other bosses, a fight costs an attempt or an item, or needs a longer pause.
      return false;
  }
}

// Ends a fight without a text, because the player knows its result, or there was nobody to fight.
void Adventure::SetFailedResultNoTips(FightEnd how) {
  paramRewards = {};
  if (plan.manner == FightBoss)
    CountSeries(how);  // the player may have chosen to fight the map's boss ten times in a row
  else if (!IsUsualFight(plan.manner))
    ChongzhiMap(how);  // the party returns to the usual monsters of its map
  SetWaitNextCombat();
}

// Ends the fight against a boss. If the player has given it up before its result came, the party
// may wait for another fight by now, which must go on.
void Adventure::OnSeenElsewhere(bool isWonThere) {
  if (stage == Stage::Asking && plan.manner == SelfBoss)
    SetFailedResultNoTips(isWonThere ? FightEnd::Won : FightEnd::Lost);
}
