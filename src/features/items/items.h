#pragma once

#include <cstdint>

struct Inventory;
struct QuantityOffer;

// Registers the panels for the bag and its items, which can then be opened by name.
void RegisterItems();
void RegisterItemToRead();  // called by RegisterItems
void AddItemUses();

// These functions describe the dialogs for merging items and taking them apart.
QuantityOffer Composing(const Inventory& item);
QuantityOffer Decomposing(const Inventory& item);
