#pragma once

#include <cstdint>
#include <vector>

#include "protocol/role.h"
#include "rules/goods.h"

// A piece of rare equipment that an NPC on the map wants, and what he gives the player for it.
struct RareGear {
  int32_t piece;
  std::vector<GameServerMessage::ItemInfo> items;
  int32_t contributions;  // to the sect
};

inline const RareGear* RareGearOf(int kind) {  // from 1
  using namespace Goods;
  static const RareGear all[] = {
      {5016155, {{.id = skyCrystal, .count = 240}, {.id = highStone, .count = 10'000}}, 20'000},
      {5046155, {{.id = goldMother, .count = 10}, {.id = highStone, .count = 560}}, 3'000},
      {5036155, {{.id = goldMother, .count = 10}, {.id = highStone, .count = 560}}, 3'000}};
  return kind < 1 || kind > int(std::size(all)) ? nullptr : &all[kind - 1];
}
