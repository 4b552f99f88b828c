#pragma once

class InventoryItem;

// Returns whether the character no longer needs a piece of equipment, because he wears a stronger
// one of the same type. A piece that the player has locked, reforged or inscribed is always kept,
// because taking it apart doesn't return all that he spent on it.
bool IsOutgrown(const InventoryItem& it, const InventoryItem& worn);
