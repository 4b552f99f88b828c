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
// Returns whether this would make somebody in the party stronger, and is the best in the bag.
bool IsBetterThanWorn(const InventoryItem& it);
bool IsToTakeApart(const InventoryItem& it);

// Returns the result of the latest smelting. Call it in the callback of CTosEquipRongLian.
const GameServerMessage::TocEquipRongLian& LastSmelting();
