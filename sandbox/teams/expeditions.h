#pragma once

#include "protocol/contest.h"
#include "sandbox/teams/teams.h"

struct YiJiPointData;
struct YiJiTanXianData;

// Declarations for the files about expeditions, in which a team explores a ruin.

// A team that explores a ruin. `points` are the places on its way, each with its state, such as the
// hit points of the boss there.
struct Expedition : wire::Message {
  Maybe<Team> team;
  std::vector<GameServerMessage::MultipleInstanceYiJiPointInfo> points;
  int32_t movedAt{};                  // when a simulated member last did something
  std::vector<std::string> sentAway;  // the keys of players whom the captain has refused or removed
  static const wire::Schema schema;
};

// What a player has done in the ruins today. `points` contains what he himself has done and won at
// each place on his team's way.
struct Explorer : wire::Message {
  std::vector<GameServerMessage::CastleDetailsInfo> castles;
  // Teams that he wants to join, with the time at which each of them answers.
  std::vector<GameServerMessage::PropCoupleInfo> applications;
  int32_t teamID{};  // the team to which `points` belong
  std::vector<GameServerMessage::MultipleInstanceYiJiPointInfo> points;
  // Attempts that he has bought and may not have used. The `id` of an entry is the ruin's place on
  // the map.
  std::vector<GameServerMessage::ItemInfo> bought;
  static const wire::Schema schema;
};

// Returns the table row of a ruin. Throws a Refusal if there is none with this id.
const YiJiTanXianData& RuinWith(const GameServer& server, int32_t id);
const YiJiPointData& PointOf(const GameServer& server, const Team& team, int32_t index);

// Returns how many attempts the player has left in a ruin today, and what he has done there.
GameServerMessage::CastleYiJiInfo& ProgressOf(const Player& player, const YiJiTanXianData& ruin);
void TellProgress(Visit& visit, const YiJiTanXianData& ruin);

std::vector<Expedition>& AllExpeditions(GameServer& server);
// Returns the expedition in which the player takes part, or nullptr if he is in no team.
Expedition* ExpeditionOf(GameServer& server, const Player& player);
inline Expedition* ExpeditionOf(Visit& visit) {
  return ExpeditionOf(visit.server, visit.player);
}
// Returns the expedition in which the player takes part. Throws a Refusal if he has no team, or if
// his team hasn't started yet.
Expedition& Running(Visit& visit);
// Returns whether the team's time in the ruin is over. If the team hasn't started yet, returns
// whether its time to find members is over.
bool IsTimeUp(const GameServer& server, const Team& team);

// Sends the player his team's state, or the part of it that has changed. `part` is a TeamPart.
void Tell(Visit& visit, const Team& team, int32_t part,
          std::vector<GameServerMessage::RoomYiJiEvent> events = {});

// Returns what a player himself has done and won at one of the places on his team's way. What the
// team has done there is saved in the Expedition.
GameServerMessage::MultipleInstanceYiJiPointInfo& OwnPoint(const Player& player, int32_t index);
// Sends the player a mail with what he has won with his team and not claimed yet. Call it when he
// leaves the team.
void SendUnclaimed(Visit& visit, const Expedition& expedition);
