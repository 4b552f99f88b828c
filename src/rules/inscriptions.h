#pragma once

#include "config/item.h"
#include "rules/goods.h"

// By inscribing (qianming), the player signs equipment. That adds up to three random attributes.
namespace Inscribing {

constexpr int32_t leastLevel = 60;  // that the hero needs
constexpr size_t mostLines = 3;
// How often the player must inscribe a piece of equipment until it is certain to get two
// attributes, and until it is certain to get three.
constexpr int32_t surelyTwo = 100, surelyThree = 500;

// The player can inscribe equipment, and then improve the inscription step by step. Each attempt to
// inscribe and each step costs `coins` and one crystal. One tap can buy `stepsAtOnce` steps.
constexpr int32_t coins = 50'000, stepsAtOnce = 10;
inline int32_t Crystal(const Inventory& row) {
  return row.job == EquipJobType::HuoBan ? Goods::goldMother : Goods::skyCrystal;
}

constexpr int32_t StarCap(int32_t breakthroughs) {
  return 20 + 5 * breakthroughs;
}
// The player can raise the limit for an inscription's stars. For that he pays `rate` times these
// amounts of experience and coins. `rate` is a column of the table qianmingTuPoData.
constexpr int64_t expPerRate = 200'000'000, coinsPerRate = 1'000'000'000;

// How many stones it costs to activate the three holy souls, which strengthen an inscription.
constexpr int32_t stonesToWake[mostLines] = {10, 100, 500}, coinsPerSoul = 50'000'000;

// An inscription gives equipment random attributes from a pool in proPoolData. These are the pools
// for each EquipType. 0 means that equipment of this type can't have an inscription.
constexpr int32_t pools[] = {2001, 2005, 2006, 2008, 2002, 2003, 2004, 2007, 0, 0, 0, 2009};

}  // namespace Inscribing
