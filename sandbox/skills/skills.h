#pragma once

#include <functional>

#include "sandbox/Player.h"

struct ShentaiStarExpData;
struct Skill;
class BattleProperty;
class CsvManager;
class Visit;

// --- What a character has learned ---

// Gives a character skill points. If `by` is negative, takes them or refuses.
void ChangeSkillPoints(Visit& visit, GameServerMessage::CharTotalData& character, int32_t by);
// Makes a character forget skills, and gives back the points that they have cost.
void ForgetSkills(Visit& visit, GameServerMessage::CharTotalData& character,
                  const std::function<bool(const Skill&)>& isForgotten);

// --- What characters gain by what they have learned ---

// Adds a partner's aptitudes, which are in his dao womb (daotai), to his stats.
void AddWomb(const CsvManager& tables, const GameServerMessage::CharMainData& partner,
             BattleProperty& stats);
// Adds the abilities in a partner's dao womb. Call it last, because they add percentages.
void AddWombSlots(const CsvManager& tables, const Player& player,
                  const GameServerMessage::CharTotalData& character, BattleProperty& stats);
// Returns the bonus for a partner whose dao womb (daotai) has an ability in each slot, or nullptr.
const ShentaiStarExpData* LitWomb(const CsvManager& tables,
                                  const GameServerMessage::CharMainData& partner);

// Adds the stats of the player's dharma bodies (fashen), and his immortal essence.
void AddBodies(const CsvManager& tables, const Player& player, BattleProperty& stats);
std::vector<int32_t> AbilitiesOfBodies(const CsvManager& tables, const Player& player);
// Returns the dharma bodies' skills. The main character casts them after his own.
std::vector<int32_t> SkillsOfBodies(const Player& player);

// Adds the player's strange arts (qishu), each of which works for certain places of the line-up.
void AddArts(const CsvManager& tables, const Player& player,
             const GameServerMessage::CharMainData& character, BattleProperty& stats);
