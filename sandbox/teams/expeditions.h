#pragma once

#include "protocol/contest.h"
#include "sandbox/teams/teams.h"

struct YiJiPointData;
struct YiJiTanXianData;

// A team that explores a ruin. `points` are the places on its way.
struct Expedition : wire::Message {
  Maybe<Team> team;
  std::vector<GameServerMessage::MultipleInstanceYiJiPointInfo> points;
  int32_t movedAt{};                  // when a simulated member last did something
  std::vector<std::string> sentAway;  // the keys of players whom the captain has refused or removed
  static const wire::Schema schema;
};

// What a player has done in the ruins today. `points` has his part at each place.
struct Explorer : wire::Message {
  std::vector<GameServerMessage::CastleDetailsInfo> castles;
  // Teams that he wants to join, with the time at which each of them answers.
  std::vector<GameServerMessage::PropCoupleInfo> applications;
  int32_t teamID{};  // the team to which `points` belong
  std::vector<GameServerMessage::MultipleInstanceYiJiPointInfo> points;
  // How many attempts he has bought for each ruin on the map.
  std::vector<GameServerMessage::ItemInfo> bought;
  static const wire::Schema schema;
};

// Returns a ruin's table row. Throws a Refusal for an unknown id.
const YiJiTanXianData& RuinWith(const GameServer& server, int32_t id);
const YiJiPointData& PointOf(const GameServer& server, const Team& team, int32_t index);

// Returns the player's progress and remaining attempts in a ruin today.
GameServerMessage::CastleYiJiInfo& ProgressOf(const Player& player, const YiJiTanXianData& ruin);
void TellProgress(Visit& visit, const YiJiTanXianData& ruin);

std::vector<Expedition>& AllExpeditions(GameServer& server);
// Returns the player's expedition, or nullptr if he is in no team.
Expedition* ExpeditionOf(GameServer& server, const Player& player);
inline Expedition* ExpeditionOf(Visit& visit) {
  return ExpeditionOf(visit.server, visit.player);
}
// Returns the player's expedition. Throws a Refusal if it hasn't started yet.
Expedition& Running(Visit& visit);
// Returns whether the team's time in the ruin, or for finding members, is over.
bool IsTimeUp(const GameServer& server, const Team& team);

// Sends the player his team's state, or only the TeamPart that has changed.
void Tell(Visit& visit, const Team& team, int32_t part,
          std::vector<GameServerMessage::RoomYiJiEvent> events = {});

// Returns what the player himself has done and won at one of the team's places.
GameServerMessage::MultipleInstanceYiJiPointInfo& OwnPoint(const Player& player, int32_t index);
// Mails the player his unclaimed rewards. Call it when he leaves the team.
void SendUnclaimed(Visit& visit, const Expedition& expedition);
