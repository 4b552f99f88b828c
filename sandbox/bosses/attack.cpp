#include "sandbox/bosses/attack.h"

#include "battle/sides.h"
#include "config/boss.h"
#include "config/csvmanager.h"
#include "config/monster.h"
#include "protocol/ids.h"
#include "sandbox/bosses/bosses.h"
#include "sandbox/combat/arena.h"

using namespace GameServerMessage;
using namespace QuorinProto;

namespace {

const CombatPoint& PointOf(const GameServer& server, const BossData& boss) {
  const MapData* map = server.tables.mapData.Find(boss.mapid);
  if (!map || map->combatPointIDs.empty()) throw Refusal{RET_BOSS_CANNOTFIND};
  return server.tables.combatPoint[map->combatPointIDs[0]];
}

// Multiplies the boss's hit points in the record of a fight, also those that he loses or regains.
void MultiplyHp(TocFight& fight, float factor) {
  const auto multiply = [factor]<class... Number>(Number&... values) {
    ((values = Number(float(values) * factor)), ...);
  };
  for (auto& step : fight.infos) {
    if (!IsOwnSide(step.sPos))
      multiply(step.sHp, step.szhongduHp, step.sRelifeHpValue, step.dFantanValue);
    if (!IsOwnSide(step.dPos))
      multiply(step.dHp, step.dzhongduHp, step.dRelifeHpValue, step.dHPdamged);
  }
  for (auto& round : fight.roundAllCharInfos)
    for (auto& unit : round.roundStartdataInfos)  // roundEnddataInfos is always empty
      if (!IsOwnSide(unit.pos)) multiply(unit.zhongduHp, unit.relifeHpValue);
}

// Adds extra damage to the player's first hit in the record of a fight. The boss has fought without
// these hit points from the beginning, so he gets them back in all steps before that hit.
void AddToFirstHit(TocFight& fight, float damage) {
  for (auto& step : fight.infos) {
    const bool isByBoss = !IsOwnSide(step.sPos), isAgainstBoss = !IsOwnSide(step.dPos);
    if (!isByBoss && isAgainstBoss && step.dHPdamged > 0) {
      step.dHPdamged += damage;
      return;  // dHp is what the boss has left after the hit, so it is already right
    }
    if (isByBoss) step.sHp += damage;
    if (isAgainstBoss) step.dHp += damage;
  }
}

// The player's hits do `terms.damageFactor` times their damage, and one of them `terms.extraDamage`
// more. The boss begins the fight with fewer hit points instead, which has the same effect.
void WeakenBoss(BattleProperty& boss, int64_t fullHp, int64_t left, const BossTerms& terms) {
  boss._hpMax = float(fullHp) / terms.damageFactor;
  boss._hp = std::max(float(left - terms.extraDamage) / terms.damageFactor, 1.f);
}

// WeakenBoss has given the boss fewer hit points, in place of stronger hits by the player. Changes
// the record of the fight so that the client shows the real hit points and hits.
void ShowRealHp(TocFight& fight, int64_t fullHp, int64_t left, const BossTerms& terms) {
  if (!fight.targetIDs.empty()) {
    fight.targetIDs[0].hpMax = float(fullHp);
    fight.targetIDs[0].hp = float(left);
  }
  const float factorOfAllHits = terms.damageFactor, extraOfFirstHit = float(terms.extraDamage);
  if (factorOfAllHits == 1 && extraOfFirstHit == 0) return;
  MultiplyHp(fight, factorOfAllHits);
  AddToFirstHit(fight, extraOfFirstHit);
  fight.curDmg = Arena::HarmIn(fight);
}

// Pays the player for taking part, even if he was defeated: more for more damage to the boss.
void PayForTakingPart(Visit& visit, const CombatPoint& point, double damageShare,
                      TocFightReward& reward) {
  const double leastShare = LeastShareOfReward(visit, point);
  const double share = leastShare + (1 - leastShare) * damageShare;
  reward.charExp1 = int32_t(point.exp * share);
  reward.extraCoin = int32_t(point.coin * share);
  CharTotalData& hero = visit.MainCharacter();
  hero.mainData->exp += reward.charExp1;
  visit.LevelUpAndPush(hero);
  visit.Gain(VQPROPTYPE_MONEY, reward.extraCoin);
}

}  // namespace

const Monster& MonsterOf(const GameServer& server, const BossData& boss) {
  return server.tables.monster[PointOf(server, boss).monsteridArray.at(0)];
}

int64_t FullHp(const GameServer& server, const BossData& boss) {
  return int64_t(MonsterOf(server, boss).hp);
}

int64_t DamageOf(const TocFight& fight, int64_t left) {
  return fight.IsSuccess ? left : std::min(fight.curDmg, left - 1);
}

double LeastShareOfReward(const Visit& visit, const CombatPoint& point) {
  const std::vector<int32_t>& ids = point.monsteridArray;
  const int32_t level = ids.empty() ? 1 : visit.server.tables.monster[ids[0]].monsterLv;
  const double grown = std::min(1.0, double(LevelOf(visit.player)) / std::max(level, 1));
  return 0.1 * grown * grown * grown;
}

// Lets the player's party fight a boss who has `left` hit points. `terms` can strengthen its
// attacks, add extra damage to its first hit, keep the boss alive or leave out the rewards.
BossFight AttackBoss(Visit& visit, const BossData& boss, int64_t left, const BossTerms& terms) {
  const CombatPoint& point = PointOf(visit.server, boss);
  // Some bosses have more hit points than in the table.
  const int64_t fullHp = std::max(terms.fullHp, FullHp(visit.server, boss));
  ::Fight plan = Arena::Of(visit.server, visit.player);
  plan.combatPoint = &point;
  BossFight fight{.won = {.MapID = boss.mapid}, .forTakingPart = {.MapID = boss.mapid}};
  fight.record = Arena::Run(plan, [&](CharacterManager& sides) {
    if (!sides.enemyCharacterDic.IsEmpty())
      WeakenBoss(sides.enemyCharacterDic[0]->battleProperty, fullHp, left, terms);
  });
  ShowRealHp(fight.record, fullHp, left, terms);
  fight.damage = DamageOf(fight.record, left);
  fight.won.IsSuccess = fight.record.IsSuccess && terms.canFall;
  if (!terms.isRewarded) return fight;
  if (fight.won.IsSuccess) fight.won = visit.server.RewardVictory(visit, point);
  const double damageShare = double(fight.damage) / double(std::max<int64_t>(fullHp, 1));
  PayForTakingPart(visit, point, std::min(1.0, damageShare), fight.forTakingPart);
  return fight;
}
