#pragma once

#include <cstdint>
#include <vector>

class InventoryItem;
struct Inventory;

// What an item leaves when it is taken apart.
struct FenJieGain {
  struct Item {
    int id = 0;
    int64_t count = 0;
  };
  std::vector<Item> items;
  int64_t coin = 0;
};

// Of so many at once. Nothing when the item can't be taken apart.
FenJieGain GetFenJieGain(const Inventory& row, int times);
// How many of the item go into it each time: souls only as many as call a partner.
int GetFenJieCost(const Inventory& row);
// What a piece of gear leaves: beads by its enhancement, what its kind is made of, what its
// inscription absorbed, and all that was set into it.
std::vector<FenJieGain::Item> GetFenJieGain(const InventoryItem& piece);
