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

// Registers the panels for the dungeons, bosses and expeditions of teams.
void RegisterTeams();

// RegisterTeams calls these functions.
void RegisterRooms();
void RegisterTeamBosses();
void RegisterRuinsTeams();
void RegisterExpeditionMap();
void RegisterExpeditionNews();

// Returns whether the player can join a team. If not, shows a toast.
bool IsFreeForTeam();

// Invites other players to a team by a chat message with a link. If isAcross is true, players of
// all servers get the message. `numbers` are the parameters of the link.
void CallForMembers(const std::string& text, bool isAcross, std::vector<int32_t> numbers);

// Sends a request about a team for a ruin. `whose` is the key of another player whom the request
// concerns, for example an applicant. It is empty if the request is about the player himself.
void AskRuinsTeam(RuinsOp what, int teamID, int fubenID, const std::string& whose = {},
                  const std::string& newName = {});

// The player can put the panel of his team aside. This function shows the floating button that
// opens the panel again.
void LeaveWayBack(PutAside& button);

// Returns whether a player is from this server. The profiles of others can't be opened.
bool IsOfThisServer(const std::string& actorKey);
// Teams know the player as he was when they last changed. If `member` is the player himself,
// returns him with his present level and realm.
OtherPlayer AsHeIsNow(OtherPlayer member);
// Describes a member of a team for a PlayerLine. Players of other servers get no id, because a
// player of this server can have the same.
template <class User>
OtherPlayer ToOtherPlayer(const User& user) {
  return AsHeIsNow({.actorID = IsOfThisServer(user.actorKey) ? user.userID : 0,
                    .actorKey = user.actorKey,
                    .name = user.name,
                    .level = user.lv,
                    .sex = user.headIcon,
                    .realm = user.jingjieLv,
                    .sect = user.menpaiID,
                    .vip = user.vipLv,
                    .chivalry = user.xiayiLv});
}

void ShowDamageRanking(const GameServerMessage::MultipleInstanceBossFubenInfo& boss,
                       const std::string& title);
