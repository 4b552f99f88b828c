#pragma once

#include "sandbox/Player.h"

class BattleProperty;
class CharacterData;
class CsvManager;
class Visit;

CharacterData ToCharacterData(const CsvManager& tables,
                              const GameServerMessage::CharMainData& main);
std::vector<int32_t> LineUp(const Player& player);
// Adds a hero to the player's partners. Returns false if he is one already.
bool Join(Visit& visit, int32_t hero);
int64_t ShareForMainCharacter(const CsvManager& tables,
                              const GameServerMessage::CharTotalData& partner);
void AddSharesOfPartners(const CsvManager& tables, const Player& player, BattleProperty& stats);
// Deletes the random values for a partner's aptitudes that the player hasn't accepted yet.
void ForgetWashed(const Player& player, int32_t charIndex);
