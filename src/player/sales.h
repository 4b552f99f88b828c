#pragma once

#include <cstdint>

struct Inventory;

// What a title adds to the price of sold gear, in percent.
int SaleGainOf(int title);

// What the player is paid for one of a kind, with the titles that he has.
int64_t SalePrice(const Inventory& kind);
