#pragma once

#include "sandbox/GameServer.h"

class BattleProperty;

// Call this for each new treasure or part of one. It gets its random skills or hidden properties.
void Awaken(const CsvManager& tables, Dice& dice, GameServerMessage::MagicWeaponInfo& treasure);
void Unlock(const CsvManager& tables, Dice& dice, int32_t kind, int32_t strengthLevel,
            std::vector<int32_t>& skills, std::vector<int32_t>& values);

const GameServerMessage::EquipInCharData* TreasureOf(
    const CsvManager& tables, const GameServerMessage::CharTotalData& character);
void GrowTreasures(Visit& visit, int32_t growth, bool isSeen);

// If the item is a fragment of an ancient treasure, adds it to the treasure's record and returns
// true. Returns false for other items, which belong in the player's bag.
bool KeepFragments(Visit& visit, const struct Inventory& kind, int32_t count);
void AddAncient(const CsvManager& tables, const Player& player, bool isHero, BattleProperty& stats);

// Takes these items from the player. If he doesn't have all of them, refuses and takes none.
void TakeAll(Visit& visit, const std::vector<GameServerMessage::ItemInfo>& items);
int32_t CountOf(const Visit& visit, int32_t id);
