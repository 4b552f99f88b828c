#pragma once

#include <cstdint>
#include <string>
#include <vector>

#include "protocol/operations.h"
#include "ui/PlayerLine.h"

class PutAside;
struct FubenData;

namespace GameServerMessage {
struct MultipleInstanceBossFubenInfo;
}

// Registers the panels for what players do in teams: dungeons, bosses, and expeditions to the
// ruins.
void RegisterTeams();

// RegisterTeams calls these functions.
void RegisterRooms();
void RegisterTeamBosses();
void RegisterRuinsTeams();
void RegisterExpeditionMap();
void RegisterExpeditionNews();

// Returns whether the player can join a team. If he is fighting in a dungeon, a toast says that he
// can't.
bool IsFreeForTeam();

// Sends a public chat message that asks others to join a team. With isAcross, all servers see it.
// The numbers belong to its link and say which team to join.
void CallForMembers(const std::string& text, bool isAcross, std::vector<int32_t> numbers);

// Sends a request about a team for the ruins. `whose` is the key of the player whom it concerns. If
// it is empty, this is the player himself.
void AskRuinsTeam(RuinsOp what, int teamID, int fubenID, const std::string& whose = {},
                  const std::string& newName = {});

// Shows a floating button that opens the player's team for the ruins again. It also shows how much
// time is left.
void LeaveWayBack(PutAside& button);

// Returns whether a player is from this server. ToOtherPlayer leaves out the ids of other players,
// because their profiles can't be opened.
bool IsOfThisServer(const std::string& actorKey);
template <class User>
OtherPlayer ToOtherPlayer(const User& user) {
  return {.actorID = IsOfThisServer(user.actorKey) ? user.userID : 0,
          .actorKey = user.actorKey,
          .name = user.name,
          .level = user.lv,
          .sex = user.headIcon,
          .realm = user.jingjieLv,
          .sect = user.menpaiID,
          .vip = user.vipLv,
          .chivalry = user.xiayiLv};
}

// Opens the ranking of the players who have done the most damage to a boss. They come from all
// servers, so two of them can have the same id.
void ShowDamageRanking(const GameServerMessage::MultipleInstanceBossFubenInfo& boss,
                       const std::string& title);
