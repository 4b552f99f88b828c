#pragma once

#include "protocol/contest.h"
#include "sandbox/teams/teams.h"

struct YiJiPointData;
struct YiJiTanXianData;

// What the topics of expeditions to the ruins share: their state, and how a player hears of it.

// A team for a ruin, and what it finds there.
struct Expedition : wire::Message {
  Maybe<Team> team;
  std::vector<GameServerMessage::MultipleInstanceYiJiPointInfo> points;
  int32_t movedAt{};                  // when a made-up member did something last
  std::vector<std::string> sentAway;  // whom the captain doesn't want, by their keys
  static const wire::Schema schema;
};

// What a player has done in the ruins today, and what he sees of the points of his team.
struct Explorer : wire::Message {
  std::vector<GameServerMessage::CastleDetailsInfo> castles;
  std::vector<GameServerMessage::PropCoupleInfo> applications;  // the team, and when it answers
  int32_t teamID{};                                             // whose points these are
  std::vector<GameServerMessage::MultipleInstanceYiJiPointInfo> points;
  std::vector<GameServerMessage::ItemInfo> bought;  // attempts that he may not have used, by castle
  static const wire::Schema schema;
};

// The row of a ruin. Refuses an id that no ruin has.
const YiJiTanXianData& RuinWith(const GameServer& server, int32_t id);
const YiJiPointData& PointOf(const GameServer& server, const Team& team, int32_t index);

// What the player may still do in that ruin today, and what he has done there.
GameServerMessage::CastleYiJiInfo& ProgressOf(const Player& player, const YiJiTanXianData& ruin);
void TellProgress(Visit& visit, const YiJiTanXianData& ruin);

std::vector<Expedition>& AllExpeditions(GameServer& server);
// nullptr while the player is in no team.
Expedition* ExpeditionOf(GameServer& server, const Player& player);
inline Expedition* ExpeditionOf(Visit& visit) {
  return ExpeditionOf(visit.server, visit.player);
}
// The expedition that the player is on. Refuses when he isn't in a ruin.
Expedition& Running(Visit& visit);
// Whether the time is over in which a team can find members, or its time in the ruin.
bool IsTimeUp(const GameServer& server, const Team& team);

// Tells the player that a TeamPart has changed.
void Tell(Visit& visit, const Team& team, int32_t part,
          std::vector<GameServerMessage::RoomYiJiEvent> events = {});

// What that player himself has at a point, beside what the team has done there.
GameServerMessage::MultipleInstanceYiJiPointInfo& OwnPoint(const Player& player, int32_t index);
// Sends the player what he has won with his team and not claimed yet. Called when he leaves it.
void SendUnclaimed(Visit& visit, const Expedition& expedition);
