// The golden-core gate (tianjizhizheng) is a tower of forty floors, where wounds don't heal.

#include "rules/gate.h"

#include "config/csvmanager.h"
#include "config/item.h"
#include "config/monster.h"
#include "config/taskrows.h"
#include "config/trial.h"
#include "protocol/arts.h"
#include "protocol/dungeon.h"
#include "protocol/ids.h"
#include "protocol/partner.h"
#include "sandbox/bosses/bosses.h"
#include "sandbox/combat/arena.h"
#include "sandbox/drops.h"
#include "sandbox/stats.h"

using namespace GameServerMessage;
using namespace QuorinProto;

namespace {

using Gate = TocUpdateTianJiZhiZhengInfo;  // the saved state is the message that the client gets

constexpr int32_t resetsADay = 2;

Gate& GateOf(const Player& player) {
  return player.Of<Gate>();
}

TianJiZhiZhengCharData Whole(const CsvManager& tables, const Player& player,
                             const CharTotalData& character) {
  const CharMainData& main = *character.mainData;
  const int64_t hp = std::llround(StatsOf(tables, player, character)._hpMax);
  return {.id = main.id,
          .configID = main.configID,
          .lv = main.lv,
          .jinhuaLv = main.jinhuaLv,
          .zhuanshengLv = main.zhuanshengLv,
          .tianjiHp = hp,
          .tianjiMaxHp = hp};
}

// The gate is a tower in which the player's characters fight and don't recover from their wounds.
// Updates their stats there after they have become stronger. A wounded character keeps the same
// percentage of his hit points.
void Muster(const CsvManager& tables, Player& player) {
  Gate& gate = GateOf(player);
  std::vector<TianJiZhiZhengCharData> now;
  for (const CharTotalData& character : player.chars) {
    TianJiZhiZhengCharData& fresh = now.emplace_back(Whole(tables, player, character));
    for (const TianJiZhiZhengCharData& known : gate.selfAllChars) {
      if (known.id != fresh.id) continue;
      fresh.pos = known.pos;
      const double share = double(known.tianjiHp) / double(std::max<int64_t>(known.tianjiMaxHp, 1));
      fresh.tianjiHp = known.tianjiHp < 1
                           ? 0
                           : std::max<int64_t>(std::llround(double(fresh.tianjiMaxHp) * share), 1);
    }
  }
  gate.selfAllChars = std::move(now);
}

// On every third floor, the opponent is another player. Returns this player, who is stronger on
// higher floors.
const Player& RivalOn(GameServer& server, int32_t floor) {
  const std::vector<Player>& others = server.Others();
  const size_t weaker = others.size() - others.size() * size_t(floor) / (gateFloors + 1);
  return others[std::min(weaker, others.size() - 1)];
}

void SetOpponent(GameServer& server, Gate& gate, int64_t power) {
  const CsvManager& tables = server.tables;
  const int32_t floor = std::min(gate.index + 1, gateFloors);
  auto& opponent = gate.data.Make();
  opponent = {};
  TianJiZhiZhengMainActorData& who = opponent.actorData.Make();
  if (floor % 3 == 0) {
    const Player& rival = RivalOn(server, floor);
    who = {.id = rival.role->ActorID, .lv = LevelOf(rival), .name = rival.props->ActorName};
    for (const CharTotalData& character : rival.chars)
      if (character.mainData->pos > 0) opponent.charData.push_back(Whole(tables, rival, character));
    return;
  }
  const std::vector<int32_t>* points = nullptr;
  for (const auto [index, row] : tables.TianJiZhiZhengData)
    if (!points || power >= row->PowerMin) points = &row->combatPointIDs;
  if (!points || points->empty()) throw Refusal{RET_FAIL};
  const size_t place = points->size() * size_t(floor - 1) / gateFloors;
  const CombatPoint& point = tables.combatPoint[(*points)[place]];
  who = {.bIsNpc = true, .id = point.id, .name = point.name};
  for (const int32_t id : point.monsteridArray) {
    const Monster& monster = tables.monster[id];
    const int64_t hp = std::llround(monster.hp);
    // When the player has cleared all floors, the client still shows the opponent of the highest
    // floor, without hit points.
    const int64_t left = gate.index < gateFloors ? hp : 0;
    opponent.charData.push_back(
        {.configID = id, .lv = monster.monsterLv, .tianjiHp = left, .tianjiMaxHp = hp});
  }
}

std::vector<TianJiZhiZhengCharData*> Fielded(Gate& gate) {
  std::vector<TianJiZhiZhengCharData*> fielded;
  for (const int32_t id : gate.shangzhenChars)
    for (TianJiZhiZhengCharData& character : gate.selfAllChars)
      if (character.id == id && character.tianjiHp > 0) fielded.push_back(&character);
  return fielded;
}

TocFightReward PayFloor(GameServer& server, Visit& visit, int32_t floor) {
  const TianJiCombatInfo& row = server.tables.tianJiCombatInfo[floor];
  TocFightReward reward{.IsSuccess = true,
                        .itemRewards = Draw(server.tables, server.dice, row.dropBoxID),
                        .props = ActorProps{.propTypes = {VQPROPTYPE_MONEY, VQPROPTYPE_JIYUANVALUE},
                                            .Coin = row.coin,
                                            .Jiyuan = row.jiyuan},
                        .charExp1 = row.charExp};
  visit.Gain(VQPROPTYPE_MONEY, row.coin);
  visit.Gain(VQPROPTYPE_JIYUANVALUE, row.jiyuan);
  visit.Give(reward.itemRewards);
  CharTotalData& hero = visit.Character(1);
  hero.mainData->exp += row.charExp;
  visit.PushExp(hero);
  return reward;
}

void FightFloor(GameServer& server, Visit& visit, TocFightTianJiZhiZheng& reply) {
  Gate& gate = GateOf(visit.player);
  Muster(server.tables, visit.player);
  const std::vector<TianJiZhiZhengCharData*> fielded = Fielded(gate);
  if (gate.index >= gateFloors) throw Refusal{RET_OTHER5_YOUHAVEPASSTIANJIZHIZHENG};
  if (fielded.empty() || !gate.data) throw Refusal{RET_OTHER5_YOUHAVENOTSETCHARS};

  ::Fight fight = Arena::Of(server, visit.player);
  fight.party.clear();
  for (const TianJiZhiZhengCharData* fighter : fielded)
    fight.party.push_back(Fighter(server.tables, visit.player, visit.Character(fighter->id)));
  const TianJiZhiZhengMainActorData& who = *gate.data->actorData;
  std::vector<TianJiZhiZhengCharData*> rivals;
  if (who.bIsNpc) {
    fight.combatPoint = &server.tables.combatPoint[who.id];
    for (TianJiZhiZhengCharData& unit : gate.data->charData) rivals.push_back(&unit);
  } else {
    fight.combatManner = CombatManner::Pk;
    const Player& rival = visit.PlayerWith(who.id);
    for (TianJiZhiZhengCharData& unit : gate.data->charData) {
      if (unit.tianjiHp < 1) continue;  // he fell in an earlier fight
      for (const CharTotalData& character : rival.chars)
        if (character.mainData->id == unit.id) {
          fight.rivals.push_back(Fighter(server.tables, rival, character));
          rivals.push_back(&unit);
        }
    }
  }

  const auto carry = [](const Units& side, const std::vector<TianJiZhiZhengCharData*>& known) {
    for (size_t i = 0; i < side.Size() && i < known.size(); ++i)
      side[i]->battleProperty._hp =
          std::clamp(float(known[i]->tianjiHp), 1.0f, side[i]->battleProperty._hpMax);
  };
  const auto keep = [](const Units& side, const std::vector<TianJiZhiZhengCharData*>& known) {
    for (size_t i = 0; i < side.Size() && i < known.size(); ++i)
      known[i]->tianjiHp = side[i]->IsStanding()
                               ? std::max<int64_t>(std::llround(side[i]->battleProperty._hp), 0)
                               : 0;
  };
  reply.fightInfos = Arena::Run(
      fight,
      [&](CharacterManager& sides) {
        carry(sides.playerCharacterDic, fielded);
        carry(sides.enemyCharacterDic, rivals);
      },
      [&](CharacterManager& sides) {
        keep(sides.playerCharacterDic, fielded);
        keep(sides.enemyCharacterDic, rivals);
      });
  if (!who.bIsNpc) Arena::Portray(reply.fightInfos->targetIDs, visit.PlayerWith(who.id));
  visit.Count(TaskManner::CanYuTianJiZhiZheng);
  if (reply.fightInfos->IsSuccess) {
    reply.reward = PayFloor(server, visit, ++gate.index);
    gate.maxIndex = std::max(gate.maxIndex, gate.index);
    visit.Count(TaskManner::LeiJiTianJiFloors);
    SetOpponent(server, gate, visit.player.props->Power);
  } else {
    reply.reward = TocFightReward{};
  }
  visit.Push(gate);
}

void Begin(GameServer& server, Player& player) {
  Gate& gate = GateOf(player);
  Muster(server.tables, player);
  for (TianJiZhiZhengCharData& character : gate.selfAllChars)
    character.tianjiHp = character.tianjiMaxHp;
  gate.index = 0;
  SetOpponent(server, gate, player.props->Power);
}

void CheckRealm(const Player& player) {
  if (player.props->JingjieLevel < gateRealm) throw Refusal{RET_FIGHT_LEVELLIMIT};
}

void Start(Visit& visit, const TosStartTianJiZhiZheng&, TocStartTianJiZhiZheng&) {
  CheckRealm(visit.player);
  if (GateOf(visit.player).data) throw Refusal{RET_OTHER5_TIANJIZHIZHENGHADSTARTED};
  Begin(visit.server, visit.player);
  visit.Push(GateOf(visit.player));
}

void SetParty(Visit& visit, const TosSetTianJiZhiZhengChars& ask, TocSetTianJiZhiZhengChars&) {
  if (ask.charInfos.size() > gateFighters) throw Refusal{RET_OTHER5_TOOMUCHCHARS};
  Muster(visit.server.tables, visit.player);
  Gate& gate = GateOf(visit.player);
  for (const TianJiCharData& wish : ask.charInfos)
    if (Find(gate.selfAllChars, &TianJiZhiZhengCharData::id, wish.charIndex, RET_FAIL).tianjiHp < 1)
      throw Refusal{RET_OTHER5_CANNOTSETCHARDEAD};
  gate.shangzhenChars.clear();
  for (TianJiZhiZhengCharData& character : gate.selfAllChars) character.pos = 0;
  for (const TianJiCharData& wish : ask.charInfos) {
    Find(gate.selfAllChars, &TianJiZhiZhengCharData::id, wish.charIndex).pos = wish.pos;
    gate.shangzhenChars.push_back(wish.charIndex);
  }
  visit.Push(gate);
}

void Reset(Visit& visit, const TosResetTianJiZhiZheng&, TocResetTianJiZhiZheng&) {
  CheckRealm(visit.player);
  int32_t& left = visit.player.props->LeftTianJiZhiZhengTimes;
  if (left < 1) throw Refusal{RET_OTHER5_NOTENOUGHRESETTIME};
  --left;
  Begin(visit.server, visit.player);
  visit.PushProps({VQPROPTYPE_LEFTTIANJIZHIZHENGTIMES});
  visit.Push(GateOf(visit.player));
}

// Gives the rewards up to the highest floor ever reached, without a fight.
void ClimbAtOnce(Visit& visit, const TosRewardTianJiZhiZheng&, TocRewardTianJiZhiZheng& reply) {
  Gate& gate = GateOf(visit.player);
  if (gate.maxIndex < gateFloorsForSweep) throw Refusal{RET_OTHER5_YOUHAVENOTPASSTHISPOS};
  if (gate.index >= gate.maxIndex) throw Refusal{RET_OTHER2_SAODANGMAXFLOOR};
  TocFightSaoDangFuBen& report = reply.saodangReward.Make();
  report.fubenType = VQINSTANCETYPE_CHALLENGE;
  report.bSuccess = true;
  ActorProps& gains = report.props.Make();
  std::map<int32_t, int32_t> items;
  while (gate.index < gate.maxIndex) {
    const TocFightReward won = PayFloor(visit.server, visit, ++gate.index);
    gains.propTypes = won.props->propTypes;
    gains.Coin += won.props->Coin;
    gains.Jiyuan += won.props->Jiyuan;
    report.charExp1 += won.charExp1;
    for (const ItemInfo& item : won.itemRewards) items[item.id] += item.count;
  }
  for (const auto& [id, count] : items) report.itemRewards.push_back({.id = id, .count = count});
  SetOpponent(visit.server, gate, visit.player.props->Power);
  visit.Push(gate);
}

}  // namespace

void AnswerGate(GameServer& server) {
  server.AtStart([](Player& player, Progress progress) {
    constexpr int32_t highest = 36;
    if (progress >= Progress::End) GateOf(player).maxIndex = highest;
  });
  server.AtNewDay([](Player& player) { player.props->LeftTianJiZhiZhengTimes = resetsADay; });
  server.AtLogin([&server](Visit& visit) {
    visit.PushProps({VQPROPTYPE_LEFTTIANJIZHIZHENGTIMES, VQPROPTYPE_JIYUANVALUE});
    Muster(server.tables, visit.player);
    visit.Push(GateOf(visit.player));
  });

  server.AfterAnswers([&server](Visit& visit) {
    const Gate& gate = GateOf(visit.player);
    const auto idOf = [](const CharTotalData& character) { return character.mainData->id; };
    if (std::ranges::equal(visit.player.chars, gate.selfAllChars, {}, idOf,
                           &TianJiZhiZhengCharData::id))
      return;
    Muster(server.tables, visit.player);
    visit.Push(gate);
  });

  server.On(Start);
  server.On(SetParty);
  server.On(VQCommonFightFail_TianJiZhiZheng,
            [&server](Visit& visit, const TosFightTianJiZhiZheng&, TocFightTianJiZhiZheng& reply) {
              CheckRealm(visit.player);
              FightFloor(server, visit, reply);
            });
  server.On(Reset);
  server.On(ClimbAtOnce);
}
