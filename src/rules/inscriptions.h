#pragma once

#include "config/item.h"
#include "rules/goods.h"

// Inscribing (qianming): the player signs equipment, which gives it up to three random attributes.
// The inscription is then upgraded star by star with crystals.
namespace Inscribing {

constexpr int32_t leastLevel = 60;  // that the hero needs
constexpr size_t mostLines = 3;
// After surelyTwo attempts an inscription is certain to have two attributes, and after surelyThree
// attempts three.
constexpr int32_t surelyTwo = 100, surelyThree = 500;

// The price in coins of signing equipment, and of each step towards the inscription's next star.
// Both also cost one crystal. The player can buy stepsAtOnce steps with one tap.
constexpr int32_t coins = 50'000, stepsAtOnce = 10;
inline int32_t Crystal(const Inventory& row) {
  return row.job == EquipJobType::HuoBan ? Goods::goldMother : Goods::skyCrystal;
}

constexpr int32_t StarCap(int32_t breakthroughs) {
  return 20 + 5 * breakthroughs;
}
// A breakthrough allows an inscription five more stars. It costs this much experience and this many
// coins, each multiplied by the rate in qianmingTuPoData.
constexpr int64_t expPerRate = 200'000'000, coinsPerRate = 1'000'000'000;

// Holy souls (shenghun) make an inscription stronger. These are the prices in holy soul stones for
// activating the first, second and third soul. shenghunLvData has the prices for upgrading them.
constexpr int32_t soulsToWake[mostLines] = {10, 100, 500}, coinsPerSoul = 50'000'000;

// The ids of the pools in proPoolData that the attributes are drawn from, by EquipType. It is 0 for
// equipment that can't be signed.
constexpr int32_t pools[] = {2001, 2005, 2006, 2008, 2002, 2003, 2004, 2007, 0, 0, 0, 2009};

}  // namespace Inscribing
