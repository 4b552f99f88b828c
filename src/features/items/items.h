#pragma once

#include <cstdint>

struct Inventory;
struct QuantityOffer;

// Registers the bag, the details windows of items, and the dialog for selling them.
void RegisterItems();
void RegisterItemToRead();  // called by RegisterItems
void AddItemUses();

// The dialogs for merging several equal items into a better one, and for taking items apart.
QuantityOffer Composing(const Inventory& item);
QuantityOffer Decomposing(const Inventory& item);
