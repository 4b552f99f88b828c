#pragma once

#include <cstddef>

class InventoryItem;
struct Inventory;
struct OwnedPiece;

// Returns the gem in one of the equipment's holes, or nullptr if the hole is empty.
const Inventory* GemIn(const InventoryItem& it, size_t hole);

// Opens the panel where the player chooses a gem for this hole.
void ShowGemsFor(const OwnedPiece& piece, size_t hole);
void RegisterGemList();
