// The endless trial has four towers (ladders), whose demons get stronger with each floor.

#include "rules/endlesstrial.h"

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

enum Pairs {
  Score = Paired::wujinlianyuscore,
  FloorOfFirst = Paired::trialFloors,
  IsRewardTaken = Paired::trialReward
};
constexpr int32_t ladders = 4;

struct Trials : wire::Message {
  int32_t week{};  // the week in which he was last rewarded for the rankings
  static const wire::Schema schema;
};
MESSAGE(Trials, OPT(1, week));

int32_t FloorPair(int32_t ladder) {  // ladders count from 1
  if (ladder < 1 || ladder > ladders) throw Refusal{RET_FAIL};
  return FloorOfFirst + ladder - 1;
}

// Makes the opponents on higher floors of the dungeon stronger. Their stats must match the numbers
// that the client shows before the fight.
void Strengthen(const CsvManager& tables, const WuJinShiLianAddAttribute& ladder, int32_t floor,
                CharacterManager& sides) {
  const WuJinShiLianRate& rate = RateOfFloor(tables, floor);
  const float times = rate.Times();
  const int32_t above = floor - 1;
  for (CombatCharacter* demon : sides.enemyCharacterDic) {
    BattleProperty& stats = demon->battleProperty;
    stats._speed += int(SpeedOfFloor(rate, stats._atkMax));
    for (float BattleProperty::*stat :
         {&BattleProperty::_atkMax, &BattleProperty::_atkMin, &BattleProperty::_crdt,
          &BattleProperty::_hp, &BattleProperty::_hpMax, &BattleProperty::_magic,
          &BattleProperty::_magicMax})
      stats.*stat *= times;
    stats.xianyuanli += float(ladder.xianyuanliAdd * above);
    // The table has hundredths of a percent, but fights use tenths of a percent.
    const auto grow = [above](int32_t step, std::initializer_list<float*> grown) {
      for (float* stat : grown) *stat += float(step * above) / 10;
    };
    grow(ladder.specialPro01Add, {&stats._final_HitRate, &stats._final_CriteRate});
    grow(ladder.specialPro02Add, {&stats._final_DodgeRate, &stats._final_ToughRate});
    grow(ladder.specialPro03Add, {&stats._critDamageUp, &stats._critDamageDown});
    grow(ladder.dmgDeepAdd, {&stats._damageDeepen});
    grow(ladder.dmgDownAdd,
         {&stats._physicalDamageDown, &stats._magicDamageDown, &stats._final_BlockRate});
    if (demon->monster) stats._blockValue += BlockOfFloor(rate, demon->monster->atk);
    demon->xianyuanliSkillUp += float(100 * ladder.skillRateAdd * above);
  }
}

struct Climber {
  const Player* player;
  int32_t floor;
};

// Ranks the players on a tower. Computer-controlled players with a higher realm have climbed
// higher.
std::vector<Climber> Ranking(GameServer& server, const Visit& visit, int32_t ladder) {
  const WuJinShiLianAddAttribute& row = server.tables.WuJinShiLianAddAttributes[ladder];
  std::vector<Climber> climbers;
  if (const int32_t own = visit.Pair(FloorPair(ladder)); own > 1)
    climbers.push_back({&visit.player, own});
  for (const Player& other : server.Others())
    if (const int32_t realms = other.props->JingjieLevel - row.jingjiemin; realms >= 0)
      climbers.push_back({&other, 2 + 2 * realms + LevelOf(other) % 5});
  std::ranges::stable_sort(climbers, std::greater(), &Climber::floor);
  return climbers;
}

std::vector<WorldBossPaiHangBangInfo> Ranked(const Visit& visit, int32_t ladder, bool isOfAll) {
  constexpr int32_t firstOfOtherServer = 9100001, otherServer = 2;
  GameServer& server = visit.server;
  std::vector<WorldBossPaiHangBangInfo> places;
  for (const auto& [player, floor] : Ranking(server, visit, ladder)) {
    places.push_back({.damage = floor,
                      .name = player->props->ActorName,
                      .actorID = player->role->ActorID,
                      .actorKey = KeyOf(server, *player)});
  }
  if (isOfAll)
    for (const auto& [name, floor] :
         {std::pair("沧海客", 41), {"白鹿", 23}, {"不语", 12}, {"九霄", 6}}) {
      const int32_t id = firstOfOtherServer + floor;
      places.push_back({.damage = floor * ladder / 2 + 1,
                        .name = std::string(name),
                        .actorID = id,
                        .actorKey = fmt::format("{}_{}", otherServer, id)});
    }
  std::ranges::stable_sort(places, std::greater(), &WorldBossPaiHangBangInfo::damage);
  int32_t place = 0;
  for (WorldBossPaiHangBangInfo& info : places) info.index = ++place;
  return places;
}

// Sends the player the rewards for his rankings in each week that has ended.
void RewardWeek(Visit& visit) {
  constexpr int32_t most = 8;
  int32_t weeks = std::min(WeeksEnded(visit.player, visit.player.Of<Trials>().week), most);
  if (!weeks) return;
  std::vector<RankedPlace> won;
  for (const auto [id, ladder] : visit.server.tables.WuJinShiLianAddAttributes)
    for (const bool isOfAll : {false, true}) {
      const auto places = Ranked(visit, id, isOfAll);
      const auto own =
          std::ranges::find(places, visit.player.role->ActorID, &WorldBossPaiHangBangInfo::actorID);
      if (own != places.end())
        won.push_back({(isOfAll ? "跨服·" : "本服·") + ladder->name,
                       isOfAll ? ladder->rankRewardID02 : ladder->rankRewardID01, own->index});
    }
  while (weeks--) SendRankRewards(visit, "无尽炼狱排行奖励", won);
}

}  // namespace

void AnswerTrial(GameServer& server) {
  const CsvManager& tables = server.tables;
  server.AtStart([](Player& player, Progress) {
    for (int32_t ladder = 1; ladder <= ladders; ++ladder) player.SetPair(FloorPair(ladder), 1);
  });
  server.AtNewDay([](Player& player) { player.SetPair(IsRewardTaken, 0); });
  server.AtLogin([](Visit& visit) {
    RewardWeek(visit);
    for (int32_t type = Score; type <= IsRewardTaken; ++type) visit.PushPairs({type});
  });

  server.On([&](Visit& visit, const TosFightWuJinShiLian& ask, TocFightWuJinShiLian& reply) {
    const int32_t pair = FloorPair(ask.type), floor = visit.Pair(pair);
    const WuJinShiLianAddAttribute& ladder = tables.WuJinShiLianAddAttributes[ask.type];
    if (visit.player.props->JingjieLevel < ladder.jingjiemin) throw Refusal{RET_FIGHT_LEVELLIMIT};
    if (ask.floor != floor) throw Refusal{RET_FAIL};
    ::Fight fight = Arena::Of(server, visit.player);
    const MapData& map = tables.mapData[ladder.mapID];
    fight.combatPoint = &tables.combatPoint[map.combatPointIDs.at(0)];
    reply.fightInfos = Arena::Run(
        fight, [&](CharacterManager& sides) { Strengthen(tables, ladder, floor, sides); });
    if (!reply.fightInfos->IsSuccess) {
      reply.fightRewards = TocFightReward{};
      return;
    }
    reply.fightRewards = server.Pay(visit, *fight.combatPoint);
    reply.fightRewards->lianyujifen = ladder.floorJifen;
    visit.AddToPair(Score, ladder.floorJifen);
    visit.SetPair(pair, floor + 1);
  });

  server.On([&](Visit& visit, const TosWuJinLianYuRankData& ask, TocWuJinLianYuRankData& reply) {
    reply.infos = Ranked(visit, ask.wujinID, ask.kuafuFlag == 1);
    const auto own = std::ranges::find(reply.infos, visit.player.role->ActorID,
                                       &WorldBossPaiHangBangInfo::actorID);
    if (own != reply.infos.end()) reply.Minedamage = own->damage;
  });

  server.On(&TosYueKaReward::rewardType, RewardOp::EndlessTrial,
            [&](Visit& visit, const TosYueKaReward&, TocYueKaReward& reply) {
              if (visit.Pair(IsRewardTaken)) throw Refusal{RET_OTHER6_TODAYHAVEREWARD};
              const auto floorOf = [&](int32_t ladder) { return visit.Pair(FloorPair(ladder)); };
              const auto* tier = TrialRewardFor(tables, TrialWeight(tables, floorOf));
              if (!tier) throw Refusal{RET_FIGHT_NOTHAVEGETREWARD};
              for (size_t i = 0; i < tier->ids.size(); ++i)
                reply.itemRewards.push_back({.id = tier->ids[i], .count = tier->nums.at(i)});
              visit.Give(reply.itemRewards);
              visit.SetPair(IsRewardTaken, 1);
            });
}
