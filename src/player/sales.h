#pragma once

#include <cstdint>

struct Inventory;

// Returns how many coins the player gets for selling one item. His titles can increase the price.
int64_t SalePrice(const Inventory& kind);
