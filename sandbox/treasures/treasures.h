#pragma once

#include "sandbox/GameServer.h"

class BattleProperty;

// Call this for each new MagicWeaponInfo. If it is a treasure, it gets random skills. If it is a
// part of a treasure, it gets its hidden properties.
void Awaken(const CsvManager& tables, Dice& dice, GameServerMessage::MagicWeaponInfo& treasure);
// Adds the hidden properties that a treasure's part has at this enhancement level.
void Unlock(const CsvManager& tables, Dice& dice, int32_t kind, int32_t strengthLevel,
            std::vector<int32_t>& skills, std::vector<int32_t>& values);

const GameServerMessage::EquipInCharData* TreasureOf(
    const CsvManager& tables, const GameServerMessage::CharTotalData& character);
// Lets the treasures of the party grow after a fight. If the player has seen this fight (`isSeen`),
// his client has added the experience itself, and only needs to hear of new levels.
void GrowTreasures(Visit& visit, int32_t growth, bool isSeen);

// If the item is a fragment of an ancient treasure, adds it to the treasure's record and returns
// true. Returns false for other items, which belong in the player's bag.
bool KeepFragments(Visit& visit, const struct Inventory& kind, int32_t count);

// Adds the stats of active ancient treasures (gubao). The main character gets other stats from them
// than his partners.
void AddAncient(const CsvManager& tables, const Player& player, bool isHero, BattleProperty& stats);

// Takes these items from the player. If he doesn't have all of them, refuses and takes none.
void TakeAll(Visit& visit, const std::vector<GameServerMessage::ItemInfo>& items);
int32_t CountOf(const Visit& visit, int32_t id);
