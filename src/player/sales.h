#pragma once

#include <cstdint>

struct Inventory;

// What the player is paid for one of a kind, with the titles that he has.
int64_t SalePrice(const Inventory& kind);
