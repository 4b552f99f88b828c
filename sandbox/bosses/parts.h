#pragma once

#include "sandbox/bosses/Hitters.h"
#include "sandbox/bosses/bosses.h"

enum class BossType : int32_t;

// Each player has bosses of his own, whom nobody else can attack. All players share field bosses.
struct OwnBosses : wire::Message {
  std::vector<GameServerMessage::BossInfo> all;
  // Bought fights that were left this morning. For field bosses, also those from cards since then.
  int32_t boughtFieldFights{}, boughtOwnFights{};
  static const wire::Schema schema;
};

bool IsOwn(BossType type);
void PushBosses(Visit& visit, std::vector<GameServerMessage::BossInfo> infos);

void FightOwn(Visit& visit, const BossData& row, GameServerMessage::TocChallengeBoss& reply);
void FightShared(Visit& visit, const BossData& row, GameServerMessage::TocChallengeBoss& reply);
// Refuses if the player can't attack this boss. His first attack on it uses up a daily attempt.
void EnterField(Visit& visit, const BossData& row, bool isFirst);
// Returns the players who have attacked a shared boss since it last appeared.
const Hitters& HittersOf(const Visit& visit, int32_t boss);

// Each of these functions registers the request handlers of one file. AnswerBosses calls them all.
void AnswerOwnBosses(GameServer& server);
void AnswerFieldBosses(GameServer& server);
void AnswerSharedBosses(GameServer& server);
