#pragma once

#include "sandbox/GameServer.h"
#include "sandbox/partners/partners.h"

// What the files of this folder share.

// What a partner drew last. He keeps what he has until the player agrees.
struct Drawn : wire::Message {
  int32_t charIndex{};
  std::vector<int32_t> ids, values;
  static const wire::Schema schema;
};

// What a partner's levels have cost.
struct PaidLevels : wire::Message {
  int32_t charIndex{};
  int64_t coins{};
  static const wire::Schema schema;
};

struct Partners : wire::Message {
  std::vector<int32_t> order;  // of those who fight
  std::vector<Drawn> wombs, marrows;
  std::vector<PaidLevels> levels;
  static const wire::Schema schema;
};

// Refuses the player's own character.
GameServerMessage::CharTotalData& PartnerOf(Visit& visit, int32_t charIndex);
std::vector<GameServerMessage::ItemInfo> Items(
    const std::vector<std::pair<int32_t, int32_t>>& counted);
// Sees to it that a ready-made player has enough of an item, in the bag where it belongs.
void Own(const CsvManager& tables, Player& player, int32_t id, int32_t count);

void PushMain(Visit& visit, const GameServerMessage::CharTotalData& partner);
// Tells how a partner has grown, and the stats of the player himself, who may gain by it.
void PushGrowth(Visit& visit, const GameServerMessage::CharTotalData& partner);
void PushSkills(Visit& visit, const GameServerMessage::CharTotalData& partner,
                GameServerMessage::CmdPackageUpdateType type,
                std::vector<GameServerMessage::CharLearnedSkillData> skills);

// Draws aptitudes that the partner could have instead of his own.
void DrawWomb(const CsvManager& tables, const GameServerMessage::CharMainData& partner,
              Drawn& drawn);

// The parts of the topic.
void AnswerRoster(GameServer& server);
void AnswerPartnerGrowth(GameServer& server);
void AnswerCards(GameServer& server);
void AnswerPartnerSkills(GameServer& server);
void AnswerTraining(GameServer& server);
void AnswerRebirth(GameServer& server);
void AnswerAptitudes(GameServer& server);
