#pragma once

#include "sandbox/Player.h"

class BattleProperty;
class CharacterData;
class CsvManager;
class Visit;

// Returns a partner as a CharacterData, so that the client's own code can do the calculations.
CharacterData Described(const CsvManager& tables, const GameServerMessage::CharMainData& main);

// Returns the ids of the heroes in the player's line-up, in the order that he has set.
std::vector<int32_t> LineUp(const Player& player);

// Adds a hero to the player's partners. Returns false if he is one already.
bool Join(Visit& visit, int32_t hero);

// Returns the share of his own attributes, in ten-thousandths, that a partner adds to the main
// character.
int64_t GiftOf(const CsvManager& tables, const GameServerMessage::CharTotalData& partner);

// Adds to the main character's stats what the talents and the training of his partners give him.
void AddGifts(const CsvManager& tables, const Player& player, BattleProperty& stats);

// The player can draw new values for a partner's aptitudes, and then accept or reject them. Deletes
// those that he hasn't accepted.
void ForgetWashed(const Player& player, int32_t charIndex);
