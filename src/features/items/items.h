#pragma once

#include <cstdint>

struct Inventory;
struct QuantityOffer;

// The bag, the sheet of one item, and selling.
void RegisterItems();
void RegisterItemToRead();  // a part of it
void AddItemUses();

// So many of an item, and money, make the next better one. The price triples with each level.
QuantityOffer Composing(const Inventory& item);
QuantityOffer Decomposing(const Inventory& item);
