#pragma once

#include "sandbox/GameServer.h"

class BattleProperty;

// Gives a new treasure its random skills. If it is a part of a treasure, gives it the hidden
// properties of its level.
void Awaken(GameServer& server, GameServerMessage::MagicWeaponInfo& treasure);
// Gives a part of a treasure its hidden properties: one when it has been enhanced to level 10, and
// a second one at level 20.
void Unlock(GameServer& server, int32_t kind, int32_t strengthLevel, std::vector<int32_t>& skills,
            std::vector<int32_t>& values);

// Returns the treasure that a character wears, or nullptr.
const GameServerMessage::EquipInCharData* TreasureOf(
    const CsvManager& tables, const GameServerMessage::CharTotalData& character);
// Lets the party's treasures grow after fights, if the main character wears one himself. Set
// `isSeen` if the client has shown the fight, because it then computes the growth by itself.
void GrowTreasures(Visit& visit, int32_t growth, bool isSeen);

// Fragments of ancient treasures aren't kept in a bag. This saves them with the treasure to which
// they belong. Returns false for other items.
bool KeepFragments(Visit& visit, const struct Inventory& kind, int32_t count);

// Adds to a character's stats what the active ancient treasures (gubao) bring. The main character
// (`isHero`) gets other stats than a partner.
void AddAncient(const CsvManager& tables, const Player& player, bool isHero, BattleProperty& stats);

// Takes all of these items. If the player hasn't enough of one, it throws a Refusal and takes none.
void TakeAll(Visit& visit, const std::vector<GameServerMessage::ItemInfo>& items);
int32_t CountOf(const Visit& visit, int32_t id);
