#pragma once

#include "sandbox/Player.h"

class CsvManager;

// A new piece, which is in no bag yet. How far it can be enhanced, its holes and its extra
// properties are drawn, so no two are alike.
GameServerMessage::EquipInfo MakeEquip(const CsvManager& tables, Player& player,
                                       const struct Inventory& kind);
GameServerMessage::MagicWeaponInfo MakeTreasure(const CsvManager& tables, Player& player,
                                                int32_t id);
