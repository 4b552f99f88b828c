#pragma once

#include "protocol/sect.h"
#include "protocol/treasure.h"
#include "sandbox/GameServer.h"

struct MenpaiJobData;

// The player's progress in his sect, and the sects that have invited him.
struct Membership : wire::Message {
  std::vector<int32_t> met;          // all sects that have ever invited him
  std::vector<int32_t> invitations;  // the sects that he can still join
  std::vector<int32_t> passed;       // offices whose examination he has passed
  bool hasJoinedToday{};
  std::vector<GameServerMessage::CangJingGeSkillInfo> pavilion;
  static const wire::Schema schema;
};

// Returns the data of a sect that are the same for all players.
GameServerMessage::MenPaiInfo& SectWith(GameServer& server, int32_t id);
// Returns the sect to which the player belongs. Throws a Refusal if he has none.
GameServerMessage::MenPaiInfo& SectOf(Visit& visit);
// Throws a Refusal if the player belongs to no sect.
void RequireSect(const Visit& visit);
GameServerMessage::MenPaiInfo AsSeenBy(const Player& player, GameServer& server, int32_t sect);
// Returns whether this id belongs to a disciple, a computer-controlled member of a sect.
bool IsDisciple(int32_t id);
// Returns the disciple or player with this id. Throws a Refusal if there is none.
Player MemberWith(Visit& visit, int32_t id);
// Returns the member's present office. The one in `member` may be out of date.
int32_t PostIn(GameServer& server, const Player& member);
const MenpaiJobData& PostOf(const GameServer& server, int32_t id);

// Amounts of resources, as pairs of a CmdMenPaiSourceType and a number.
using Stores = std::vector<std::pair<int32_t, int32_t>>;
void AddToStores(Visit& visit, const Stores& amounts);
// Takes resources from the sect. Throws a Refusal if there aren't enough.
void TakeFromStores(Visit& visit, Stores amounts);
// Cancels the player's work for his sect, without any reward.
void DropAffair(Visit& visit);
bool MayNotSkipFights(const Visit& visit, int32_t tower);
void SpendSectAttempt(Visit& visit);
// Rewards the player for damaging the boss of his sect. Returns how much merit he gets.
int32_t PayForSectBoss(Visit& visit, int64_t damage);

void AnswerSectWork(GameServer& server);
