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
void ForgetSkills(Visit& visit, GameServerMessage::CharTotalData& character,
                  const std::function<bool(const Skill&)>& isForgotten);

// --- Dao wombs (daotai), which are sources of power inside partners who were reborn ---

void AddWomb(const CsvManager& tables, const GameServerMessage::CharMainData& partner,
             BattleProperty& stats);
// Adds what the abilities in a womb bring. Some are percentages of the partner's stats, so call
// this after his own stats and those of his equipment have been added.
void AddWombSlots(const CsvManager& tables, const Player& player,
                  const GameServerMessage::CharTotalData& character, BattleProperty& stats);
const ShentaiStarExpData* LitWomb(const CsvManager& tables,
                                  const GameServerMessage::CharMainData& partner);

// --- What characters gain by dharma bodies (fashen) and strange arts (qishu) ---

void AddBodies(const CsvManager& tables, const Player& player, BattleProperty& stats);
std::vector<int32_t> AbilitiesOfBodies(const CsvManager& tables, const Player& player);
// Returns the skills of the bodies. The main character uses them in addition to his own.
std::vector<int32_t> SkillsOfBodies(const Player& player);

void AddArts(const CsvManager& tables, const Player& player,
             const GameServerMessage::CharMainData& character, BattleProperty& stats);
