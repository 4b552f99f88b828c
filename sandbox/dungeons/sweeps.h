/*
 * Adds up the rewards of several fights into one report, so that a sweep or a double tower victory
 * is answered as one.
 */
#pragma once

#include <algorithm>
#include <iterator>
#include <vector>

#include "protocol/dungeon.h"

class GameServer;
struct Player;
class Visit;
struct CombatPoint;

void Sweep(GameServer& server, Visit& visit, const std::vector<int32_t>& combatPoints,
           GameServerMessage::TocFightSaoDangFuBen& report);

// Adds what the player has gained in one fight to the sums in the report.
template <class Report>
void AddPay(Report& report, const GameServerMessage::TocFightReward& won) {
  // Both messages must already have props; Sweep makes the report's before its loop.
  GameServerMessage::ActorProps& gains = *report.props;
  gains.Coin += won.props->Coin;
  gains.Exp += won.props->Exp;
  gains.JingjieCurrentXiuwei += won.props->JingjieCurrentXiuwei;
  report.charExp1 += won.charExp1;
  report.sellMoney += won.sellMoney;
  // Equal items stay separate entries here; Sweep merges them by id after its last fight.
  std::ranges::copy(won.itemRewards, std::back_inserter(report.itemRewards));
  std::ranges::copy(won.sellItems, std::back_inserter(report.sellItems));
}

GameServerMessage::TocFightReward GivePrize(Visit& visit, const CombatPoint& point);
// Adds the tower's state if the player has none yet, although he is const.
int32_t HighestFloor(const Player& player, int32_t tower);
