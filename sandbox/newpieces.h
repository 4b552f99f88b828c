#pragma once

#include "sandbox/Player.h"

class CsvManager;
class Dice;

constexpr int32_t sealedGear = 1;  // as `specialFlag`: nobody can wear it until its seal is broken

GameServerMessage::EquipInfo MakeEquip(const CsvManager& tables, Player& player,
                                       const struct Inventory& kind);
void GiveEffect(const CsvManager& tables, Dice& dice, GameServerMessage::EquipInfo& piece);
GameServerMessage::MagicWeaponInfo MakeTreasure(const CsvManager& tables, Player& player,
                                                int32_t id);
