/*
 * Computes battles on the server, draws their loot and pays for the victories. A battle is played
 * out in one go from the player's stats and the monsters of a combat point, and the client
 * receives it as a list of strikes. Payment draws from a drop box, raises the player's sums and
 * turns experience into levels. For fights in the adventure, battle and payment are separate
 * requests linked by the player's `fightReward`, while a challenged boss is fought and paid for in
 * one reply.
 */
#include <algorithm>

#include "config/boss.h"
#include "config/csvmanager.h"
#include "config/equipment.h"
#include "config/monster.h"
#include "protocol/arts.h"
#include "protocol/dungeon.h"
#include "protocol/fight.h"
#include "protocol/ids.h"
#include "protocol/ruins.h"
#include "protocol/welfare.h"
#include "sandbox/GameServer.h"

using namespace GameServerMessage;
using namespace QuorinProto;

namespace {

// If both sides still stand after the last round, PlayRounds never sets `IsSuccess`.
constexpr int32_t normalAttack = 1, lastRound = 30;

// Positions 1 to 3 are the player's side and those from 4 on are the monsters. Only `hp` changes
// during a fight.
struct Fighter {
  int32_t pos;
  float atkMin, atkMax, crdt, speed, hp;
};

// Each strikes the first enemy who stands, the fastest first.
void PlayRounds(TocFight& fight, std::vector<Fighter>& fighters, std::minstd_rand& dice) {
  // The order is fixed once for the whole fight. The sort is stable, so at equal speed the
  // player's characters, who were added first, strike before the monsters.
  std::ranges::stable_sort(fighters, std::greater(), &Fighter::speed);
  // The fighters are sorted by speed, so the search compares positions to find the foremost living
  // enemy. It returns nullptr when the other side has fallen.
  const auto enemyOf = [&](const Fighter& one) {
    Fighter* first = nullptr;
    for (Fighter& other : fighters)
      if ((other.pos > 3) != (one.pos > 3) && other.hp > 0 && (!first || other.pos < first->pos))
        first = &other;
    return first;
  };
  int32_t action = 0;
  for (int32_t round = 1; round <= lastRound; ++round) {
    fight.RoundCount = round;
    for (Fighter& one : fighters) {
      // Someone struck down earlier in the same round no longer gets his turn.
      Fighter* const enemy = one.hp > 0 ? enemyOf(one) : nullptr;
      if (!enemy) continue;
      const float attack = std::uniform_real_distribution(one.atkMin, one.atkMax)(dice);
      // An attack of 100 against a `crdt` of 99 does 100 * 100 / (100 + 99 + 1) = 50 damage. The 1
      // in the divisor keeps it above zero when both values are 0, and the outer minimum lets even
      // a weak attack wear the enemy down.
      const float damage = std::max(1.0f, attack * attack / (attack + enemy->crdt + 1));
      enemy->hp = std::max(0.0f, enemy->hp - damage);
      // Counts the full strike without its fraction, even if the enemy had fewer hit points left.
      if (one.pos <= 3) fight.curDmg += int64_t(damage);
      fight.infos.push_back({.damageType = VQCOMBATREULTTYPE_NORMALATTACK,
                             .roundNum = round,
                             .actionID = ++action,
                             .skill = normalAttack,
                             .sPos = one.pos,
                             .dPos = enemy->pos,
                             .dHPdamged = damage,
                             .sHp = one.hp,
                             .dHp = enemy->hp,
                             .bChuShou = true});
      // The fight ends in the middle of a round, as soon as the striker has no enemy left.
      if (enemyOf(one)) continue;
      fight.IsSuccess = one.pos <= 3;
      return;
    }
  }
}

TocFight Fight(const CsvManager& tables, const Player& player, const CombatPoint& point,
               std::minstd_rand& dice) {
  TocFight fight{.MapID = player.props->MapID, .combatpointID = point.id};
  std::vector<Fighter> fighters;
  for (const CharTotalData& character : player.chars) {
    const CharMainData& main = *character.mainData;
    // A character outside these positions stays out of the fight. A position above 3 would also
    // make him count as a monster.
    if (main.pos < 1 || main.pos > 3) continue;
    const ActorCombatProps stats = StatsOf(tables, player, character).props.at(0);
    fight.selfIDs.push_back({.id = main.configID,
                             .level = main.lv,
                             .name = main.pos == 1 ? player.props->ActorName : "",
                             .hpMax = stats.hpMax,
                             .magicMax = stats.magicMax,
                             .isPlayer = true,
                             .hp = stats.hpMax,
                             .magic = stats.magicMax,
                             .sex = player.props->SexIndex});
    fighters.push_back(
        {main.pos, stats.atkMin, stats.atkMax, stats.crdt, float(stats.speed), stats.hpMax});
  }
  for (int32_t id : point.monsteridArray) {
    const Monster* monster = tables.monster.Find(id);
    // Unknown monsters are skipped without leaving a gap, and at most three take part.
    if (!monster || fight.targetIDs.size() == 3) continue;
    fight.targetIDs.push_back({.id = id,
                               .level = monster->monsterLv,
                               .name = monster->name,
                               .hpMax = monster->hp,
                               .hp = monster->hp});
    // The monster is already in `targetIDs`, so the first one gets position 1 + 3 = 4. An `atk` of
    // 100 gives strikes between 90 and 110.
    fighters.push_back({int32_t(fight.targetIDs.size()) + 3, monster->atk * 0.9f,
                        monster->atk * 1.1f, monster->crdt, float(monster->speed), monster->hp});
  }
  if (fight.targetIDs.empty()) throw Refusal{RET_FAIL};
  PlayRounds(fight, fighters, dice);
  return fight;
}

}  // namespace

std::vector<ItemInfo> GameServer::Draw(int dropBox) {
  std::vector<ItemInfo> drawn;
  const DropBox* box = tables.dropbox.Find(dropBox);
  if (!box) return drawn;
  // The distribution includes both of its ends, so `end` itself is never drawn, and `end` must be
  // at least 1.
  const auto below = [this](int32_t end) {
    return std::uniform_int_distribution<int32_t>(0, end - 1)(dice);
  };
  // Each group of the box is rolled on its own, so one call can bring several items or none.
  for (size_t i = 0; i < box->itemInfoArray.size(); ++i) {
    const DropGoodGroup* group = tables.dropGoodGroup.Find(box->itemInfoArray[i]);
    // The chance is in ten-thousandths: 10000 always succeeds and 0 never does. The weight is
    // checked first because the draw below needs a positive total.
    if (!group || group->totalWeight < 1 || below(10000) >= box->uutputParamArray[i]) continue;
    // The weights must be running totals that end at `totalWeight`. With 10, 30 and 60, a draw of
    // 9 gives the first item, 10 the second and 59 the third.
    const size_t place =
        size_t(std::ranges::upper_bound(group->itemInfoArray_weight, below(group->totalWeight)) -
               group->itemInfoArray_weight.begin());
    drawn.push_back(
        {.id = group->itemInfoArray_id[place], .count = group->itemInfoArray_num[place]});
  }
  return drawn;
}

// Pays for a fight that was won: what the reward says was added, and the pushes give the new sums.
TocFightReward GameServer::Pay(Visit& visit, const CombatPoint& point) {
  Player& player = visit.player;
  ActorProps& props = *player.props;
  CharTotalData& hero = player.chars.at(0);
  // These amounts must match the additions below, which take them from the same fields of `point`.
  TocFightReward reward{
      .MapID = props.MapID,
      .IsSuccess = true,
      .itemRewards = Draw(point.dropID),
      .props = ActorProps{.propTypes = {VQPROPTYPE_EXP, VQPROPTYPE_MONEY, VQPROPTYPE_XIUWEI},
                          .Exp = point.xiuwei,
                          .Coin = point.coin,
                          .JingjieCurrentXiuwei = point.realXiuwei},
      .combatpointID = point.id,
      .charExp1 = point.exp};
  props.Exp += point.xiuwei;
  props.Coin += point.coin;
  props.JingjieCurrentXiuwei += point.realXiuwei;
  hero.mainData->exp += point.exp;
  visit.PushProps({VQPROPTYPE_EXP, VQPROPTYPE_MONEY, VQPROPTYPE_XIUWEI});
  PushExp(visit, hero);
  Give(visit, reward.itemRewards);
  return reward;
}

// Tells the experience of a character, and its level when that has risen.
void GameServer::PushExp(Visit& visit, CharTotalData& character) {
  CharMainData& main = *character.mainData;
  const int32_t before = main.lv;
  // Experience counts from the start of the current level, and one reward can bring several
  // levels. If levels 1 and 2 cost 100 and 200, a character of level 1 with 350 reaches level 3
  // and keeps 50. At the last level in the table, experience just accumulates.
  for (const UpGradeData* next = tables.upGradeData.Find(main.lv);
       next && main.exp >= next->upExp && tables.upGradeData.Find(main.lv + 1);
       next = tables.upGradeData.Find(main.lv)) {
    main.exp -= next->upExp;
    ++main.lv;
  }
  TocActorCharSingle push{
      .charIndex = main.id, .types = {4}, .charExp = main.exp, .charLv = main.lv};
  if (main.lv > before) push.types.push_back(6);
  visit.Push(push);
  if (main.lv > before) visit.Push(StatsOf(tables, visit.player, character));
}

void GameServer::AnswerFights() {
  // The adventure: the client fights by itself and is paid for each victory.
  On(VQCommonFightFail_NormalMapReward,
     [this](Visit& visit, const TosNewFightReward& ask, TocNewFightReward& reply) {
       const MapData* map = tables.mapData.Find(visit.player.props->MapID);
       const CombatPoint* point = tables.combatPoint.Find(ask.combatPoint);
       // The client only names the combat point, so it must belong to the map where the player is.
       if (!map || !point || std::ranges::count(map->combatPointIDs, point->id) == 0)
         throw Refusal{RET_FIGHT_NOTHAVEGETREWARD};
       reply.reward = Pay(visit, *point);
     });
  On([this](Visit& visit, const TosChangeMap& ask, TocChangeMap&) {
    if (!tables.mapData.Find(ask.mapID)) throw Refusal{RET_FAIL};
    visit.player.props->MapID = ask.mapID;
    visit.PushProps({VQPROPTYPE_MAPID});
  });

  // Fights that the server computes. The adventure's are paid for once they have been watched.
  const auto fightFor = [this](Visit& visit, int32_t combatPoint) {
    const CombatPoint* point = tables.combatPoint.Find(combatPoint);
    if (!point) throw Refusal{RET_FAIL};
    TocFight fight = Fight(tables, visit.player, *point, dice);
    // Only the latest fight can be paid for: a new victory replaces an unclaimed one, and a defeat
    // clears it.
    visit.player.fightReward = fight.IsSuccess ? point->id : 0;
    return fight;
  };
  // The handlers outlive this function, so they capture `fightFor` by copy.
  On(VQCommonFightFail_NormalMap, [=, this](Visit& visit, const TosFight& ask, TocFight& reply) {
    const MapData* map = tables.mapData.Find(ask.MapID);
    if (!map || map->combatPointIDs.empty()) throw Refusal{RET_FAIL};
    reply = fightFor(visit, map->combatPointIDs[0]);
  });
  On(VQCommonFightFail_NormalMap, [=, this](Visit& visit, const TosFightBoss&, TocFightBoss&) {
    const MapData* map = tables.mapData.Find(visit.player.props->MapID);
    if (!map) throw Refusal{RET_FAIL};
    // The fight travels as a separate push, and the reply itself stays empty.
    visit.Push(fightFor(visit, map->combatPointBossID));
  });
  On(VQCommonFightFail_NormalMapReward,
     [this](Visit& visit, const TosFightReward&, TocFightReward& reply) {
       // Clearing the victory before paying means that a second request for it is refused.
       const int32_t won = std::exchange(visit.player.fightReward, 0);
       if (!won) throw Refusal{RET_FIGHT_NOTHAVEGETREWARD};
       reply = Pay(visit, tables.combatPoint[won]);
     });
  On(VQCommonFightFail_ChallengeBoss,
     [this](Visit& visit, const TosChallengeBoss& ask, TocChallengeBoss& reply) {
       const BossData* boss = tables.bossData.Find(ask.bossID);
       const MapData* map = boss ? tables.mapData.Find(boss->mapid) : nullptr;
       if (!map || map->combatPointIDs.empty()) throw Refusal{RET_BOSS_CANNOTFIND};
       const CombatPoint& point = tables.combatPoint[map->combatPointIDs[0]];
       reply.fightInfos = Fight(tables, visit.player, point, dice);
       // This victory is paid for at once and leaves `fightReward` alone, so an unclaimed one from
       // the adventure remains.
       reply.fightRewards =
           reply.fightInfos->IsSuccess ? Pay(visit, point) : TocFightReward{.MapID = map->mapID};
       reply.canyuRewards = TocFightReward{.MapID = map->mapID};
     });
}
