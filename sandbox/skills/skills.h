#pragma once

#include <functional>

#include "sandbox/Player.h"

struct ShentaiStarExpData;
struct Skill;
class BattleProperty;
class CsvManager;
class Visit;

// --- What a character has learned ---

// Gives a character skill points, or takes them if `by` is negative. Throws a Refusal if he has too
// few.
void ChangeSkillPoints(Visit& visit, GameServerMessage::CharTotalData& character, int32_t by);
// Makes a character forget skills, and gives back the points that they have cost.
void ForgetSkills(Visit& visit, GameServerMessage::CharTotalData& character,
                  const std::function<bool(const Skill&)>& isForgotten);

// --- What characters gain by what they have learned ---

// After his first rebirth, a partner has a source of power inside him, called dao womb (daotai).
// Adds the stats that it gives him.
void AddWomb(const CsvManager& tables, const GameServerMessage::CharMainData& partner,
             BattleProperty& stats);
// Adds the bonuses from the abilities in a partner's dao womb, a source of power inside him. Some
// of them are percentages of his stats, so call this after his own stats and those of his equipment
// have been added.
void AddWombSlots(const CsvManager& tables, const Player& player,
                  const GameServerMessage::CharTotalData& character, BattleProperty& stats);
// A partner can have abilities in the slots of his dao womb (daotai), a source of power. When all
// slots are filled, his stats increase. Returns this bonus, or nullptr.
const ShentaiStarExpData* LitWomb(const CsvManager& tables,
                                  const GameServerMessage::CharMainData& partner);

// Adds the bonuses from the player's dharma bodies (fashen) and from his realm to `stats`.
void AddBodies(const CsvManager& tables, const Player& player, BattleProperty& stats);
std::vector<int32_t> AbilitiesOfBodies(const CsvManager& tables, const Player& player);
// The main character has two dharma bodies (fashen), spirits that strengthen him. Returns their
// skills, which he uses in addition to his own.
std::vector<int32_t> SkillsOfBodies(const Player& player);

// Adds the bonuses from the player's strange arts (qishu) to the character's `stats`. Some arts
// help only characters in a certain place of the line-up.
void AddArts(const CsvManager& tables, const Player& player,
             const GameServerMessage::CharMainData& character, BattleProperty& stats);
