#pragma once

#include "sandbox/GameServer.h"

// At least so many of an item, for whoever is made ready to play.
void Bring(Player& player, int32_t id, int32_t count);
// Tells those of his paired values.
void PushPairs(Visit& visit, std::initializer_list<int32_t> types);

// What the snowman that won yesterday adds to the gains of a fight, in percent.
enum Snowman { ExperienceSnowman = 1, DropSnowman };
int32_t SnowmanBonus(GameServer& server, Snowman which);

// What the copybooks of the heavenly book add to a character.
void AddCopybooks(const CsvManager& tables, const Player& player, bool isHero,
                  BattleProperty& stats);
