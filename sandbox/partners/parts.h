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

// What the player has paid for a partner's levels. A reset returns most of it.
struct PaidLevels : wire::Message {
  int32_t charIndex{};
  int64_t coins{};
  static const wire::Schema schema;
};

struct Partners : wire::Message {
  std::vector<int32_t> order;  // the heroes who fight, in the order that the player has set
  std::vector<Drawn> aptitudes, washed;  // `washed` has new values for aptitudes that they have
  std::vector<PaidLevels> levels;
  static const wire::Schema schema;
};

// Returns a partner. Throws a Refusal if the index is that of the main character.
GameServerMessage::CharTotalData& PartnerOf(Visit& visit, int32_t charIndex);
void EnsureOwned(const CsvManager& tables, Player& player, int32_t id, int32_t count);

void PushMain(Visit& visit, const GameServerMessage::CharTotalData& partner);
// Tells the client that a partner has become stronger, which can strengthen the main character too.
void PushGrowth(Visit& visit, const GameServerMessage::CharTotalData& partner);
void PushSkills(Visit& visit, const GameServerMessage::CharTotalData& partner,
                GameServerMessage::CmdPackageUpdateType type,
                std::vector<GameServerMessage::CharLearnedSkillData> skills);
Drawn RandomAptitudes(const CsvManager& tables, const GameServerMessage::CharMainData& partner);

// Each of these functions registers the request handlers of one file in this folder.
void AnswerRoster(GameServer& server);
void AnswerPartnerGrowth(GameServer& server);
void AnswerCards(GameServer& server);
void AnswerPartnerSkills(GameServer& server);
void AnswerTraining(GameServer& server);
void AnswerRebirth(GameServer& server);
void AnswerAptitudes(GameServer& server);
