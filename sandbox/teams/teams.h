#pragma once

#include "protocol/castle.h"
#include "protocol/dungeon.h"
#include "protocol/task.h"
#include "sandbox/GameServer.h"

struct CombatPoint;

using Team = GameServerMessage::MultipleInstanceTeamData;
using Member = GameServerMessage::MultipleInstanceUserData;

// How the others in a team see him. Only teams of several servers tell where he comes from.
Member MemberOf(const GameServer& server, const Player& player, bool isAcross);
// One of the players whom nobody plays and who isn't in the team yet, near that level. None when
// all are.
const Player* Newcomer(GameServer& server, const Team& team, int32_t level);

// Whoever goes elsewhere waits in no room any more.
void LeaveRoom(Visit& visit);

// The team that somebody whom nobody plays calls members for: in a dungeon that suits him, or in a
// ruin.
Team RoomOfCaller(GameServer& server, const Player& caller);
Team ExpeditionOfCaller(GameServer& server, const Player& caller);

// The members side by side, each with his main character. Who is alone brings his own party.
GameServerMessage::TocFight FightTogether(Visit& visit, const Team& team, const CombatPoint& point,
                                          int64_t bossHp = 0);

// --- Bosses that teams attack ---

GameServerMessage::TocFightFuBen AttackTeamBoss(Visit& visit, const Team& team, int32_t fubenID);

// --- Expeditions ---

// What he has done in the ruin of that place. None where there is no such ruin.
const GameServerMessage::CastleYiJiInfo* ExplorationOf(const Player& player, int32_t castle);
