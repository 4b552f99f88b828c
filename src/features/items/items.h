#pragma once

#include <cstdint>

struct Inventory;
struct QuantityOffer;

// Registers the bag, the details windows of items, and the dialog for selling them.
void RegisterItems();
void RegisterItemToRead();  // called by RegisterItems
void AddItemUses();

// The player can merge several equal items into one of the next level, and take items apart. These
// functions describe the dialog in which he chooses how many.
QuantityOffer Composing(const Inventory& item);
QuantityOffer Decomposing(const Inventory& item);
