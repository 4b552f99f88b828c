#pragma once

class InventoryItem;

// Whether a piece has had its day: the hero wears one of more worth in its place, of a higher level
// or in exchange for it. Only enhancement and gems may have gone into it, which come back when it
// goes.
bool IsOutgrown(const InventoryItem& it, const InventoryItem& worn);
