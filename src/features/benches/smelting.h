#pragma once

class InventoryItem;

namespace GameServerMessage {
struct TocEquipRongLian;
}

// The views of the furnace.
enum class Furnace { Smelt, Forge, List };
void ShowFurnace(Furnace view);

// A piece that the furnace may swallow without asking: nothing was invested in it.
bool IsSpare(const InventoryItem& it);

// A worn-out piece, which the furnace takes after a question: the hero wears a better one of a
// higher level. What enhanced it comes back.
bool IsOutgrown(const InventoryItem& it);

// The best piece of the bag for its place, if it rates higher than what the hero or a partner wears
// there. The furnace takes it after a question, the servant and the smith never.
bool IsBetterThanWorn(const InventoryItem& it);

// A red piece, which the furnace never takes, that may be taken apart without a look at it: nothing
// that the player has put work into, that somebody has yet to unseal, or that somebody had better
// wear. Of good pieces only those that he has outgrown.
bool IsToTakeApart(const InventoryItem& it);

// What the last smelting gave. Whoever asked for one reads it when he hears of the answer:
//
//   Model().CTosEquipRongLian(pieces).Then({this, &LingPuInfoPanel::OnSmelted});
const GameServerMessage::TocEquipRongLian& LastSmelting();
