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

// The dao womb (daotai) holds a partner's aptitudes. Adds them to his stats. When all slots of the
// womb are filled with abilities, it also increases his main stats.
void AddWomb(const CsvManager& tables, const GameServerMessage::CharMainData& partner,
             BattleProperty& stats);
// A partner's dao womb has slots for abilities. Adds the effects of these abilities to his stats.
// They increase the other stats by a percentage, so call this after those are added.
void AddWombSlots(const CsvManager& tables, const Player& player,
                  const GameServerMessage::CharTotalData& character, BattleProperty& stats);
// Returns the table row with the bonus of a partner's dao womb, which depends on the lowest number
// of stars among its slots. Returns nullptr if one of the slots is empty.
const ShentaiStarExpData* LitWomb(const CsvManager& tables,
                                  const GameServerMessage::CharMainData& partner);

// Adds the stats of the player's two dharma bodies (fashen), which are spirit bodies. Also adds the
// immortal essence that he gains by reaching a higher realm of cultivation.
void AddBodies(const CsvManager& tables, const Player& player, BattleProperty& stats);
std::vector<int32_t> AbilitiesOfBodies(const CsvManager& tables, const Player& player);
// Returns the skills that the player's dharma bodies have learned from books. The main character
// casts them after his own.
std::vector<int32_t> SkillsOfBodies(const Player& player);

// Adds the effects of the player's strange arts (qishu) to a character's stats. Each art works only
// for certain places of the line-up.
void AddArts(const CsvManager& tables, const Player& player,
             const GameServerMessage::CharMainData& character, BattleProperty& stats);
