#pragma once

#include <cstdint>
#include <vector>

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

// Of so many at once.
FenJieGain GetFenJieGain(const Inventory& row, int times);
