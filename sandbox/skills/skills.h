#pragma once

#include <functional>

#include "sandbox/Player.h"

struct ShentaiStarExpData;
struct Skill;
class BattleProperty;
class CsvManager;
class Visit;

// --- What a character has learned ---

// Refuses when he has fewer points than that.
void ChangeSkillPoints(Visit& visit, GameServerMessage::CharTotalData& character, int32_t by);
// With the points that they have cost.
void ForgetSkills(Visit& visit, GameServerMessage::CharTotalData& character,
                  const std::function<bool(const Skill&)>& isForgotten);

// --- What characters gain by it ---

// By the aptitudes of a partner's dao womb, which let him grow faster once all its slots are
// filled.
void AddWomb(const CsvManager& tables, const GameServerMessage::CharMainData& partner,
             BattleProperty& stats);
// By what fills the slots, after all that it strengthens.
void AddWombSlots(const CsvManager& tables, const Player& player,
                  const GameServerMessage::CharTotalData& character, BattleProperty& stats);
// What lights up once all slots are filled, by the least star of them; none before.
const ShentaiStarExpData* LitWomb(const CsvManager& tables,
                                  const GameServerMessage::CharMainData& partner);

// By the two bodies beside the mortal one, and the immortal essence that comes with the realm.
void AddBodies(const CsvManager& tables, const Player& player, BattleProperty& stats);
std::vector<int32_t> AbilitiesOfBodies(const CsvManager& tables, const Player& player);
// What they have learned from books. The main character casts it after his own skills.
std::vector<int32_t> SkillsOfBodies(const Player& player);

// By the player's strange arts, of which each reaches some places of the line-up.
void AddArts(const CsvManager& tables, const Player& player,
             const GameServerMessage::CharMainData& character, BattleProperty& stats);
