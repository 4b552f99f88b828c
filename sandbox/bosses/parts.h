#pragma once

#include "sandbox/bosses/Hitters.h"
#include "sandbox/bosses/bosses.h"

enum class BossType : int32_t;

// The bosses that only this player can fight. Others, such as field bosses, belong to all players.

struct OwnBosses : wire::Message {
  std::vector<GameServerMessage::BossInfo> all;
  int32_t keptInField{}, keptOfOwn{};  // attempts that the player has bought and not used
  static const wire::Schema schema;
};

bool IsOwn(BossType type);
void PushBosses(Visit& visit, std::vector<GameServerMessage::BossInfo> infos);

void FightOwn(Visit& visit, const BossData& row, GameServerMessage::TocChallengeBoss& reply);
void FightShared(Visit& visit, const BossData& row, GameServerMessage::TocChallengeBoss& reply);
// Checks the player's level and realm. The first attack uses up a daily attempt.
void EnterField(Visit& visit, const BossData& row, bool isFirst);
// Returns the players who have attacked a shared boss since it last appeared.
const Hitters& HittersOf(const Visit& visit, int32_t boss);

// Each of these functions registers the request handlers of one file. AnswerBosses calls them all.
void AnswerOwnBosses(GameServer& server);
void AnswerFieldBosses(GameServer& server);
void AnswerSharedBosses(GameServer& server);
