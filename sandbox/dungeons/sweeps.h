#pragma once

#include <algorithm>
#include <iterator>
#include <vector>

#include "protocol/dungeon.h"

class GameServer;
struct Player;
class Visit;
struct CombatPoint;

// Pays for these fights at once, as if the player had won them one after the other, and tells it in
// one report.
void Sweep(GameServer& server, Visit& visit, const std::vector<int32_t>& combatPoints,
           GameServerMessage::TocFightSaoDangFuBen& report);

// Adds what a victory paid to a report of several.
template <class Report>
void AddPay(Report& report, const GameServerMessage::TocFightReward& won) {
  GameServerMessage::ActorProps& gains = *report.props;
  gains.Coin += won.props->Coin;
  gains.Exp += won.props->Exp;
  gains.JingjieCurrentXiuwei += won.props->JingjieCurrentXiuwei;
  report.charExp1 += won.charExp1;
  report.sellMoney += won.sellMoney;
  std::ranges::copy(won.itemRewards, std::back_inserter(report.itemRewards));
  std::ranges::copy(won.sellItems, std::back_inserter(report.sellItems));
}

// Gives what pages show as the prize of that fight, beside what it drops.
GameServerMessage::TocFightReward GivePrize(Visit& visit, const CombatPoint& point);

// The highest floor of that tower that the player has ever won.
int32_t HighestFloor(const Player& player, int32_t tower);
