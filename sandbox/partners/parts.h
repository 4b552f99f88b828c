#pragma once

#include "sandbox/GameServer.h"
#include "sandbox/partners/partners.h"

// Declarations for partners, the heroes who fight in the player's party.

// Newly drawn aptitudes. The partner keeps his old ones until the player accepts these.
struct Drawn : wire::Message {
  int32_t charIndex{};
  std::vector<int32_t> ids, values;
  static const wire::Schema schema;
};

// The price of a partner's levels. Most of it is returned when he is reset.
struct PaidLevels : wire::Message {
  int32_t charIndex{};
  int64_t coins{};
  static const wire::Schema schema;
};

struct Partners : wire::Message {
  std::vector<int32_t> order;  // the heroes who fight, in the order that the player has set
  std::vector<Drawn> wombs, marrows;
  std::vector<PaidLevels> levels;
  static const wire::Schema schema;
};

// Returns a partner. Throws a Refusal if the index is that of the main character.
GameServerMessage::CharTotalData& PartnerOf(Visit& visit, int32_t charIndex);
std::vector<GameServerMessage::ItemInfo> Items(
    const std::vector<std::pair<int32_t, int32_t>>& counted);
// Gives a new player at least `count` of an item, in the bag where it belongs.
void Own(const CsvManager& tables, Player& player, int32_t id, int32_t count);

void PushMain(Visit& visit, const GameServerMessage::CharTotalData& partner);
// Sends a partner who has grown, and the main character's stats, which may change too.
void PushGrowth(Visit& visit, const GameServerMessage::CharTotalData& partner);
void PushSkills(Visit& visit, const GameServerMessage::CharTotalData& partner,
                GameServerMessage::CmdPackageUpdateType type,
                std::vector<GameServerMessage::CharLearnedSkillData> skills);

// Draws new aptitudes for a partner. He gets them only if the player accepts them.
void DrawWomb(const CsvManager& tables, const GameServerMessage::CharMainData& partner,
              Drawn& drawn);

// Each of these functions registers the request handlers of one file in this folder.
void AnswerRoster(GameServer& server);
void AnswerPartnerGrowth(GameServer& server);
void AnswerCards(GameServer& server);
void AnswerPartnerSkills(GameServer& server);
void AnswerTraining(GameServer& server);
void AnswerRebirth(GameServer& server);
void AnswerAptitudes(GameServer& server);
