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

// What players do in teams: dungeons for several players, bosses that all attack, and expeditions
// to the ruins.
void RegisterTeams();

// RegisterTeams calls these.
void RegisterRooms();
void RegisterTeamBosses();
void RegisterRuinsTeams();
void RegisterExpeditionMap();
void RegisterExpeditionNews();

// Whether the player can join a team. If he is fighting in a dungeon, a note says that he can't.
bool IsFreeForTeam();

// Sends a call for members to the public chat. The numbers tell its link which team to join.
void CallForMembers(const std::string& text, bool isAcross, std::vector<int32_t> numbers);

// Sends a request about a team for the ruins. `whose` is the key of the player whom it is about, or
// empty for the player himself.
void AskRuinsTeam(RuinsOp what, int teamID, int fubenID, const std::string& whose = {},
                  const std::string& newName = {});

// Shows the button that leads back to the player's team for the ruins, with the time that is left.
void LeaveWayBack(PutAside& button);

// Whether a player is from this server. The profiles of others can't be opened, so a line about
// them gets no id.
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

// Shows who has done the most damage to a boss. The players come from all servers, so their ids may
// be the same.
void ShowDamageRanking(const GameServerMessage::MultipleInstanceBossFubenInfo& boss,
                       const std::string& title);
