#pragma once

#include "protocol/sect.h"
#include "protocol/treasure.h"
#include "sandbox/GameServer.h"

struct MenpaiJobData;

// What is kept of a player about the sects that he has met, and about his own.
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
// The player's own sect. Refuses when he has none.
GameServerMessage::MenPaiInfo& SectOf(Visit& visit);
// The same as that player sees it, with himself among the members of his own sect.
GameServerMessage::MenPaiInfo AsSeenBy(const Player& player, GameServer& server, int32_t sect);
// Whether this is a disciple: a made-up member of a sect who is no player, and makes no friends.
bool IsDisciple(int32_t id);
// The member with that id, a disciple or a player. Refuses when there is none.
Player MemberWith(Visit& visit, int32_t id);
// A member's post as it is by now: members rise and fall.
int32_t PostIn(GameServer& server, const Player& member);
const MenpaiJobData& PostOf(const GameServer& server, int32_t id);

// Adds so many of these resources to the sect's stores, or takes them, and tells the player what is
// there now. Refuses when there are too few.
void ChangeStores(Visit& visit, const std::vector<std::pair<int32_t, int32_t>>& amounts, int sign);
// Ends what the player is doing for his sect, and nobody gets anything for it.
void DropAffair(Visit& visit);
// Whether the player may not sweep that tower: it stands in the forbidden ground of a sect, and his
// post there is too low or he hasn't read both books about it.
bool IsForbiddenTo(const Visit& visit, int32_t tower);
// The guardian of the sect: members hit it so often a day, and get merit for the damage.
void SpendSectAttempt(Visit& visit);
int32_t PayForSectBoss(Visit& visit, int64_t damage);

// The parts of the topic.
void AnswerSectPosts(GameServer& server);
void AnswerAffairs(GameServer& server);
void AnswerPavilion(GameServer& server);
void AnswerSectForge(GameServer& server);
