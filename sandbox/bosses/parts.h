#pragma once

#include "sandbox/bosses/Hitters.h"
#include "sandbox/bosses/bosses.h"

enum class BossType : int32_t;

// What the files of this folder share. There are bosses that each player has for himself, and
// bosses that all players share. Some of the shared ones are field bosses, which take attempts.

struct OwnBosses : wire::Message {
  std::vector<GameServerMessage::BossInfo> all;
  int32_t keptInField{}, keptOfOwn{};  // attempts that the player has bought and not used
  static const wire::Schema schema;
};

bool IsOwn(BossType type);
void PushBosses(Visit& visit, std::vector<GameServerMessage::BossInfo> infos);

void FightOwn(Visit& visit, const BossData& row, GameServerMessage::TocChallengeBoss& reply);
void FightShared(Visit& visit, const BossData& row, GameServerMessage::TocChallengeBoss& reply);
// Call this before a fight against a field boss. Refuses a player whose level or realm doesn't fit.
// The player's first fight against the boss takes an attempt.
void EnterField(Visit& visit, const BossData& row, bool isFirst);
// Returns the players who have attacked a shared boss since it last appeared.
const Hitters& HittersOf(const Visit& visit, int32_t boss);

// Each function registers the requests that one file answers. AnswerBosses calls them all.
void AnswerOwnBosses(GameServer& server);
void AnswerFieldBosses(GameServer& server);
void AnswerSharedBosses(GameServer& server);
