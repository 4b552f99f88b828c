#pragma once

#include "sandbox/Player.h"

class BattleProperty;
class CharacterData;
class CsvManager;
class Visit;

// As the game itself reckons with a partner.
CharacterData Described(const CsvManager& tables, const GameServerMessage::CharMainData& main);

// The heroes who fight, in the order that the player gave them.
std::vector<int32_t> LineUp(const Player& player);

// That hero goes along with the player from now on. False when he did already.
bool Join(Visit& visit, int32_t hero);

// The share of his attributes, in 1/10000, that a partner gives the player's own character.
int64_t GiftOf(const CsvManager& tables, const GameServerMessage::CharTotalData& partner);

// What the player's own character gains by the talents and the training of his partners.
void AddGifts(const CsvManager& tables, const Player& player, BattleProperty& stats);

// What his marrow was washed to and nobody has accepted is gone.
void ForgetWashed(const Player& player, int32_t charIndex);
