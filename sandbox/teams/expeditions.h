#pragma once

#include "protocol/contest.h"
#include "sandbox/teams/teams.h"

struct YiJiPointData;
struct YiJiTanXianData;

// What the files about expeditions to the ruins share.

// A team that explores a ruin, and the points on its way.
struct Expedition : wire::Message {
  Maybe<Team> team;
  std::vector<GameServerMessage::MultipleInstanceYiJiPointInfo> points;
  int32_t movedAt{};                  // when a simulated member last did something
  std::vector<std::string> sentAway;  // the keys of players whom the captain has refused or removed
  static const wire::Schema schema;
};

// What a player has done in the ruins today, and his own part in the points of his team.
struct Explorer : wire::Message {
  std::vector<GameServerMessage::CastleDetailsInfo> castles;
  // Teams that he wants to join, and when they answer.
  std::vector<GameServerMessage::PropCoupleInfo> applications;
  int32_t teamID{};  // the team to which `points` belong
  std::vector<GameServerMessage::MultipleInstanceYiJiPointInfo> points;
  // Attempts that he has bought and may not have used, by the place of the ruin on the map.
  std::vector<GameServerMessage::ItemInfo> bought;
  static const wire::Schema schema;
};

// Returns the table row of a ruin. Throws a Refusal if there is no such ruin.
const YiJiTanXianData& RuinWith(const GameServer& server, int32_t id);
const YiJiPointData& PointOf(const GameServer& server, const Team& team, int32_t index);

// Returns how many attempts the player has left in a ruin today, and what he has done there.
GameServerMessage::CastleYiJiInfo& ProgressOf(const Player& player, const YiJiTanXianData& ruin);
void TellProgress(Visit& visit, const YiJiTanXianData& ruin);

std::vector<Expedition>& AllExpeditions(GameServer& server);
// Returns nullptr while the player is in no team.
Expedition* ExpeditionOf(GameServer& server, const Player& player);
inline Expedition* ExpeditionOf(Visit& visit) {
  return ExpeditionOf(visit.server, visit.player);
}
// Returns the expedition of the player. Throws a Refusal if he isn't in a ruin now.
Expedition& Running(Visit& visit);
// Returns whether the team's time in the ruin is over. Before it has started, this is the time in
// which it can find members.
bool IsTimeUp(const GameServer& server, const Team& team);

// Sends the player the part of his team's state that has changed (a TeamPart).
void Tell(Visit& visit, const Team& team, int32_t part,
          std::vector<GameServerMessage::RoomYiJiEvent> events = {});

// Returns what a player has got and done at a point himself. What the team has done there is saved
// in the Expedition.
GameServerMessage::MultipleInstanceYiJiPointInfo& OwnPoint(const Player& player, int32_t index);
// Sends the player a mail with what he has won with his team and not claimed yet. Call it when he
// leaves the team.
void SendUnclaimed(Visit& visit, const Expedition& expedition);
