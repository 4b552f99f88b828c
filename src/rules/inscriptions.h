#pragma once

#include "config/item.h"
#include "rules/goods.h"

// Signing a piece gives it attributes, and crystals raise its stars.
namespace Inscribing {

constexpr int32_t leastLevel = 60;  // of the hero
constexpr size_t mostLines = 3;
constexpr int32_t surelyTwo = 100, surelyThree = 500;  // lines, after so many tries

// Each signing, and each step of the stars, takes one crystal and so many coins.
constexpr int32_t coins = 50'000, stepsAtOnce = 10;
inline int32_t Crystal(const Inventory& row) {
  return row.job == EquipJobType::HuoBan ? Goods::goldMother : Goods::skyCrystal;
}

constexpr int32_t StarCap(int32_t breakthroughs) {
  return 20 + 5 * breakthroughs;
}
// What raises the cap takes so much for each unit of the table's rate.
constexpr int64_t expPerRate = 200'000'000, coinsPerRate = 1'000'000'000;

// A holy soul for each line strengthens it. The table has the stones for higher levels.
constexpr int32_t soulsToWake[mostLines] = {10, 100, 500}, coinsPerSoul = 50'000'000;

// The attributes that each kind of gear may get, as a pool of the table; 0 for none.
constexpr int32_t pools[] = {2001, 2005, 2006, 2008, 2002, 2003, 2004, 2007, 0, 0, 0, 2009};

}  // namespace Inscribing
