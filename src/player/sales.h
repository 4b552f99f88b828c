#pragma once

#include <cstdint>

struct Inventory;

// Returns the price for selling one item, including the bonus from the player's titles.
int64_t SalePrice(const Inventory& kind);
