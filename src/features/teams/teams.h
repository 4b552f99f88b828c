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

// Sends a public chat message that asks others to join a team. If isAcross is true, players on all
// servers see it. `numbers` are the parameters of the link in the message, and say which team to
// join.
void CallForMembers(const std::string& text, bool isAcross, std::vector<int32_t> numbers);

// Sends a request about a team for a ruin, for example to join it or to accept another player.
// `whose` is the key of that player. It is empty if the request is about the player himself.
void AskRuinsTeam(RuinsOp what, int teamID, int fubenID, const std::string& whose = {},
                  const std::string& newName = {});

// Shows a floating button that leads back to the player's team for a ruin. The button also shows
// how much time the team has left.
void LeaveWayBack(PutAside& button);

// Returns whether a player is from this server. The profiles of players from other servers can't be
// opened, so ToOtherPlayer leaves out their ids.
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

// Opens the ranking of the players from all servers who have done the most damage to a boss.
void ShowDamageRanking(const GameServerMessage::MultipleInstanceBossFubenInfo& boss,
                       const std::string& title);
