#pragma once

#include "protocol/contest.h"
#include "sandbox/teams/teams.h"

struct YiJiPointData;
struct YiJiTanXianData;

// A team that explores a ruin. `points` are the places on its way.
struct Expedition : wire::Message {
  Maybe<Team> team;
  std::vector<GameServerMessage::MultipleInstanceYiJiPointInfo> points;
  int32_t othersMovedAt{};            // when a computer-controlled member last did something
  std::vector<std::string> sentAway;  // the keys of players whom the captain has refused or removed
  static const wire::Schema schema;
};

// A player's request to join a team. The server answers it at the time `answerAt`.
struct Application : wire::Message {
  int32_t teamID{}, answerAt{};
  static const wire::Schema schema;
};

// What the server saves about a player's expeditions to ruins.
struct Explorer : wire::Message {
  std::vector<GameServerMessage::CastleDetailsInfo> castles;
  std::vector<Application> applications;
  int32_t teamID{};  // the team to which `points` belong
  std::vector<GameServerMessage::MultipleInstanceYiJiPointInfo> points;
  std::vector<GameServerMessage::ItemInfo> bought;  // attempts, by the ruin's id on the map
  static const wire::Schema schema;
};

const YiJiTanXianData& RuinWith(const GameServer& server, int32_t id);
const YiJiPointData& PointOf(const GameServer& server, const Team& team, int32_t index);
GameServerMessage::CastleYiJiInfo& ProgressOf(const Player& player, const YiJiTanXianData& ruin);
void TellProgress(Visit& visit, const YiJiTanXianData& ruin);

std::vector<Expedition>& AllExpeditions(GameServer& server);
// Returns the player's expedition, or nullptr if he is in no team.
Expedition* ExpeditionOf(GameServer& server, const Player& player);
inline Expedition* ExpeditionOf(Visit& visit) {
  return ExpeditionOf(visit.server, visit.player);
}
// Returns the player's expedition. Throws a Refusal if he has none, or if it hasn't started yet.
Expedition& Running(Visit& visit);
// Returns true if the team hasn't started in time, or if its time in the ruin is over.
bool IsTimeUp(const GameServer& server, const Team& team);

void Tell(Visit& visit, const Team& team, int32_t part,
          std::vector<GameServerMessage::RoomYiJiEvent> newEvents = {});
// Runs `work` on all members who are real players.
void WithPlayersOf(GameServer& server, const Team& team, const std::function<void(Visit&)>& work);
// Does the same as Tell, for all members who are real players.
void TellMembers(GameServer& server, const Team& team, int32_t part,
                 const std::vector<GameServerMessage::RoomYiJiEvent>& newEvents = {});

// Returns the player's own results at a place on the team's route through the ruin.
GameServerMessage::MultipleInstanceYiJiPointInfo& OwnPoint(const Player& player, int32_t index);
// Returns what the player has earned as a captain and not claimed yet. It counts as claimed now.
std::vector<GameServerMessage::ItemInfo> ClaimAllOfCaptain(
    GameServerMessage::CastleYiJiInfo& progress);
// Mails the player his unclaimed rewards. Call it when he leaves the team.
void SendUnclaimed(Visit& visit, const Expedition& expedition);
