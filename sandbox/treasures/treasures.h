#pragma once

#include "sandbox/GameServer.h"

class BattleProperty;

// Gives a new treasure its random skills, or a new treasure part its hidden properties.
void Awaken(GameServer& server, GameServerMessage::MagicWeaponInfo& treasure);
// Gives a treasure part its hidden properties: one at enhancement level 10, another at 20.
void Unlock(GameServer& server, int32_t kind, int32_t strengthLevel, std::vector<int32_t>& skills,
            std::vector<int32_t>& values);

// Returns the treasure that a character wears, or nullptr.
const GameServerMessage::EquipInCharData* TreasureOf(
    const CsvManager& tables, const GameServerMessage::CharTotalData& character);
// Lets the party's treasures grow after fights. `isSeen`: the client has shown the fight.
void GrowTreasures(Visit& visit, int32_t growth, bool isSeen);

// Saves fragments with their ancient treasure, not in a bag. Returns false for other items.
bool KeepFragments(Visit& visit, const struct Inventory& kind, int32_t count);

// Adds the stats of active ancient treasures (gubao), which differ for partners.
void AddAncient(const CsvManager& tables, const Player& player, bool isHero, BattleProperty& stats);

// Takes all of these items, or refuses and takes none.
void TakeAll(Visit& visit, const std::vector<GameServerMessage::ItemInfo>& items);
int32_t CountOf(const Visit& visit, int32_t id);
