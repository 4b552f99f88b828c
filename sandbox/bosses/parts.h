#pragma once

#include "sandbox/bosses/Hitters.h"
#include "sandbox/bosses/bosses.h"

enum class BossType : int32_t;

// Declarations for the files of this folder. Some bosses belong to one player, others are shared by
// all players. Among the shared ones are the field bosses, which a player can fight only a few
// times a day.

struct OwnBosses : wire::Message {
  std::vector<GameServerMessage::BossInfo> all;
  int32_t keptInField{}, keptOfOwn{};  // attempts that the player has bought and not used
  static const wire::Schema schema;
};

bool IsOwn(BossType type);
void PushBosses(Visit& visit, std::vector<GameServerMessage::BossInfo> infos);

void FightOwn(Visit& visit, const BossData& row, GameServerMessage::TocChallengeBoss& reply);
void FightShared(Visit& visit, const BossData& row, GameServerMessage::TocChallengeBoss& reply);
// Call this before a fight against a field boss. Refuses a player whose level or realm of
// cultivation isn't right for this boss. `isFirst` is true for his first attack on this boss, which
// uses up one of his daily attempts.
void EnterField(Visit& visit, const BossData& row, bool isFirst);
// Returns the players who have attacked a shared boss since it last appeared.
const Hitters& HittersOf(const Visit& visit, int32_t boss);

// Each of these functions registers the request handlers of one file. AnswerBosses calls them all.
void AnswerOwnBosses(GameServer& server);
void AnswerFieldBosses(GameServer& server);
void AnswerSharedBosses(GameServer& server);
