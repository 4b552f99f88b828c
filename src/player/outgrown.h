#pragma once

class InventoryItem;

// Whether the hero no longer needs a piece, since he wears a stronger one in its place: one of a
// higher level, or one that has replaced it. A piece on which the player has spent more than
// enhancement and gems is always kept, because only those come back when it is taken apart.
bool IsOutgrown(const InventoryItem& it, const InventoryItem& worn);
