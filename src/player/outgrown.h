#pragma once

class InventoryItem;

// Returns whether the character wears a stronger piece of the same type. Locked, reforged and
// inscribed pieces are always kept.
bool IsOutgrown(const InventoryItem& it, const InventoryItem& worn);
