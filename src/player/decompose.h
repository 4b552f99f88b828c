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

// Returns what the player gets for taking apart items of this type. times is how often he does it;
// each time uses up GetFenJieCost() items. The result is empty if they can't be taken apart.
FenJieGain GetFenJieGain(const Inventory& row, int times);
// Returns how many items are taken apart at a time. It is 1, except for a partner's souls: of these
// it is the number that calls the partner.
int GetFenJieCost(const Inventory& row);
// Returns what the player gets for a piece of equipment: spirit beads for its enhancement, the
// material of its type, the crystals used for its inscription, and all its gems and souls.
std::vector<FenJieGain::Item> GetFenJieGain(const InventoryItem& piece);
