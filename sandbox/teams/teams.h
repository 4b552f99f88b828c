#pragma once

#include "protocol/castle.h"
#include "protocol/dungeon.h"
#include "protocol/task.h"
#include "sandbox/GameServer.h"

struct CombatPoint;

using Team = GameServerMessage::MultipleInstanceTeamData;
using Member = GameServerMessage::MultipleInstanceUserData;

// Pass true for `isAcross` if the team may have members from other servers.
Member MemberOf(const GameServer& server, const Player& player, bool isAcross);
void RenewMember(const Visit& visit, Team& team);
// Returns the computer-controlled player whose level is closest to `level`, but nobody from this
// team. Returns nullptr if there is none.
const Player* Newcomer(GameServer& server, const Team& team, int32_t level);

// Call this when a player who waits in a room for a fight goes elsewhere.
void LeaveRoom(Visit& visit);

// Return the team for which a computer-controlled player seeks members in the chat. RoomOfCaller
// returns a team for a dungeon, ExpeditionOfCaller a team for a ruin.
Team RoomOfCaller(GameServer& server, const Player& caller);
Team ExpeditionOfCaller(GameServer& server, const Player& caller);

// Simulates a fight of a team, or of a single player's whole party, against an enemy.
GameServerMessage::TocFight FightTogether(Visit& visit, const Team& team, const CombatPoint& point,
                                          int64_t bossHp = 0);

// --- Bosses that teams attack ---

// Adds the damage in `hit` to the ranking of a boss, and sorts the ranking. `hit` also says who has
// attacked.
void CountDamage(std::vector<GameServerMessage::WorldBossPaiHangBangInfo>& ranking,
                 const GameServerMessage::WorldBossPaiHangBangInfo& hit);

GameServerMessage::TocFightFuBen AttackTeamBoss(Visit& visit, const Team& team, int32_t fubenID);

// --- Expeditions ---

// Returns the player's progress in this ruin, or nullptr if he has none today.
const GameServerMessage::CastleYiJiInfo* ExplorationOf(const Player& player, int32_t castle);
