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
  int32_t movedAt{};                  // when somebody whom nobody plays did something last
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

// Refuses a ruin that there isn't.
const YiJiTanXianData& RuinWith(const GameServer& server, int32_t id);
const YiJiPointData& PointOf(const GameServer& server, const Team& team, int32_t index);

// What he may still do in that ruin today, and has done there.
GameServerMessage::CastleYiJiInfo& ProgressOf(const Player& player, const YiJiTanXianData& ruin);
void TellProgress(Visit& visit, const YiJiTanXianData& ruin);

std::vector<Expedition>& AllExpeditions(GameServer& server);
// None for whoever is in no team.
Expedition* ExpeditionOf(GameServer& server, const Player& player);
inline Expedition* ExpeditionOf(Visit& visit) {
  return ExpeditionOf(visit.server, visit.player);
}
// Refuses whoever isn't on his way in a ruin.
Expedition& Running(Visit& visit);
// The time to find members is over, or that in the ruin.
bool IsTimeUp(const GameServer& server, const Team& team);

// Tells that a TeamPart has changed.
void Tell(Visit& visit, const Team& team, int32_t part,
          std::vector<GameServerMessage::RoomYiJiEvent> events = {});

// The point as that player knows it, beside what the team does there.
GameServerMessage::MultipleInstanceYiJiPointInfo& OwnPoint(const Player& player, int32_t index);
// Whoever leaves his team gets what he has won with it and not claimed yet.
void SendUnclaimed(Visit& visit, const Expedition& expedition);
