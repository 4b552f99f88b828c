#pragma once

#include "protocol/sect.h"
#include "protocol/treasure.h"
#include "sandbox/GameServer.h"

struct MenpaiJobData;

// The sects that a player has met, and his work in his own sect.
struct Membership : wire::Message {
  std::vector<int32_t> met, open;  // `open` are the sects that he has met and can still join.
  std::vector<int32_t> passed;     // offices whose examination he has passed
  bool hasJoinedToday{};
  std::vector<GameServerMessage::CangJingGeSkillInfo> pavilion;
  static const wire::Schema schema;
};

// Returns the data of a sect that are the same for all players.
GameServerMessage::MenPaiInfo& SectWith(GameServer& server, int32_t id);
// Returns the sect to which the player belongs. Throws a Refusal if he has none.
GameServerMessage::MenPaiInfo& SectOf(Visit& visit);
// Returns a sect with this player among its members, if he belongs to it.
GameServerMessage::MenPaiInfo AsSeenBy(const Player& player, GameServer& server, int32_t sect);
// Returns whether this id belongs to a disciple, a simulated member who fills up a sect.
bool IsDisciple(int32_t id);
// Returns the disciple or player with this id. Throws a Refusal if there is none.
Player MemberWith(Visit& visit, int32_t id);
// Returns the member's present office. `member` may still contain an older one.
int32_t PostIn(GameServer& server, const Player& member);
const MenpaiJobData& PostOf(const GameServer& server, int32_t id);

// Adds resources to the sect's stores (sign 1) or takes them (sign -1).
void ChangeStores(Visit& visit, const std::vector<std::pair<int32_t, int32_t>>& amounts, int sign);
// Cancels the player's work for his sect, without any reward.
void DropAffair(Visit& visit);
// Returns whether the player may not sweep this tower (get its rewards without a fight).
bool IsForbiddenTo(const Visit& visit, int32_t tower);
// Uses up one of the day's fights against the guardian of the player's sect.
void SpendSectAttempt(Visit& visit);
// Rewards the player for this damage to the guardian. Returns how much merit he gets.
int32_t PayForSectBoss(Visit& visit, int64_t damage);

// Each of these functions registers the request handlers of one part of the sect's pages.
void AnswerSectPosts(GameServer& server);
void AnswerAffairs(GameServer& server);
void AnswerPavilion(GameServer& server);
void AnswerSectForge(GameServer& server);
