#pragma once

#include "protocol/castle.h"
#include "protocol/dungeon.h"
#include "protocol/task.h"
#include "sandbox/GameServer.h"

struct CombatPoint;

using Team = GameServerMessage::MultipleInstanceTeamData;
using Member = GameServerMessage::MultipleInstanceUserData;

// Returns a player as the other members of his team see him. Set `isAcross` for teams with players
// of several servers. Then it includes his key, which names his server.
Member MemberOf(const GameServer& server, const Player& player, bool isAcross);
// Returns the simulated player whose level is nearest to this one and who isn't in the team yet, or
// nullptr if all of them are.
const Player* Newcomer(GameServer& server, const Team& team, int32_t level);

// Removes the player from the room in which he waits for a fight. Call it when he goes elsewhere.
void LeaveRoom(Visit& visit);

// Simulated players sometimes call for help in the chat. These functions return the team for which
// somebody calls: RoomOfCaller one for a dungeon, ExpeditionOfCaller one for a ruin.
Team RoomOfCaller(GameServer& server, const Player& caller);
Team ExpeditionOfCaller(GameServer& server, const Player& caller);

// Runs a fight in which each member takes part with his main character. A player who is alone
// brings his own party.
GameServerMessage::TocFight FightTogether(Visit& visit, const Team& team, const CombatPoint& point,
                                          int64_t bossHp = 0);

// --- Bosses that teams attack ---

GameServerMessage::TocFightFuBen AttackTeamBoss(Visit& visit, const Team& team, int32_t fubenID);

// --- Expeditions ---

// Returns what the player has done today in the ruin at this place of the map, or nullptr if he
// wasn't there.
const GameServerMessage::CastleYiJiInfo* ExplorationOf(const Player& player, int32_t castle);
