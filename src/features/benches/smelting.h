#pragma once

class InventoryItem;

namespace GameServerMessage {
struct TocEquipRongLian;
}

// The tabs of the furnace: smelting, forging the offered piece, and forging something from a list.
enum class Furnace { Smelt, Forge, List };
void ShowFurnace(Furnace view);

// Returns whether this equipment can be smelted and has no improvements that would be lost.
bool IsSpare(const InventoryItem& it);

// Returns whether this equipment can be smelted because the hero already wears something better.
bool IsOutgrown(const InventoryItem& it);

// Returns whether a member of the party would be stronger with this equipment. Returns false if the
// bag has something even better for him.
bool IsBetterThanWorn(const InventoryItem& it);

// Returns true for equipment of red quality that nobody in the party needs. The player can take it
// apart.
bool IsToTakeApart(const InventoryItem& it);

// Returns the result of the latest smelting. Call it in the callback of CTosEquipRongLian.
const GameServerMessage::TocEquipRongLian& LastSmelting();
