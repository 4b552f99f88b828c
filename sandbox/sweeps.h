#pragma once

#include <vector>

#include "protocol/dungeon.h"

class GameServer;
class Visit;
struct CombatPoint;

// Pays for these fights at once, as if the player had won them one after the other, and tells it in
// one report.
void Sweep(GameServer& server, Visit& visit, const std::vector<int32_t>& combatPoints,
           GameServerMessage::TocFightSaoDangFuBen& report);

// Gives what pages show as the prize of that fight, beside what it drops.
GameServerMessage::TocFightReward GivePrize(Visit& visit, const CombatPoint& point);
