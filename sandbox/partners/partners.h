#pragma once

#include "sandbox/Player.h"

class BattleProperty;
class CharacterData;
class CsvManager;
class Visit;

// Converts a partner into a CharacterData, which can compute values such as his highest possible
// level.
CharacterData Described(const CsvManager& tables, const GameServerMessage::CharMainData& main);

// Returns the heroes who fight for the player, in the order that he has set.
std::vector<int32_t> LineUp(const Player& player);

// Adds a hero to the player's partners. Returns false if he is one already.
bool Join(Visit& visit, int32_t hero);

// Returns what share of his attributes a partner adds to the main character, in ten-thousandths.
int64_t GiftOf(const CsvManager& tables, const GameServerMessage::CharTotalData& partner);

// Each partner gives the main character a share of his own attributes. Adds these shares to the
// main character's stats.
void AddGifts(const CsvManager& tables, const Player& player, BattleProperty& stats);

// The player can draw new random values for a partner's aptitudes. The partner gets them only if
// the player accepts them. Deletes the values that he hasn't accepted.
void ForgetWashed(const Player& player, int32_t charIndex);
