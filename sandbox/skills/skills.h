#pragma once

#include <functional>

#include "sandbox/Player.h"

struct ShentaiStarExpData;
struct Skill;
class BattleProperty;
class CsvManager;
class Visit;

// --- What a character has learned ---

// Gives the character skill points, or takes them. Refuses when he has fewer than that.
void ChangeSkillPoints(Visit& visit, GameServerMessage::CharTotalData& character, int32_t by);
// Makes the character forget skills, and gives back the points that they have cost.
void ForgetSkills(Visit& visit, GameServerMessage::CharTotalData& character,
                  const std::function<bool(const Skill&)>& isForgotten);

// --- What characters gain by what they have learned ---

// Adds the aptitudes of a partner's dao womb, and what it adds to his main stats once all its slots
// are filled.
void AddWomb(const CsvManager& tables, const GameServerMessage::CharMainData& partner,
             BattleProperty& stats);
// Adds what the slots of the womb hold. It strengthens other stats, so call it after those.
void AddWombSlots(const CsvManager& tables, const Player& player,
                  const GameServerMessage::CharTotalData& character, BattleProperty& stats);
// The row for the lowest star among the slots, or nullptr while one of them is empty.
const ShentaiStarExpData* LitWomb(const CsvManager& tables,
                                  const GameServerMessage::CharMainData& partner);

// Adds the stats of the two bodies beside the mortal one, and the immortal essence that comes with
// the realm.
void AddBodies(const CsvManager& tables, const Player& player, BattleProperty& stats);
std::vector<int32_t> AbilitiesOfBodies(const CsvManager& tables, const Player& player);
// The skills that the two bodies have learned from books. The main character casts them after his
// own.
std::vector<int32_t> SkillsOfBodies(const Player& player);

// Adds the player's strange arts, of which each reaches some places of the line-up.
void AddArts(const CsvManager& tables, const Player& player,
             const GameServerMessage::CharMainData& character, BattleProperty& stats);
