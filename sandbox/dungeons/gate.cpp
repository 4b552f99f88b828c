// The golden-core gate (tianjizhizheng) is a tower of forty floors, where wounds don't heal.

#include "rules/gate.h"

#include "config/csvmanager.h"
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
using GateFighter = TianJiZhiZhengCharData;

constexpr int32_t floorsPerRival = 3;  // on every third floor, the opponent is another player

// Returns a character in the form that the client gets, with all of his hit points.
GateFighter Unwounded(const CsvManager& tables, const Player& player,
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

// A character who becomes stronger keeps the same percentage of hit points, and at least one.
int64_t HpAfterGrowth(const GateFighter& before, int64_t newMaximum) {
  if (before.tianjiHp < 1) return 0;  // he has fallen
  const double share = double(before.tianjiHp) / double(std::max<int64_t>(before.tianjiMaxHp, 1));
  return std::max<int64_t>(std::llround(double(newMaximum) * share), 1);
}

// Updates the player's characters in the gate, a tower where wounds don't heal, and adds new ones.
void UpdateFighters(const CsvManager& tables, Player& player) {
  Gate& gate = player.Of<Gate>();
  std::vector<GateFighter> updated;
  for (const CharTotalData& character : player.chars) {
    GateFighter& fighter = updated.emplace_back(Unwounded(tables, player, character));
    const auto before = std::ranges::find(gate.selfAllChars, fighter.id, &GateFighter::id);
    if (before == gate.selfAllChars.end()) continue;
    fighter.pos = before->pos;
    fighter.tianjiHp = HpAfterGrowth(*before, fighter.tianjiMaxHp);
  }
  gate.selfAllChars = std::move(updated);
}

// The higher the floor, the stronger is the player who waits there.
void SetRival(GameServer& server, Gate& gate, int32_t floor) {
  const std::vector<Player>& others = server.Others();  // never empty, the strongest first
  const size_t place = others.size() - others.size() * size_t(floor) / (gateFloors + 1);
  const Player& rival = others[std::min(place, others.size() - 1)];
  gate.data->actorData = TianJiZhiZhengMainActorData{
      .id = rival.role->ActorID, .lv = LevelOf(rival), .name = rival.props->ActorName};
  for (const CharTotalData& character : rival.chars)
    if (character.mainData->pos > 0)  // he is in the rival's line-up
      gate.data->charData.push_back(Unwounded(server.tables, rival, character));
}

// Returns the fights for this power, the easiest first. The weakest players get the first row's.
const std::vector<int32_t>& FightsFor(const CsvManager& tables, int64_t power) {
  const std::vector<int32_t>* fights = nullptr;
  for (const auto [index, row] : tables.TianJiZhiZhengData)
    if (!fights || power >= row->PowerMin) fights = &row->combatPointIDs;
  if (!fights || fights->empty()) throw Refusal{RET_FAIL};
  return *fights;
}

// Chooses the monsters for this floor. The greater the player's power, the stronger they are.
void SetMonsters(const CsvManager& tables, Gate& gate, int32_t floor, int64_t power) {
  const std::vector<int32_t>& fights = FightsFor(tables, power);
  const size_t place = fights.size() * size_t(floor - 1) / gateFloors;
  const CombatPoint& fight = tables.combatPoint[fights[place]];
  gate.data->actorData =
      TianJiZhiZhengMainActorData{.bIsNpc = true, .id = fight.id, .name = fight.name};
  // After the last floor, the client still shows its opponent, without hit points.
  const bool isCleared = gate.index >= gateFloors;
  for (const int32_t id : fight.monsteridArray) {
    const Monster& monster = tables.monster[id];
    const int64_t hp = std::llround(monster.hp);
    gate.data->charData.push_back({.configID = id,
                                   .lv = monster.monsterLv,
                                   .tianjiHp = isCleared ? 0 : hp,
                                   .tianjiMaxHp = hp});
  }
}

// Chooses the player's next opponent: on every third floor another player, otherwise monsters.
void SetOpponent(GameServer& server, const Player& player) {
  Gate& gate = player.Of<Gate>();
  gate.data.Make() = {};
  const int32_t floor = std::min(gate.index + 1, gateFloors);
  if (floor % floorsPerRival == 0)
    SetRival(server, gate, floor);
  else
    SetMonsters(server.tables, gate, floor, player.props->Power);
}

// Returns the characters whom the player has chosen and who still stand.
std::vector<GateFighter*> ChosenFighters(Gate& gate) {
  std::vector<GateFighter*> chosen;
  for (const int32_t id : gate.shangzhenChars)
    for (GateFighter& character : gate.selfAllChars)
      if (character.id == id && character.tianjiHp > 0) chosen.push_back(&character);
  return chosen;
}

// Prepares a fight against the opponent on this floor. Returns his characters in fighting order.
std::vector<GateFighter*> SetOpponents(const Visit& visit, Gate& gate, ::Fight& fight) {
  const CsvManager& tables = visit.server.tables;
  const TianJiZhiZhengMainActorData& opponent = *gate.data->actorData;
  std::vector<GateFighter*> fighters;
  if (opponent.bIsNpc) {
    fight.combatPoint = &tables.combatPoint[opponent.id];
    for (GateFighter& monster : gate.data->charData) fighters.push_back(&monster);
    return fighters;
  }
  fight.combatManner = CombatManner::Pk;
  const Player& rival = visit.PlayerWith(opponent.id);
  for (GateFighter& fighter : gate.data->charData) {
    if (fighter.tianjiHp < 1) continue;  // he fell in an earlier fight
    for (const CharTotalData& character : rival.chars)
      if (character.mainData->id == fighter.id) {
        fight.rivals.push_back(Fighter(tables, rival, character));
        fighters.push_back(&fighter);
      }
  }
  return fighters;
}

// Lets the units of one side begin a fight with the hit points that they had after the last one.
void BringWounds(const Units& side, const std::vector<GateFighter*>& fighters) {
  for (size_t i = 0; i < side.Size() && i < fighters.size(); ++i) {
    BattleProperty& stats = side[i]->battleProperty;
    stats._hp = std::clamp(float(fighters[i]->tianjiHp), 1.0f, stats._hpMax);
  }
}

void KeepWounds(const Units& side, const std::vector<GateFighter*>& fighters) {
  for (size_t i = 0; i < side.Size() && i < fighters.size(); ++i) {
    const int64_t hp = std::llround(side[i]->battleProperty._hp);
    fighters[i]->tianjiHp = side[i]->IsStanding() ? std::max<int64_t>(hp, 0) : 0;
  }
}

TocFightReward PayFloor(Visit& visit, int32_t floor) {
  GameServer& server = visit.server;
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
  CharTotalData& hero = visit.MainCharacter();
  hero.mainData->exp += row.charExp;
  visit.LevelUpAndPush(hero);
  return reward;
}

void CheckRealm(const Player& player) {
  if (player.props->JingjieLevel < gateRealm) throw Refusal{RET_FIGHT_LEVELLIMIT};
}

// Simulates a fight of these characters. Both sides keep their wounds from one fight to the next.
TocFight FightOpponent(Visit& visit, Gate& gate, const std::vector<GateFighter*>& own) {
  GameServer& server = visit.server;
  ::Fight fight = Arena::Of(server, visit.player);
  fight.party.clear();
  for (const GateFighter* fighter : own)
    fight.party.push_back(Fighter(server.tables, visit.player, visit.Character(fighter->id)));
  const std::vector<GateFighter*> opponents = SetOpponents(visit, gate, fight);
  TocFight record = Arena::Run(
      fight,
      [&](CharacterManager& sides) {
        BringWounds(sides.playerCharacterDic, own);
        BringWounds(sides.enemyCharacterDic, opponents);
      },
      [&](CharacterManager& sides) {
        KeepWounds(sides.playerCharacterDic, own);
        KeepWounds(sides.enemyCharacterDic, opponents);
      });
  const TianJiZhiZhengMainActorData& opponent = *gate.data->actorData;
  if (!opponent.bIsNpc) Arena::Portray(record.targetIDs, visit.PlayerWith(opponent.id));
  return record;
}

// The player fights on his present floor. After a victory, he gets to the next one.
void FightOnFloor(Visit& visit, const TosFightTianJiZhiZheng&, TocFightTianJiZhiZheng& reply) {
  Gate& gate = visit.player.Of<Gate>();
  CheckRealm(visit.player);
  UpdateFighters(visit.server.tables, visit.player);
  const std::vector<GateFighter*> own = ChosenFighters(gate);
  if (gate.index >= gateFloors) throw Refusal{RET_OTHER5_YOUHAVEPASSTIANJIZHIZHENG};
  if (own.empty() || !gate.data) throw Refusal{RET_OTHER5_YOUHAVENOTSETCHARS};
  reply.fightInfos = FightOpponent(visit, gate, own);
  visit.Count(TaskManner::CanYuTianJiZhiZheng);
  reply.reward = TocFightReward{};
  if (reply.fightInfos->IsSuccess) {
    ++gate.index;  // how many floors he has won
    reply.reward = PayFloor(visit, gate.index);
    gate.maxIndex = std::max(gate.maxIndex, gate.index);
    visit.Count(TaskManner::LeiJiTianJiFloors);
    SetOpponent(visit.server, visit.player);
  }
  visit.Push(gate);
}

// Takes the player to the first floor, and heals his characters.
void BeginAnew(GameServer& server, Player& player) {
  Gate& gate = player.Of<Gate>();
  UpdateFighters(server.tables, player);
  for (GateFighter& character : gate.selfAllChars) character.tianjiHp = character.tianjiMaxHp;
  gate.index = 0;
  SetOpponent(server, player);
}

void Start(Visit& visit, const TosStartTianJiZhiZheng&, TocStartTianJiZhiZheng&) {
  CheckRealm(visit.player);
  if (visit.player.Of<Gate>().data) throw Refusal{RET_OTHER5_TIANJIZHIZHENGHADSTARTED};
  BeginAnew(visit.server, visit.player);
  visit.Push(visit.player.Of<Gate>());
}

// Chooses the characters who fight for the player, with their places in the party.
void SetParty(Visit& visit, const TosSetTianJiZhiZhengChars& ask, TocSetTianJiZhiZhengChars&) {
  if (ask.charInfos.size() > gateFighters) throw Refusal{RET_OTHER5_TOOMUCHCHARS};
  UpdateFighters(visit.server.tables, visit.player);
  Gate& gate = visit.player.Of<Gate>();
  const auto fighterWith = [&](int32_t id) -> GateFighter& {
    return Find(gate.selfAllChars, &GateFighter::id, id, RET_FAIL);
  };
  for (const TianJiCharData& chosen : ask.charInfos)
    if (fighterWith(chosen.charIndex).tianjiHp < 1) throw Refusal{RET_OTHER5_CANNOTSETCHARDEAD};
  gate.shangzhenChars.clear();
  for (GateFighter& character : gate.selfAllChars) character.pos = 0;
  for (const TianJiCharData& chosen : ask.charInfos) {
    fighterWith(chosen.charIndex).pos = chosen.pos;
    gate.shangzhenChars.push_back(chosen.charIndex);
  }
  visit.Push(gate);
}

// The player begins the gate, a tower, from its first floor again.
void Reset(Visit& visit, const TosResetTianJiZhiZheng&, TocResetTianJiZhiZheng&) {
  CheckRealm(visit.player);
  int32_t& left = visit.player.props->LeftTianJiZhiZhengTimes;
  if (left < 1) throw Refusal{RET_OTHER5_NOTENOUGHRESETTIME};
  --left;
  BeginAnew(visit.server, visit.player);
  visit.PushProps({VQPROPTYPE_LEFTTIANJIZHIZHENGTIMES});
  visit.Push(visit.player.Of<Gate>());
}

// Takes the player to his highest floor ever, with all rewards on the way, but without a fight.
void SweepFloors(Visit& visit, const TosRewardTianJiZhiZheng&, TocRewardTianJiZhiZheng& reply) {
  Gate& gate = visit.player.Of<Gate>();
  if (gate.maxIndex < gateFloorsForSweep) throw Refusal{RET_OTHER5_YOUHAVENOTPASSTHISPOS};
  if (gate.index >= gate.maxIndex) throw Refusal{RET_OTHER2_SAODANGMAXFLOOR};
  TocFightSaoDangFuBen& report = reply.saodangReward.Make();
  report.fubenType = VQINSTANCETYPE_CHALLENGE;
  report.bSuccess = true;
  ActorProps& gains = report.props.Make();
  std::map<int32_t, int32_t> items;
  while (gate.index < gate.maxIndex) {
    ++gate.index;
    const TocFightReward won = PayFloor(visit, gate.index);
    gains.propTypes = won.props->propTypes;  // the same on each floor
    gains.Coin += won.props->Coin;
    gains.Jiyuan += won.props->Jiyuan;
    report.charExp1 += won.charExp1;
    for (const ItemInfo& item : won.itemRewards) items[item.id] += item.count;
  }
  report.itemRewards = ToItems(items);
  SetOpponent(visit.server, visit.player);
  visit.Push(gate);
}

// When the player has gained or lost a character, updates the list of those who can fight here.
void FollowParty(Visit& visit) {
  const Gate& gate = visit.player.Of<Gate>();
  const auto idOf = [](const CharTotalData& character) { return character.mainData->id; };
  if (std::ranges::equal(visit.player.chars, gate.selfAllChars, {}, idOf, &GateFighter::id)) return;
  UpdateFighters(visit.server.tables, visit.player);
  visit.Push(gate);
}

}  // namespace

// Registers all that the server does about the golden-core gate, a tower where wounds don't heal.
void AnswerGate(GameServer& server) {
  server.AtStart([](Player& player, Progress progress) {
    // A player who starts near the end of the game seems to have climbed the gate before.
    if (progress >= Progress::End) player.Of<Gate>().maxIndex = 36;
  });
  server.AtNewDay([](Player& player) { player.props->LeftTianJiZhiZhengTimes = gateResetsADay; });
  server.AtLogin([](Visit& visit) {
    // The gate's page shows his remaining resets and his fortune (jiyuan), which he wins here.
    visit.PushProps({VQPROPTYPE_LEFTTIANJIZHIZHENGTIMES, VQPROPTYPE_JIYUANVALUE});
    UpdateFighters(visit.server.tables, visit.player);  // they may have become stronger
    visit.Push(visit.player.Of<Gate>());
  });
  server.AfterAnswers(FollowParty);
  server.On(Start);
  server.On(SetParty);
  // If this function refuses, the server tells the client that such a fight won't begin.
  server.On(VQCommonFightFail_TianJiZhiZheng, FightOnFloor);
  server.On(Reset);
  server.On(SweepFloors);
}
