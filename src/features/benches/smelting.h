#pragma once

class InventoryItem;

namespace GameServerMessage {
struct TocEquipRongLian;
}

// The tabs on the panel of the furnace. List offers further items to forge.
enum class Furnace { Smelt, Forge, List };
void ShowFurnace(Furnace view);

// Returns whether smelting this equipment needs no confirmation, because nothing was spent on it.
bool IsSpare(const InventoryItem& it);

// Returns whether the hero already wears something better than this equipment.
bool IsOutgrown(const InventoryItem& it);

// Returns whether this is better than what the hero or a partner wears, and the best in the bag.
bool IsBetterThanWorn(const InventoryItem& it);

// Returns whether equipment of red quality can be taken apart, because the party doesn't need it.
bool IsToTakeApart(const InventoryItem& it);

// Returns the result of the latest smelting. Call it in the callback of the request:
//
//   Model().CTosEquipRongLian(pieces).Then({this, &LingPuInfoPanel::OnSmelted});
const GameServerMessage::TocEquipRongLian& LastSmelting();
