#pragma once

class InventoryItem;

namespace GameServerMessage {
struct TocEquipRongLian;
}

// The tabs on the panel of the furnace, where the player smelts old equipment and forges new
// equipment. List has further items that he can forge.
enum class Furnace { Smelt, Forge, List };
void ShowFurnace(Furnace view);

// Returns whether the furnace can smelt equipment without asking the player first, because he has
// spent nothing on it.
bool IsSpare(const InventoryItem& it);

// Returns whether the hero no longer needs this equipment, because he wears something better. The
// furnace asks before it smelts such equipment, and returns the stones and gems that were spent on
// it.
bool IsOutgrown(const InventoryItem& it);

// Returns whether this is the best equipment in the bag for its slot, and better than what the hero
// or a partner wears there. The furnace asks before it smelts such equipment. The spirit servant
// never smelts it, and it is never taken apart together with other equipment.
bool IsBetterThanWorn(const InventoryItem& it);

// Returns whether red equipment may be taken apart together with other pieces, because the party
// doesn't need it. Its enhancement cap must be low, or the hero must wear something better.
// Equipment that the player has inscribed or set gems into is always kept.
bool IsToTakeApart(const InventoryItem& it);

// Returns what the player got when the furnace was last used. Call it in the callback of the
// request:
//
//   Model().CTosEquipRongLian(pieces).Then({this, &LingPuInfoPanel::OnSmelted});
const GameServerMessage::TocEquipRongLian& LastSmelting();
