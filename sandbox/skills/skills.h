#pragma once

#include <functional>

#include "sandbox/Player.h"

struct ShentaiStarExpData;
struct Skill;
class BattleProperty;
class CsvManager;
class Visit;

// --- What a character has learned ---

// Returns the character's skill of the same type, at any level, or nullptr if he hasn't learned it.
GameServerMessage::CharLearnedSkillData* FindLearned(const Visit& visit,
                                                     GameServerMessage::CharTotalData& character,
                                                     const Skill& row);
// Gives a character skill points. Takes them if `by` is negative, and refuses if he has too few.
void ChangeSkillPoints(Visit& visit, GameServerMessage::CharTotalData& character, int32_t by);
// Makes a character forget skills, and gives back the points that they have cost.
void ForgetSkills(Visit& visit, GameServerMessage::CharTotalData& character,
                  const std::function<bool(const Skill&)>& isForgotten);

// --- Dao wombs (daotai), which are sources of power inside partners who were reborn ---

// Adds the stats that his womb gives a partner.
void AddWomb(const CsvManager& tables, const GameServerMessage::CharMainData& partner,
             BattleProperty& stats);
// Adds the bonuses from the abilities in the slots of a womb. Some are percentages of the partner's
// stats, so call this after his own stats and those of his equipment have been added.
void AddWombSlots(const CsvManager& tables, const Player& player,
                  const GameServerMessage::CharTotalData& character, BattleProperty& stats);
// Returns the bonus that a partner has when all slots are filled, or nullptr.
const ShentaiStarExpData* LitWomb(const CsvManager& tables,
                                  const GameServerMessage::CharMainData& partner);

// --- What characters gain by dharma bodies (fashen) and strange arts (qishu) ---

// Adds the bonuses from the player's dharma bodies and from his realm to `stats`.
void AddBodies(const CsvManager& tables, const Player& player, BattleProperty& stats);
std::vector<int32_t> AbilitiesOfBodies(const CsvManager& tables, const Player& player);
// Returns the skills of the bodies. The main character uses them in addition to his own.
std::vector<int32_t> SkillsOfBodies(const Player& player);

// Adds the bonuses from the player's strange arts. Some help only those in a certain place.
void AddArts(const CsvManager& tables, const Player& player,
             const GameServerMessage::CharMainData& character, BattleProperty& stats);
