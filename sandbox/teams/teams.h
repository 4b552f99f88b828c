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
// Returns the computer-controlled player outside this team who is closest to `level`, or nullptr.
const Player* Newcomer(GameServer& server, const Team& team, int32_t level);

// Call this when a player who waits in a room for a fight goes elsewhere.
void LeaveRoom(Visit& visit);

// Return the team, for a dungeon or for a ruin, for which `caller` seeks members in the chat.
Team RoomOfCaller(GameServer& server, const Player& caller);
Team ExpeditionOfCaller(GameServer& server, const Player& caller);

GameServerMessage::TocFight FightTogether(Visit& visit, const Team& team, const CombatPoint& point,
                                          int64_t bossHp = 0);

// --- Bosses that teams attack ---

// Adds the damage in `hit`, which also says who has attacked, to the ranking of a boss.
void CountDamage(std::vector<GameServerMessage::WorldBossPaiHangBangInfo>& ranking,
                 const GameServerMessage::WorldBossPaiHangBangInfo& hit);

GameServerMessage::TocFightFuBen AttackTeamBoss(Visit& visit, const Team& team, int32_t fubenID);

// --- Expeditions ---

// Returns the player's progress in this ruin, or nullptr if he has none today.
const GameServerMessage::CastleYiJiInfo* ExplorationOf(const Player& player, int32_t castle);
