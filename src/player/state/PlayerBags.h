#pragma once

#include <cstdint>
#include <vector>

#include "player/state/Dictionary.h"

class InventoryItem;

// The items that no character wears. The keys are the server's ids of the stacks.
struct PlayerBags {
  using Bag = Records<int64_t, InventoryItem>;

  Bag inventoryItemlist;    // equipment
  Bag magicWeaponItemList;  // treasures and their parts
  Bag daojuItemList;        // props
  Bag baoshiItemList;       // gems
  Bag skillItemList;        // herbs and skill books

  // The items in the player's storehouse, divided in the same way as those in the bags above.
  Bag equipchuwuguiList, magicWeaponchuwuguiList, daojuchuwuguiList, baoshichuwuguiList,
      skillchuwuguiList;
  bool isChuWuUpdate = false;  // the server has sent the content of the storehouse

  std::vector<Shared<InventoryItem>> yijiwarItemList;     // the bag in the ruins
  std::vector<Shared<InventoryItem>> dazaoEquipItemList;  // the equipment that the forge offers
};
