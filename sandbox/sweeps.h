#pragma once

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

// Gives what pages show as the prize of that fight, beside what it drops.
GameServerMessage::TocFightReward GivePrize(Visit& visit, const CombatPoint& point);

// The highest floor of that tower that he has ever won.
int32_t HighestFloor(const Player& player, int32_t tower);
