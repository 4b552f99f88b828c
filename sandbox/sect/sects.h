#pragma once

#include "protocol/sect.h"
#include "protocol/treasure.h"
#include "sandbox/GameServer.h"

struct MenpaiJobData;

// What the server saves about the sects that a player has met, and about his work in his own sect.
struct Membership : wire::Message {
  std::vector<int32_t> met, open;  // `open` are the sects that he has met and can still join.
  std::vector<int32_t> passed;     // offices whose examination he has passed
  bool hasJoinedToday{};
  std::vector<GameServerMessage::CangJingGeSkillInfo> pavilion;
  static const wire::Schema schema;
};

// Returns a sect as all players share it: its stores, its board of tasks, its notice and its
// simulated members. It is created when it is first needed.
GameServerMessage::MenPaiInfo& SectWith(GameServer& server, int32_t id);
// Returns the sect to which the player belongs. Throws a Refusal if he has none.
GameServerMessage::MenPaiInfo& SectOf(Visit& visit);
// Returns a sect as this player sees it. If it is his own, he is among its members.
GameServerMessage::MenPaiInfo AsSeenBy(const Player& player, GameServer& server, int32_t sect);
// Returns whether this is the id of a disciple. Disciples are members who fill up a sect. Players
// can fight them, but not make friends with them.
bool IsDisciple(int32_t id);
// Returns the disciple or player with this id. Throws a Refusal if there is none.
Player MemberWith(Visit& visit, int32_t id);
// Returns the office that a member holds in his sect now. `member` may still contain an older one.
int32_t PostIn(GameServer& server, const Player& member);
const MenpaiJobData& PostOf(const GameServer& server, int32_t id);

// Adds resources to the stores of the player's sect (sign 1) or takes them (sign -1), and tells him
// what is there now. The amounts are pairs of a resource type and a number. Throws a Refusal if the
// stores have too little.
void ChangeStores(Visit& visit, const std::vector<std::pair<int32_t, int32_t>>& amounts, int sign);
// Cancels the work that the player is doing for his sect. Nobody gets anything for it.
void DropAffair(Visit& visit);
// Some towers stand in the forbidden ground of a sect. To sweep such a tower (get its rewards
// without a fight), the player needs a high enough office and must have read two books. Returns
// true while he may not do so.
bool IsForbiddenTo(const Visit& visit, int32_t tower);
// Members can fight the guardian of their sect a few times a day. SpendSectAttempt uses one of
// these attempts. PayForSectBoss gives the player merit for the damage, and returns how much.
void SpendSectAttempt(Visit& visit);
int32_t PayForSectBoss(Visit& visit, int64_t damage);

// Each of these functions registers the request handlers of one part of the sect's pages.
void AnswerSectPosts(GameServer& server);
void AnswerAffairs(GameServer& server);
void AnswerPavilion(GameServer& server);
void AnswerSectForge(GameServer& server);
