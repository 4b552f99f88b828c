#pragma once

#include "sandbox/GameServer.h"

class BattleProperty;

// Gives a new treasure its skills, and a part the hidden properties of its level.
void Awaken(GameServer& server, GameServerMessage::MagicWeaponInfo& treasure);
// Gives a part its hidden properties: one from level 10 on, and a second one from level 20 on.
void Unlock(GameServer& server, int32_t kind, int32_t strengthLevel, std::vector<int32_t>& skills,
            std::vector<int32_t>& values);

// The treasure that a character wears, or nullptr.
const GameServerMessage::EquipInCharData* TreasureOf(
    const CsvManager& tables, const GameServerMessage::CharTotalData& character);
// The treasures that the party wears grow with its fights, if the player wears one himself.
// `isSeen` is for fights that the client has shown.
void GrowTreasures(Visit& visit, int32_t growth, bool isSeen);

// Fragments are kept with the treasure that they belong to. False for other items.
bool KeepFragments(Visit& visit, const struct Inventory& kind, int32_t count);

// What the active ancient treasures add to the main character, or to a partner.
void AddAncient(const CsvManager& tables, const Player& player, bool isHero, BattleProperty& stats);

// Refuses unless the player has all of it, then takes it.
void TakeAll(Visit& visit, const std::vector<GameServerMessage::ItemInfo>& items);
int32_t CountOf(const Visit& visit, int32_t id);
