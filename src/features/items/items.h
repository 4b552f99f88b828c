#pragma once

#include <cstdint>

struct Inventory;
struct QuantityOffer;

// Registers the bag, the details windows of items, and the dialog for selling them.
void RegisterItems();
void RegisterItemToRead();  // called by RegisterItems
void AddItemUses();

// Return the data for a dialog in which the player chooses how many items he merges into items of
// the next level, or takes apart.
QuantityOffer Composing(const Inventory& item);
QuantityOffer Decomposing(const Inventory& item);
