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

// Multiplies the boss's hit points in all steps of a fight, also those that he loses or regains. In
// each step, a fighter (s) acts on another one (d).
void MultiplyHpInSteps(TocFight& fight, float factor) {
  const auto multiply = [factor]<class... Number>(Number&... values) {
    ((values = Number(float(values) * factor)), ...);
  };
  for (auto& step : fight.infos) {
    if (!IsOwnSide(step.sPos))  // dFantanValue is damage that the target reflects to the boss
      multiply(step.sHp, step.szhongduHp, step.sRelifeHpValue, step.dFantanValue);
    if (!IsOwnSide(step.dPos))
      multiply(step.dHp, step.dzhongduHp, step.dRelifeHpValue, step.dHPdamged);
  }
  for (auto& round : fight.roundAllCharInfos)
    for (auto& unit : round.roundStartdataInfos)  // roundEnddataInfos is always empty
      if (!IsOwnSide(unit.pos)) multiply(unit.zhongduHp, unit.relifeHpValue);
}

// Demons who appeared long ago take extra damage with the player's first hit. It was subtracted
// from their hit points before the fight was simulated. In the record of the fight, this function
// adds it to the first hit, and gives the demon these hit points back in all steps until then.
void AddToFirstHit(TocFight& fight, float damage) {
  for (auto& step : fight.infos) {
    const bool isByBoss = !IsOwnSide(step.sPos), isAgainstBoss = !IsOwnSide(step.dPos);
    if (!isByBoss && isAgainstBoss && step.dHPdamged > 0) {
      step.dHPdamged += damage;
      return;  // after this hit, the boss has as many hit points as in the simulation
    }
    if (isByBoss) step.sHp += damage;
    if (isAgainstBoss) step.dHp += damage;
  }
}

// Sets the boss's hit points for the simulated fight. If `terms` strengthens the player's hits, the
// boss gets fewer hit points instead, which has the same effect.
void SetHpForFight(BattleProperty& boss, int64_t fullHp, int64_t left, const BossTerms& terms) {
  boss._hpMax = float(fullHp) / terms.damageFactor;
  boss._hp = std::max(float(left - terms.extraDamage) / terms.damageFactor, 1.f);
}

// Changes the record of a fight that was simulated with a weaker boss in place of stronger hits, so
// that it shows the real numbers. Example: all hits are doubled, and the first one does 20 more. A
// boss with 100 hit points was simulated with 40, and a first hit of 10 left him 30. The record
// then shows a hit of 2 * 10 + 20 = 40, which leaves him 60.
void ShowRealHp(TocFight& fight, int64_t fullHp, int64_t left, const BossTerms& terms) {
  if (!fight.targetIDs.empty()) {  // the boss before the first step
    fight.targetIDs[0].hpMax = float(fullHp);
    fight.targetIDs[0].hp = float(left);
  }
  if (terms.damageFactor == 1 && terms.extraDamage == 0) return;  // the hits weren't stronger
  MultiplyHpInSteps(fight, terms.damageFactor);
  AddToFirstHit(fight, float(terms.extraDamage));
  fight.curDmg = Arena::HarmIn(fight);
}

// Simulates the party's fight against a boss who has `left` hit points. Returns its record.
TocFight SimulateAttack(const Visit& visit, const CombatPoint& point, int64_t fullHp, int64_t left,
                        const BossTerms& terms) {
  ::Fight plan = Arena::Of(visit.server, visit.player);
  plan.combatPoint = &point;
  TocFight record = Arena::Run(plan, [&](CharacterManager& sides) {
    if (!sides.enemyCharacterDic.IsEmpty())
      SetHpForFight(sides.enemyCharacterDic[0]->battleProperty, fullHp, left, terms);
  });
  ShowRealHp(record, fullHp, left, terms);
  return record;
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

// Lets the player's party fight a boss who has `left` hit points.
BossFight AttackBoss(Visit& visit, const BossData& boss, int64_t left, const BossTerms& terms) {
  const CombatPoint& point = PointOf(visit.server, boss);
  // Some bosses have more hit points than in the table.
  const int64_t fullHp = std::max(terms.fullHp, FullHp(visit.server, boss));
  BossFight fight{.record = SimulateAttack(visit, point, fullHp, left, terms),
                  .won = {.MapID = boss.mapid},
                  .forTakingPart = {.MapID = boss.mapid}};
  fight.damage = DamageOf(fight.record, left);
  fight.won.IsSuccess = fight.record.IsSuccess && terms.canFall;
  if (!terms.isRewarded) return fight;
  if (fight.won.IsSuccess) fight.won = visit.server.RewardVictory(visit, point);
  const double damageShare = double(fight.damage) / double(std::max<int64_t>(fullHp, 1));
  PayForTakingPart(visit, point, std::min(1.0, damageShare), fight.forTakingPart);
  return fight;
}
