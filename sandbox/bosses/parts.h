#pragma once

#include "sandbox/bosses/Hitters.h"
#include "sandbox/bosses/bosses.h"

enum class BossType : int32_t;

// What the files of this folder share: bosses that a player has for himself, those that all players
// fight, and among these the ones in the field, which take attempts.

struct OwnBosses : wire::Message {
  std::vector<GameServerMessage::BossInfo> all;
  int32_t keptInField{}, keptOfOwn{};  // attempts that he has bought and not used
  static const wire::Schema schema;
};

bool IsOwn(BossType type);
void PushBosses(Visit& visit, std::vector<GameServerMessage::BossInfo> infos);

void FightOwn(Visit& visit, const BossData& row, GameServerMessage::TocChallengeBoss& reply);
void FightShared(Visit& visit, const BossData& row, GameServerMessage::TocChallengeBoss& reply);
// Refuses a player for whom this boss of the field isn't meant. The first fight against it takes an
// attempt.
void EnterField(Visit& visit, const BossData& row, bool isFirst);
// Who has hit a shared boss since it came.
const Hitters& HittersOf(const Visit& visit, int32_t boss);

// The parts of the topic.
void AnswerOwnBosses(GameServer& server);
void AnswerFieldBosses(GameServer& server);
void AnswerSharedBosses(GameServer& server);
