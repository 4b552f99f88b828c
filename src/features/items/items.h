#pragma once

#include <cstdint>

struct Inventory;
struct QuantityOffer;

// The bag, the sheet of one item, and selling.
void RegisterItems();
void RegisterItemToRead();  // called by RegisterItems
void AddItemUses();

// Merging some items of a kind into one of the next level, for a price that triples with each
// level; and taking items apart.
QuantityOffer Composing(const Inventory& item);
QuantityOffer Decomposing(const Inventory& item);
