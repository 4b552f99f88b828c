#pragma once

#include "sandbox/Player.h"

class BattleProperty;
class CharacterData;
class CsvManager;
class Visit;

// Returns a partner as a CharacterData, so that the client's code can calculate with him.
CharacterData Described(const CsvManager& tables, const GameServerMessage::CharMainData& main);

// Returns the ids of the heroes in the player's line-up, in its order.
std::vector<int32_t> LineUp(const Player& player);

// Adds a hero to the player's partners. Returns false if he is one already.
bool Join(Visit& visit, int32_t hero);

// Returns what share of his attributes a partner adds to the main character, in ten-thousandths.
int64_t GiftOf(const CsvManager& tables, const GameServerMessage::CharTotalData& partner);

// Adds what the partners' talents and training bring to the main character's stats.
void AddGifts(const CsvManager& tables, const Player& player, BattleProperty& stats);

// Deletes newly drawn values of a partner's aptitudes that the player hasn't accepted.
void ForgetWashed(const Player& player, int32_t charIndex);
