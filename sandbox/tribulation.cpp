/*
 * Lets a player face a tribulation, a fight against thunder that the server works out in one go
 * and sends as a list of rounds. AwaitThunder sets which tribulation waits; a request then runs
 * Fight and hands the result to Pass or Fail. The state between these steps lives in the player's
 * TocUpdatePlayerDuJieInfo, which AnswerTribulation has to create before the other functions use
 * it. Passing raises the realm at once, except after the tribulation `lastOfMortals`, where Ascend
 * does so later.
 */
#include "sandbox/tribulation.h"

#include <algorithm>
#include <numeric>

#include "config/csvmanager.h"
#include "config/cultivationrows.h"
#include "config/item.h"
#include "protocol/contest.h"
#include "protocol/describe.h"
#include "protocol/ids.h"
#include "sandbox/GameServer.h"

using namespace GameServerMessage;
using namespace QuorinProto;

namespace {

constexpr int32_t lastOfMortals = 102, lastMortalRealm = 72, waitAfterFailure = 18 * 3600;

// What protects him, and what is left of it.
struct Defence {
  float weapon = 0, equips = 0, treasure = 0, own = 0;
  std::vector<int32_t> ids{0};  // the weapon comes first

  Defence(const CsvManager& tables, const Player& player) {
    const CharTotalData& hero = player.chars.at(0);
    own = float(100 * hero.mainData->lv + 150 * player.props->JingjieLevel);
    for (const EquipInCharData& worn : hero.equips) {
      const Inventory* kind = tables.inventory.Find(worn.configID);
      if (!kind) continue;
      // A piece of level 50 and quality 4, strengthened to 10, gives 50 * 4 * 30 = 6000, or 9000
      // as the weapon.
      const float spirit = float(kind->lv * kind->quality * (20 + worn.strengthLevel));
      if (kind->InventoryType != InventoryType::Equip) {
        treasure += float(hero.mainData->lv) * 100;
      } else if (kind->EquipType == EquipType::Weapon) {
        weapon += spirit * 1.5f;
        // Without a weapon this place stays 0, so the other pieces still start at index 1.
        ids[0] = kind->id;
      } else {
        equips += spirit;
        ids.push_back(kind->id);
      }
    }
  }
};

float TakeFrom(float& spirit, float damage) {
  const float taken = std::min(spirit, damage);
  spirit -= taken;
  return taken;
}

// Bolt after bolt, each stronger than the one before. The weapon takes a third of it, the shield of
// the other pieces what it can, and he himself the rest. Before the ninth the heart demon comes.
DuJieFightInfo Fight(const CsvManager& tables, const Player& player, const LeiJieData& row) {
  Defence left(tables, player);
  DuJieFightInfo fight{.id = row.id, .dbID = player.role->ActorID};
  fight.memInfo = DuJieMemInfo{.playerLingLiMax = int32_t(left.own),
                               .magicWeaponLingliMax = left.treasure,
                               .equipLingLiMax = left.equips,
                               .equipIDs = left.ids,
                               .weaponLingLiMax = left.weapon};
  const int32_t resistance = 10 * player.props->JingjieLevel;
  // The sum 1 + 2 + ... + num, so that all bolts together deal `lingqi`. Of 9 bolts, the first
  // deals 1/45 of it and the last 9/45.
  const int32_t shares = row.num * (row.num + 1) / 2;
  float cloud = float(row.lingqi);
  int32_t controlled = 0;  // so many bolts more he can't use what he wears
  for (int32_t bolt = 1; bolt <= row.num && left.own > 0; ++bolt) {
    DuJieRoundInfo round{.actionID = bolt, .xinmoAction = controlled};
    float damage = float(row.lingqi) * float(bolt) / float(shares);
    cloud -= damage;
    if (!controlled) {
      // Only whole points are taken off the damage. With enough spirit left, a bolt of 100 costs
      // the weapon 33 and the shield 60 (of 60.3), and 7 reach him.
      round.weaponDmg = int32_t(TakeFrom(left.weapon, damage / 3));
      damage -= float(round.weaponDmg);
      const bool hadShield = left.equips > 0;
      round.sumOtherDikangDmg = int32_t(TakeFrom(left.equips, damage * 0.9f));
      round.avgDmg = round.sumOtherDikangDmg / int32_t(std::max<size_t>(left.ids.size() - 1, 1));
      damage -= float(round.sumOtherDikangDmg);
      // This only reports a broken piece; its id stays in the list. Adding 1 skips the weapon:
      // with three other pieces, bolt 4 names ids[2] and bolt 12 names ids[1].
      if (hadShield && bolt % 4 == 0 && left.ids.size() > 1)
        round.posuiEquips.push_back(left.ids[size_t(bolt / 4) % (left.ids.size() - 1) + 1]);
    }
    round.playerLeiJiDmg = int32_t(damage);
    if (bolt % 3 == 0) round.playerYeLiDmg = row.yeliValue;
    left.own -= float(round.playerLeiJiDmg + round.playerYeLiDmg);

    enum { TakesHim = 1, LeavesHim };
    // Counted down before the demon can come, so a demon at bolt 8 controls him for all of bolts
    // 9, 10 and 11.
    if (controlled && --controlled == 0) round.bXinmoStartFlag = LeavesHim;
    if ((bolt + 1) % 9 == 0) {
      if (resistance < row.xinmoValue / 2) {
        round.bXinmoStartFlag = TakesHim;
        controlled = 3;
      }
      if (left.treasure > 0) {
        round.fabaoDmg = int32_t(left.treasure / 4);
        cloud -= float(round.fabaoDmg);
      }
    }
    // Before the last bolt the cloud shows at least 1, even if the treasure's blows have used it
    // up sooner.
    round.jieYunLingLi = std::max(cloud, bolt < row.num ? 1.0f : 0.0f);
    round.playerLingLi = std::max(left.own, 0.0f);
    round.magicWeaponLingli = left.treasure;
    round.equipLingLi = left.equips;
    round.weaponLingLi = left.weapon;
    fight.fightInfos.push_back(std::move(round));
  }
  fight.isSuccess = left.own > 0;
  return fight;
}

void Tell(Visit& visit) {
  visit.Push(visit.player.Of<TocUpdatePlayerDuJieInfo>());
}

void Pass(Visit& visit, DuJiePlayerInfo& state) {
  state.CurDuJieProcessFlag = 1;
  state.FailTime = 0;
  // The realm doesn't rise here, and the id stays set until Ascend clears both it and the flag.
  if (state.CurDuJieID == lastOfMortals) {
    state.DaChengFlag = 1;
    return;
  }
  state.CurDuJieID = 0;
  ++visit.player.props->JingjieLevel;
  visit.PushProps({VQPROPTYPE_JINGJIELV});
  visit.PushStats(visit.player.chars.at(0));
}

void Fail(DuJiePlayerInfo& state, int32_t now) {
  state.FailTime = now;
  auto times = std::ranges::find(state.DuJieTimesMap, state.CurDuJieID, &ItemInfo::id);
  if (times == state.DuJieTimesMap.end())
    times = state.DuJieTimesMap.insert(times, {.id = state.CurDuJieID});
  ++times->count;
}

void AnswerThunder(GameServer& server) {
  constexpr int32_t start = 101;
  server.On(&TosDuJieDeal::type, start,
            [&server](Visit& visit, const TosDuJieDeal& ask, TocDuJieDeal& reply) {
              Player& player = visit.player;
              DuJiePlayerInfo& state = *player.Of<TocUpdatePlayerDuJieInfo>().info;
              const int32_t now = int32_t(server.now());
              // After a victory the process flag is 1, which blocks another fight until
              // AwaitThunder resets it.
              if (state.CurDuJieID != ask.id || state.CurDuJieProcessFlag != 0 ||
                  now < state.FailTime + waitAfterFailure)
                throw Refusal{};
              const LeiJieData& row = server.tables.leiJieData[ask.id];
              const auto failures = std::ranges::find(state.DuJieTimesMap, ask.id, &ItemInfo::id);
              constexpr int32_t attemptsWithCost = 5;
              // The first five attempts cost something; after five failures, the sixth is free.
              if (failures == state.DuJieTimesMap.end() || failures->count < attemptsWithCost)
                visit.Pay(VQPROPTYPE_XIUWEI, row.costXiuWei);
              DuJieFightInfo fight = Fight(server.tables, player, row);
              if (fight.isSuccess)
                Pass(visit, state);
              else
                Fail(state, fight.failTime = now);
              Tell(visit);
              auto& records = player.Of<TocViewDuJieInfo>().recentInfos;
              // Replaces the record of the fight before. The copy has to come first, because the
              // reply then takes `fight` by move.
              records = {fight};
              reply.info = std::move(fight);
            });
  server.On([](Visit& visit, const TosViewDuJieInfo&, TocViewDuJieInfo& reply) {
    reply.dbID = visit.player.role->ActorID;
    reply.recentInfos = visit.player.Of<TocViewDuJieInfo>().recentInfos;
  });
}

}  // namespace

// Returns false if there is no tribulation (0). Otherwise the wait after an earlier failure ends,
// but the count of failures stays.
bool AwaitThunder(Visit& visit, int32_t tribulation) {
  if (!tribulation) return false;
  DuJiePlayerInfo& state = *visit.player.Of<TocUpdatePlayerDuJieInfo>().info;
  state.CurDuJieID = tribulation;
  state.CurDuJieProcessFlag = state.FailTime = 0;
  Tell(visit);
  return true;
}

// Does nothing unless he is at realm 72 and has passed the last mortal tribulation, so a second
// call has no effect.
void Ascend(Visit& visit) {
  Player& player = visit.player;
  DuJiePlayerInfo& state = *player.Of<TocUpdatePlayerDuJieInfo>().info;
  if (player.props->JingjieLevel != lastMortalRealm || !state.DaChengFlag) return;
  state.CurDuJieID = state.DaChengFlag = 0;
  Tell(visit);
  ++player.props->JingjieLevel;
  visit.PushProps({VQPROPTYPE_JINGJIELV});
  visit.PushStats(player.chars.at(0));
}

void AnswerTribulation(GameServer& server) {
  server.AtStart([&server](Player& player, Progress progress) {
    DuJiePlayerInfo& state = player.Of<TocUpdatePlayerDuJieInfo>().info.Make();
    if (progress == Progress::Thunder) {
      state.CurDuJieID = lastOfMortals;
      player.props->JingjieCurrentXiuwei = 20'000'000;
    }
    if (player.props->JingjieLevel > lastMortalRealm)
      player.props->JingjieCurrentXiuwei = 500'000'000;
  });
  server.AtLogin(Tell);
  AnswerThunder(server);
}
