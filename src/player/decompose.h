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

// Takes apart so many items at once. Nothing comes of those that can't be taken apart.
FenJieGain GetFenJieGain(const Inventory& row, int times);
// How many items are taken apart at a time: one, but as many souls as it takes to call the partner.
int GetFenJieCost(const Inventory& row);
// What a piece of gear leaves: spirit beads by its enhancement, the material of its kind, what its
// inscription has absorbed, and all gems and souls that were set into it.
std::vector<FenJieGain::Item> GetFenJieGain(const InventoryItem& piece);
