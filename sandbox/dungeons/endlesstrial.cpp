// The endless trial has four towers, whose demons get stronger with each floor.

#include "rules/endlesstrial.h"

#include <fmt/format.h>

#include "config/counted.h"
#include "config/csvmanager.h"
#include "config/monster.h"
#include "config/trial.h"
#include "protocol/describe.h"
#include "protocol/dungeon.h"
#include "protocol/ids.h"
#include "protocol/operations.h"
#include "protocol/treasure.h"
#include "protocol/welfare.h"
#include "sandbox/bosses/bosses.h"
#include "sandbox/combat/arena.h"
#include "sandbox/pairs.h"
#include "sandbox/rankings.h"
#include "sandbox/social/others.h"

using namespace GameServerMessage;
using namespace QuorinProto;

namespace {

constexpr int32_t towers = 4;
constexpr int32_t trialScore = Paired::wujinlianyuscore, rewardTaken = Paired::trialReward;

struct Trials : wire::Message {
  int32_t week{};  // the week in which he was last rewarded for the rankings
  static const wire::Schema schema;
};
MESSAGE(Trials, OPT(1, week));

// Returns the type of value under which the player's floor on this tower is saved.
int32_t FloorKey(int32_t tower) {
  if (tower < 1 || tower > towers) throw Refusal{RET_FAIL};
  return Paired::trialFloors + tower - 1;
}

// Raises the rates of a demon, such as his chance to hit, by a step for each floor below him.
void RaiseRates(BattleProperty& stats, const WuJinShiLianAddAttribute& tower, int32_t floorsBelow) {
  // The table has hundredths of a percent, but fights use tenths of a percent.
  const auto raise = [=](int32_t step, std::initializer_list<float*> rates) {
    for (float* rate : rates) *rate += float(step * floorsBelow) / 10;
  };
  raise(tower.specialPro01Add, {&stats._final_HitRate, &stats._final_CriteRate});
  raise(tower.specialPro02Add, {&stats._final_DodgeRate, &stats._final_ToughRate});
  raise(tower.specialPro03Add, {&stats._critDamageUp, &stats._critDamageDown});
  raise(tower.dmgDeepAdd, {&stats._damageDeepen});
  raise(tower.dmgDownAdd,
        {&stats._physicalDamageDown, &stats._magicDamageDown, &stats._final_BlockRate});
}

// Makes a demon as strong as he is on this floor, and as the client shows him before the fight.
void Strengthen(CombatCharacter& demon, const WuJinShiLianAddAttribute& tower, int32_t floor,
                const WuJinShiLianRate& rate) {
  const int32_t floorsBelow = floor - 1;
  BattleProperty& stats = demon.battleProperty;
  stats._speed += int(SpeedOfFloor(rate, stats._atkMax));
  for (float BattleProperty::*stat :
       {&BattleProperty::_atkMax, &BattleProperty::_atkMin, &BattleProperty::_crdt,
        &BattleProperty::_hp, &BattleProperty::_hpMax, &BattleProperty::_magic,
        &BattleProperty::_magicMax})
    stats.*stat *= rate.Times();
  stats.xianyuanli += float(tower.xianyuanliAdd * floorsBelow);
  RaiseRates(stats, tower, floorsBelow);
  if (demon.monster) stats._blockValue += BlockOfFloor(rate, demon.monster->atk);
  demon.xianyuanliSkillUp += float(100 * tower.skillRateAdd * floorsBelow);  // in 0.01 percent
}

struct Climber {
  const Player* player;
  int32_t floor;
};

// Ranks this server's players on a tower. A higher realm takes computer-controlled ones higher.
std::vector<Climber> ClimbersOf(const Visit& visit, int32_t tower) {
  const WuJinShiLianAddAttribute& row = visit.server.tables.WuJinShiLianAddAttributes[tower];
  constexpr int32_t begin = 1;  // whoever is on this floor hasn't climbed yet
  std::vector<Climber> climbers;
  if (const int32_t own = visit.ValueOf(FloorKey(tower)); own > begin)
    climbers.push_back({&visit.player, own});
  for (const Player& other : visit.server.Others()) {
    const int32_t realmsAbove = other.props->JingjieLevel - row.jingjiemin;
    const int32_t floorsClimbed = 1 + 2 * realmsAbove + LevelOf(other) % 5;
    if (realmsAbove >= 0) climbers.push_back({&other, begin + floorsClimbed});
  }
  std::ranges::stable_sort(climbers, std::greater(), &Climber::floor);
  return climbers;
}

// Returns the invented players of another server, who have climbed higher on the later towers.
std::vector<WorldBossPaiHangBangInfo> ClimbersElsewhere(int32_t tower) {
  constexpr int32_t otherServer = 2, firstID = 9100001;
  std::vector<WorldBossPaiHangBangInfo> climbers;
  for (const auto& [name, strength] :
       {std::pair("沧海客", 41), {"白鹿", 23}, {"不语", 12}, {"九霄", 6}}) {
    const int32_t id = firstID + strength;  // this makes all ids different
    const int32_t floor = strength * tower / 2 + 1;
    climbers.push_back({.damage = floor,
                        .name = std::string(name),
                        .actorID = id,
                        .actorKey = fmt::format("{}_{}", otherServer, id)});
  }
  return climbers;
}

// Returns the ranking of a tower, for this server or for all. The floor is in the field `damage`.
std::vector<WorldBossPaiHangBangInfo> Ranking(const Visit& visit, int32_t tower,
                                              bool isOfAllServers) {
  std::vector<WorldBossPaiHangBangInfo> places;
  for (const auto& [player, floor] : ClimbersOf(visit, tower))
    places.push_back({.damage = floor,
                      .name = player->props->ActorName,
                      .actorID = player->role->ActorID,
                      .actorKey = KeyOf(visit.server, *player)});
  if (isOfAllServers) std::ranges::copy(ClimbersElsewhere(tower), std::back_inserter(places));
  std::ranges::stable_sort(places, std::greater(), &WorldBossPaiHangBangInfo::damage);
  for (size_t i = 0; i < places.size(); ++i) places[i].index = int32_t(i) + 1;
  return places;
}

const WorldBossPaiHangBangInfo* PlaceOf(const Player& player,
                                        const std::vector<WorldBossPaiHangBangInfo>& ranking) {
  const auto own =
      std::ranges::find(ranking, player.role->ActorID, &WorldBossPaiHangBangInfo::actorID);
  return own == ranking.end() ? nullptr : &*own;
}

// Sends the player the rewards for his rankings in the weeks that have ended since his last visit,
// up to eight. Old rankings aren't saved, so his places of today count for all of them.
void RewardWeeks(Visit& visit) {
  const int32_t weeks = std::min(AdvanceWeek(visit.player, visit.player.Of<Trials>().week), 8);
  if (!weeks) return;
  std::vector<RankedPlace> won;
  for (const auto [id, tower] : visit.server.tables.WuJinShiLianAddAttributes) {
    const auto addPlace = [&](bool isOfAllServers, const std::string& prefix, int32_t rewards) {
      const auto ranking = Ranking(visit, id, isOfAllServers);
      if (const auto* own = PlaceOf(visit.player, ranking))
        won.push_back({prefix + tower->name, rewards, own->index});
    };
    addPlace(/*isOfAllServers=*/false, "本服·", tower->rankRewardID01);
    addPlace(/*isOfAllServers=*/true, "跨服·", tower->rankRewardID02);
  }
  for (int32_t week = 0; week < weeks; ++week) SendRankRewards(visit, "无尽炼狱排行奖励", won);
}

// The player fights against the demon on his present floor of a tower.
void FightDemon(Visit& visit, const TosFightWuJinShiLian& ask, TocFightWuJinShiLian& reply) {
  GameServer& server = visit.server;
  const CsvManager& tables = server.tables;
  const int32_t floorKey = FloorKey(ask.type), floor = visit.ValueOf(floorKey);
  const WuJinShiLianAddAttribute& tower = tables.WuJinShiLianAddAttributes[ask.type];
  if (visit.player.props->JingjieLevel < tower.jingjiemin) throw Refusal{RET_FIGHT_LEVELLIMIT};
  if (ask.floor != floor) throw Refusal{RET_FAIL};
  ::Fight fight = Arena::Of(server, visit.player);
  fight.combatPoint = &tables.combatPoint[tables.mapData[tower.mapID].combatPointIDs.at(0)];
  reply.fightInfos = Arena::Run(fight, [&](CharacterManager& sides) {
    for (CombatCharacter* demon : sides.enemyCharacterDic)
      Strengthen(*demon, tower, floor, RateOfFloor(tables, floor));
  });
  const bool hasWon = reply.fightInfos->IsSuccess;
  reply.fightRewards = hasWon ? server.RewardVictory(visit, *fight.combatPoint) : TocFightReward{};
  if (!hasWon) return;
  reply.fightRewards->lianyujifen = tower.floorJifen;
  visit.AddToValue(trialScore, tower.floorJifen);
  visit.SetValue(floorKey, floor + 1);
}

void ShowRanking(Visit& visit, const TosWuJinLianYuRankData& ask, TocWuJinLianYuRankData& reply) {
  reply.infos = Ranking(visit, ask.wujinID, /*isOfAllServers=*/ask.kuafuFlag == 1);
  if (const auto* own = PlaceOf(visit.player, reply.infos)) reply.Minedamage = own->damage;
}

// Gives the player his daily reward, which depends on his floors in all towers.
void ClaimReward(Visit& visit, const TosYueKaReward&, TocYueKaReward& reply) {
  if (visit.ValueOf(rewardTaken)) throw Refusal{RET_OTHER6_TODAYHAVEREWARD};
  const CsvManager& tables = visit.server.tables;
  const auto floorOf = [&](int32_t tower) { return visit.ValueOf(FloorKey(tower)); };
  const auto* reward = TrialRewardFor(tables, TrialWeight(tables, floorOf));
  if (!reward) throw Refusal{RET_FIGHT_NOTHAVEGETREWARD};
  reply.itemRewards = ToItems(Counted(reward->ids, reward->nums));
  visit.Give(reply.itemRewards);
  visit.SetValue(rewardTaken, 1);
}

}  // namespace

// Registers all that the server does about the endless trial, a set of towers.
void AnswerTrial(GameServer& server) {
  server.AtStart([](Player& player, Progress) {
    for (int32_t tower = 1; tower <= towers; ++tower) player.SetValue(FloorKey(tower), 1);
  });
  server.AtNewDay([](Player& player) { player.SetValue(rewardTaken, 0); });
  server.AtLogin([](Visit& visit) {
    RewardWeeks(visit);
    visit.PushValues({trialScore});
    for (int32_t tower = 1; tower <= towers; ++tower) visit.PushValues({FloorKey(tower)});
    visit.PushValues({rewardTaken});
  });
  server.On(FightDemon);
  server.On(ShowRanking);
  server.On(&TosYueKaReward::rewardType, RewardOp::EndlessTrial, ClaimReward);
}
