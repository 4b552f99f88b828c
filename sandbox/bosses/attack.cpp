#include "sandbox/bosses/attack.h"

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
// `times`. Multiplies the damage and these hit points in the record of the fight by `times`, so
// that the client shows the real numbers. Also adds `bonus` to the damage of the first hit.
void Magnify(TocFight& fight, float times, int64_t bonus) {
  const auto grow = [times](auto&... values) {
    ((values = std::remove_reference_t<decltype(values)>(float(values) * times)), ...);
  };
  for (auto& step : fight.infos) {
    if (step.sPos > 3) {
      grow(step.sHp, step.szhongduHp, step.sRelifeHpValue, step.dFantanValue);
      step.sHp += float(bonus);
    }
    if (step.dPos <= 3) continue;
    grow(step.dHp, step.dzhongduHp, step.dRelifeHpValue, step.dHPdamged);
    if (step.sPos <= 3 && step.dHPdamged > 0) step.dHPdamged += float(std::exchange(bonus, 0));
    step.dHp += float(bonus);
  }
  for (auto& round : fight.roundAllCharInfos)
    for (auto& unit : round.roundStartdataInfos)
      if (unit.pos > 3) grow(unit.zhongduHp, unit.relifeHpValue);
  fight.curDmg = Arena::HarmIn(fight);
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

// Runs a fight against a boss. The player is rewarded even for a defeat.
BossFight AttackBoss(Visit& visit, const BossData& boss, int64_t left, const BossTerms& terms) {
  GameServer& server = visit.server;
  const CombatPoint& point = PointOf(server, boss);
  const int64_t full = std::max(terms.full, FullHp(server, boss));
  ::Fight plan = Arena::Of(server, visit.player);
  plan.combatPoint = &point;
  BossFight fight{.won = {.MapID = boss.mapid}, .taking = {.MapID = boss.mapid}};
  fight.record = Arena::Run(plan, [&](CharacterManager& sides) {
    if (sides.enemyCharacterDic.IsEmpty()) return;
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
  if (fight.won.IsSuccess) fight.won = server.Pay(visit, point);
  const double least = ShareOfTaking(visit, point);
  const double share = least + (1 - least) * std::min(1.0, double(fight.damage) /
                                                               double(std::max<int64_t>(full, 1)));
  fight.taking.charExp1 = int32_t(point.exp * share);
  fight.taking.extraCoin = int32_t(point.coin * share);
  CharTotalData& hero = visit.Character(1);
  hero.mainData->exp += fight.taking.charExp1;
  visit.PushExp(hero);
  visit.Gain(VQPROPTYPE_MONEY, fight.taking.extraCoin);
  return fight;
}
