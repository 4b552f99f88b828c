#pragma once

#include "protocol/castle.h"
#include "protocol/dungeon.h"
#include "protocol/task.h"
#include "sandbox/GameServer.h"

struct CombatPoint;

using Team = GameServerMessage::MultipleInstanceTeamData;
using Member = GameServerMessage::MultipleInstanceUserData;

// Returns a player as a team member. `isAcross` adds his key for teams across servers.
Member MemberOf(const GameServer& server, const Player& player, bool isAcross);
// Returns the simulated player outside the team with the nearest level, or nullptr.
const Player* Newcomer(GameServer& server, const Team& team, int32_t level);

// Call this when a player who waits in a room for a fight goes elsewhere.
void LeaveRoom(Visit& visit);

// Return the team for which a simulated player calls in the chat.
Team RoomOfCaller(GameServer& server, const Player& caller);
Team ExpeditionOfCaller(GameServer& server, const Player& caller);

// Runs a fight of the members' main characters. A single player brings his own party.
GameServerMessage::TocFight FightTogether(Visit& visit, const Team& team, const CombatPoint& point,
                                          int64_t bossHp = 0);

// --- Bosses that teams attack ---

GameServerMessage::TocFightFuBen AttackTeamBoss(Visit& visit, const Team& team, int32_t fubenID);

// --- Expeditions ---

// Returns what the player has done today in this ruin, or nullptr for nothing.
const GameServerMessage::CastleYiJiInfo* ExplorationOf(const Player& player, int32_t castle);
