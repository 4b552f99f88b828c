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

// Returns what taking an item apart gives, multiplied by `times`. Empty if it isn't possible.
FenJieGain GetFenJieGain(const Inventory& row, int times);
// Returns how many items must be taken apart at once: 1, except for a partner's souls.
int GetFenJieCost(const Inventory& row);
// Returns the materials that the player gets for taking this piece of equipment apart.
std::vector<FenJieGain::Item> GetFenJieGain(const InventoryItem& piece);
