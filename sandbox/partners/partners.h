#pragma once

#include "sandbox/Player.h"

class BattleProperty;
class CharacterData;
class CsvManager;
class Visit;

// The partner as the client's own code computes him.
CharacterData Described(const CsvManager& tables, const GameServerMessage::CharMainData& main);

// The heroes who fight, in the order that the player gave them.
std::vector<int32_t> LineUp(const Player& player);

// Adds a hero to the player's partners. False when he is one already.
bool Join(Visit& visit, int32_t hero);

// The share of his attributes, in 1/10000, that a partner gives the player's own character.
int64_t GiftOf(const CsvManager& tables, const GameServerMessage::CharTotalData& partner);

// What the player's own character gains by the talents and the training of his partners.
void AddGifts(const CsvManager& tables, const Player& player, BattleProperty& stats);

// Drops what washing a partner's marrow has brought and the player hasn't accepted.
void ForgetWashed(const Player& player, int32_t charIndex);
