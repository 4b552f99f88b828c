#pragma once

class InventoryItem;

namespace GameServerMessage {
struct TocEquipRongLian;
}

// The tabs of the furnace.
enum class Furnace { Smelt, Forge, List };
void ShowFurnace(Furnace view);

// Whether the furnace may take a piece without a question, because nothing was invested in it.
bool IsSpare(const InventoryItem& it);

// Whether a piece is worn out: the hero wears a better one of a higher level. The furnace takes it
// after a question, and gives back the stones and gems that went into it.
bool IsOutgrown(const InventoryItem& it);

// Whether a piece is the best of the bag for its place, and better than what the hero or a partner
// wears there. The furnace takes it after a question, the servant and the smith never do.
bool IsBetterThanWorn(const InventoryItem& it);

// Whether a red piece, which the furnace never takes, may be taken apart together with others: it
// may have a level but no other work in it, it isn't sealed, and nobody of the party had better
// wear it. With the full cap it must also be outgrown.
bool IsToTakeApart(const InventoryItem& it);

// What the last smelting gave, for the callback of the request:
//
//   Model().CTosEquipRongLian(pieces).Then({this, &LingPuInfoPanel::OnSmelted});
const GameServerMessage::TocEquipRongLian& LastSmelting();
