#pragma once

#include <cstdint>

struct Inventory;

// Returns how much money the player gets for one item of this type. Some of his titles increase the
// price of equipment.
int64_t SalePrice(const Inventory& kind);
