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

// Shows the floating button that leads back to the panel of the player's team.
void ShowWayBack(PutAside& button);

// Returns whether a player is from this server. The profiles of others can't be opened.
bool IsOfThisServer(const std::string& actorKey);
// If `member` is the player himself, updates his level and realm, since a team can have old ones.
OtherPlayer WithPresentLevel(OtherPlayer member);
// Describes a member. Ids of other servers are left out, because players here can have the same.
template <class User>
OtherPlayer ToOtherPlayer(const User& user) {
  return WithPresentLevel({.actorID = IsOfThisServer(user.actorKey) ? user.userID : 0,
                           .actorKey = user.actorKey,
                           .name = user.name,
                           .level = user.lv,
                           .sex = user.headIcon,  // the portrait's number says the sex
                           .realm = user.jingjieLv,
                           .sect = user.menpaiID,
                           .vip = user.vipLv,
                           .chivalry = user.xiayiLv});
}

void ShowDamageRanking(const GameServerMessage::MultipleInstanceBossFubenInfo& boss,
                       const std::string& title);
