#pragma once

#include "protocol/sect.h"
#include "protocol/treasure.h"
#include "sandbox/GameServer.h"

struct MenpaiJobData;

// What a player keeps of the sects that he has met, and of his own.
struct Membership : wire::Message {
  std::vector<int32_t> met, open;  // those that would still take him
  std::vector<int32_t> passed;     // posts whose examination he has passed
  bool hasJoinedToday{};
  std::vector<GameServerMessage::CangJingGeSkillInfo> pavilion;
  static const wire::Schema schema;
};

// A sect as all players share it: its stores, its board, its notice and those of its members whom
// nobody plays. It begins when somebody first asks for it.
GameServerMessage::MenPaiInfo& SectWith(GameServer& server, int32_t id);
// The player's own. Refuses when he has none.
GameServerMessage::MenPaiInfo& SectOf(Visit& visit);
// The same with him among its members.
GameServerMessage::MenPaiInfo AsSeenBy(const Player& player, GameServer& server, int32_t sect);
// Whether nobody plays him: he serves his sect, and makes no friends.
bool IsDisciple(int32_t id);
// That member, whether a player has thought him up or not. Refuses when there is none.
Player MemberWith(Visit& visit, int32_t id);
// His post as it is by now: members rise and fall.
int32_t PostIn(GameServer& server, const Player& member);
const MenpaiJobData& PostOf(const GameServer& server, int32_t id);

// Adds so many of these resources to the sect's stores, or takes them, and tells him what is there
// now. Refuses when there are too few.
void ChangeStores(Visit& visit, const std::vector<std::pair<int32_t, int32_t>>& amounts, int sign);
// What he was doing for his sect is over, and nobody gets anything for it.
void DropAffair(Visit& visit);
// Whether that tower stands in a forbidden ground that he may climb, but not yet sweep.
bool IsForbiddenTo(const Visit& visit, int32_t tower);
// The guardian of the sect: members hit it so often a day, and get merit for the damage.
void SpendSectAttempt(Visit& visit);
int32_t PayForSectBoss(Visit& visit, int64_t damage);

// The parts of the topic.
void AnswerSectPosts(GameServer& server);
void AnswerAffairs(GameServer& server);
void AnswerPavilion(GameServer& server);
void AnswerSectForge(GameServer& server);
