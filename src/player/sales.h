#pragma once

#include <cstdint>

struct Inventory;

// What the player gets for selling one item of a kind. Some of his titles raise the price of gear.
int64_t SalePrice(const Inventory& kind);
