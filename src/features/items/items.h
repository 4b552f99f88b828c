/*
 * Declares how the item pages are registered and how merging offers are built.
 */
#pragma once

#include <cstdint>

struct Inventory;
struct QuantityOffer;

void RegisterItems();
void RegisterItemToRead();  // called by RegisterItems
void AddItemUses();

QuantityOffer Composing(const Inventory& item);
QuantityOffer Decomposing(const Inventory& item);
