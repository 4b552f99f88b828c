#pragma once

#include "protocol/castle.h"
#include "protocol/dungeon.h"
#include "protocol/task.h"
#include "sandbox/GameServer.h"

struct CombatPoint;

using Team = GameServerMessage::MultipleInstanceTeamData;
using Member = GameServerMessage::MultipleInstanceUserData;

// A player as the others in his team see him. Only teams of several servers tell where he comes
// from.
Member MemberOf(const GameServer& server, const Player& player, bool isAcross);
// A made-up player near that level who isn't in the team yet, or nullptr when all of them are.
const Player* Newcomer(GameServer& server, const Team& team, int32_t level);

// Takes the player out of the room in which he waits. Called when he goes elsewhere.
void LeaveRoom(Visit& visit);

// The team for which a made-up player calls members: for a dungeon that suits him, or for a ruin.
Team RoomOfCaller(GameServer& server, const Player& caller);
Team ExpeditionOfCaller(GameServer& server, const Player& caller);

// Runs a fight of the members side by side, each with his main character. A player who is alone
// brings his own party.
GameServerMessage::TocFight FightTogether(Visit& visit, const Team& team, const CombatPoint& point,
                                          int64_t bossHp = 0);

// --- Bosses that teams attack ---

GameServerMessage::TocFightFuBen AttackTeamBoss(Visit& visit, const Team& team, int32_t fubenID);

// --- Expeditions ---

// What the player has done in the ruin at that place of the map, or nullptr where there is none.
const GameServerMessage::CastleYiJiInfo* ExplorationOf(const Player& player, int32_t castle);
