#pragma once

#include <cstdint>

struct Inventory;
struct QuantityOffer;

// Registers the panels for the bag and its items.
void RegisterItems();
void RegisterItemToRead();  // called by RegisterItems
void AddItemUses();

// Return the data for the dialog where the player chooses how many items to merge (Composing) or to
// take apart (Decomposing).
QuantityOffer Composing(const Inventory& item);
QuantityOffer Decomposing(const Inventory& item);
