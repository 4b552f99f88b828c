#pragma once

#include "sandbox/Player.h"

class CsvManager;
class Dice;

// Makes a piece of gear, which is in no bag yet. How far it can be enhanced, its holes and its
// extra properties are drawn by lot, so no two are alike.
GameServerMessage::EquipInfo MakeEquip(const CsvManager& tables, Player& player,
                                       const struct Inventory& kind);
// Gives a piece one of the special effects, by lot.
void GiveEffect(const CsvManager& tables, Dice& dice, GameServerMessage::EquipInfo& piece);
GameServerMessage::MagicWeaponInfo MakeTreasure(const CsvManager& tables, Player& player,
                                                int32_t id);
