#pragma once

class InventoryItem;

// Returns whether the player no longer needs `it`, because `worn` is a stronger piece of the same
// type. Locked, reforged and inscribed pieces are always needed.
bool IsOutgrown(const InventoryItem& it, const InventoryItem& worn);
