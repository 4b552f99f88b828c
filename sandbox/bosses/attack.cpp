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

// Instead of making the player's attacks stronger, AttackBoss has divided the boss's hit points by
// `times`. It has also left out those that `bonus` takes with the player's first hit. Changes the
// record of the fight so that the client shows the real numbers.
void Magnify(TocFight& fight, float times, int64_t bonus) {
  const auto grow = [times](auto&... values) {
    ((values = std::remove_reference_t<decltype(values)>(float(values) * times)), ...);
  };
  float untilFirstHit = float(bonus);  // hit points that the boss has only until the first hit
  for (auto& step : fight.infos) {
    const bool isByBoss = !IsOwnSide(step.sPos), isAgainstBoss = !IsOwnSide(step.dPos);
    if (isByBoss) {
      grow(step.sHp, step.szhongduHp, step.sRelifeHpValue, step.dFantanValue);
      step.sHp += untilFirstHit;
    }
    if (!isAgainstBoss) continue;
    grow(step.dHp, step.dzhongduHp, step.dRelifeHpValue, step.dHPdamged);
    const bool isHit = !isByBoss && step.dHPdamged > 0;
    if (isHit) {
      step.dHPdamged += untilFirstHit;
      untilFirstHit = 0;
    }
    step.dHp += untilFirstHit;
  }
  for (auto& round : fight.roundAllCharInfos)
    for (auto& unit : round.roundStartdataInfos)
      if (!IsOwnSide(unit.pos)) grow(unit.zhongduHp, unit.relifeHpValue);
  fight.curDmg = Arena::HarmIn(fight);
}

// Pays the player for taking part, even if he was defeated. `damageShare` is the share of the
// boss's hit points that he has taken.
void PayForTaking(Visit& visit, const CombatPoint& point, double damageShare,
                  TocFightReward& taking) {
  const double least = ShareOfTaking(visit, point);
  const double share = least + (1 - least) * damageShare;
  taking.charExp1 = int32_t(point.exp * share);
  taking.extraCoin = int32_t(point.coin * share);
  CharTotalData& hero = visit.MainCharacter();
  hero.mainData->exp += taking.charExp1;
  visit.PushExp(hero);
  visit.Gain(VQPROPTYPE_MONEY, taking.extraCoin);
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

double ShareOfTaking(const Visit& visit, const CombatPoint& point) {
  const int32_t level = point.monsteridArray.empty()
                            ? 1
                            : visit.server.tables.monster[point.monsteridArray[0]].monsterLv;
  const double grown = std::min(1.0, double(LevelOf(visit.player)) / std::max(level, 1));
  return 0.1 * grown * grown * grown;
}

// Lets the player's party fight a boss who has `left` hit points. `terms` can strengthen its
// attacks, keep the boss alive or leave out the rewards.
BossFight AttackBoss(Visit& visit, const BossData& boss, int64_t left, const BossTerms& terms) {
  GameServer& server = visit.server;
  const CombatPoint& point = PointOf(server, boss);
  const int64_t full = std::max(terms.full, FullHp(server, boss));
  ::Fight plan = Arena::Of(server, visit.player);
  plan.combatPoint = &point;
  BossFight fight{.won = {.MapID = boss.mapid}, .taking = {.MapID = boss.mapid}};
  fight.record = Arena::Run(plan, [&](CharacterManager& sides) {
    if (sides.enemyCharacterDic.IsEmpty()) return;
    // Fewer hit points have the same effect as stronger attacks. Magnify corrects the record.
    BattleProperty& stats = sides.enemyCharacterDic[0]->battleProperty;
    stats._hpMax = float(full) / terms.strength;
    stats._hp = std::max(float(left - terms.bonus) / terms.strength, 1.f);
  });
  if (!fight.record.targetIDs.empty()) {
    fight.record.targetIDs[0].hpMax = float(full);
    fight.record.targetIDs[0].hp = float(left);
  }
  if (terms.strength != 1 || terms.bonus) Magnify(fight.record, terms.strength, terms.bonus);
  fight.damage = DamageOf(fight.record, left);
  fight.won.IsSuccess = fight.record.IsSuccess && terms.canFall;
  if (!terms.isRewarded) return fight;
  if (fight.won.IsSuccess) fight.won = server.RewardVictory(visit, point);
  const double damageShare = double(fight.damage) / double(std::max<int64_t>(full, 1));
  PayForTaking(visit, point, std::min(1.0, damageShare), fight.taking);
  return fight;
}
