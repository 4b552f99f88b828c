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

// Returns what the player gets for taking apart items of this type. He does it `times` times, and
// each time uses up GetFenJieCost() items. The result is empty if this type can't be taken apart.
FenJieGain GetFenJieGain(const Inventory& row, int times);
// Returns how many items of this type the player must take apart at a time. For most types it is
// one. The souls of a partner can only be taken apart in the number that would recruit him.
int GetFenJieCost(const Inventory& row);
// Returns what the player gets for taking this piece of equipment apart: spirit beads for its
// enhancement, the crystals used for its inscription, all its gems and souls, and a material that
// depends on its type.
std::vector<FenJieGain::Item> GetFenJieGain(const InventoryItem& piece);
