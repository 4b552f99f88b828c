#pragma once

#include <cstdint>
#include <vector>

class InventoryItem;
struct Inventory;

// What the player gets when he takes an item apart.
struct FenJieGain {
  struct Item {
    int id = 0;
    int64_t count = 0;
  };
  std::vector<Item> items;
  int64_t coin = 0;
};

// Returns what the player gets for taking items of this type apart. `times` says how often he does
// that. The result is empty if these items can't be taken apart.
FenJieGain GetFenJieGain(const Inventory& row, int times);
// Returns how many of these items are used up each time: 1, except for the souls of partners.
int GetFenJieCost(const Inventory& row);
std::vector<FenJieGain::Item> GetFenJieGain(const InventoryItem& piece);
