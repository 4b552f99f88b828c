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

// What players do in teams: dungeons for several, bosses that everybody attacks, and expeditions to
// the ruins.
void RegisterTeams();

// Its pieces.
void RegisterRooms();
void RegisterTeamBosses();
void RegisterRuinsTeams();
void RegisterExpeditionMap();
void RegisterExpeditionNews();

// Whoever is in a dungeon joins no team. Says so.
bool IsFreeForTeam();

// A line in the chat of the world that leads into a team. The numbers say which.
void CallForMembers(const std::string& text, bool isAcross, std::vector<int32_t> numbers);

// Asks that of a team for the ruins. It is about the player himself unless somebody is named by his
// key.
void AskRuinsTeam(RuinsOp what, int teamID, int fubenID, const std::string& whose = {},
                  const std::string& newName = {});

// The button leads back to the player's team for the ruins, and tells how long he has for it.
void LeaveWayBack(PutAside& button);

// A member of either kind of team. The profiles of players from other servers stay shut.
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

// Who has hit such a boss hardest. Players come from all servers, where another one may have the
// same id as this one.
void ShowDamageRanking(const GameServerMessage::MultipleInstanceBossFubenInfo& boss,
                       const std::string& title);
