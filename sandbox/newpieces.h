#pragma once

#include "sandbox/Player.h"

class CsvManager;
class Dice;

// A new piece, which is in no bag yet. How far it can be enhanced, its holes and its extra
// properties are drawn, so no two are alike.
GameServerMessage::EquipInfo MakeEquip(const CsvManager& tables, Player& player,
                                       const struct Inventory& kind);
// Any special effect, as the best smiths give their work.
void GiveEffect(const CsvManager& tables, Dice& dice, GameServerMessage::EquipInfo& piece);
GameServerMessage::MagicWeaponInfo MakeTreasure(const CsvManager& tables, Player& player,
                                                int32_t id);
