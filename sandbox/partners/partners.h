#pragma once

#include "sandbox/Player.h"

class BattleProperty;
class CharacterData;
class CsvManager;
class Visit;

// Converts a partner into a CharacterData, which can compute more, such as his highest level.
CharacterData ToCharacterData(const CsvManager& tables,
                              const GameServerMessage::CharMainData& main);

// Returns the heroes who fight for the player, in the order that he has set.
std::vector<int32_t> LineUp(const Player& player);

// Adds a hero to the player's partners. Returns false if he is one already.
bool Join(Visit& visit, int32_t hero);

// Returns what share of his attributes a partner adds to the main character, in ten-thousandths.
int64_t ShareForMainCharacter(const CsvManager& tables,
                              const GameServerMessage::CharTotalData& partner);

// Some partners add a share of their own attributes to the main character's stats.
void AddSharesOfPartners(const CsvManager& tables, const Player& player, BattleProperty& stats);

// Deletes the random values for a partner's aptitudes that the player hasn't accepted yet.
void ForgetWashed(const Player& player, int32_t charIndex);
