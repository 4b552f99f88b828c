#pragma once

#include "config/item.h"
#include "rules/goods.h"

// Inscribing (qianming): the player signs equipment, which adds up to three random attributes.
namespace Inscribing {

constexpr int32_t leastLevel = 60;  // that the hero needs
constexpr size_t mostLines = 3;
// After this many attempts an inscription is certain to have two or three attributes.
constexpr int32_t surelyTwo = 100, surelyThree = 500;

// The price in coins of signing equipment, and of each step to the next star.
constexpr int32_t coins = 50'000, stepsAtOnce = 10;
inline int32_t Crystal(const Inventory& row) {
  return row.job == EquipJobType::HuoBan ? Goods::goldMother : Goods::skyCrystal;
}

constexpr int32_t StarCap(int32_t breakthroughs) {
  return 20 + 5 * breakthroughs;
}
// A breakthrough allows five more stars. These prices are multiplied by `rate` in qianmingTuPoData.
constexpr int64_t expPerRate = 200'000'000, coinsPerRate = 1'000'000'000;

// How many stones the first, second and third holy soul cost. Souls strengthen an inscription.
constexpr int32_t soulsToWake[mostLines] = {10, 100, 500}, coinsPerSoul = 50'000'000;

// The pools of attributes in proPoolData by EquipType, or 0 if it can't be signed.
constexpr int32_t pools[] = {2001, 2005, 2006, 2008, 2002, 2003, 2004, 2007, 0, 0, 0, 2009};

}  // namespace Inscribing
