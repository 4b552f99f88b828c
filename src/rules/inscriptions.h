#pragma once

#include "config/item.h"
#include "rules/goods.h"

// Inscribing (qianming): signing a piece gives it up to three lines of attributes, and crystals
// raise its stars.
namespace Inscribing {

constexpr int32_t leastLevel = 60;  // of the hero
constexpr size_t mostLines = 3;
// After so many signings a piece is certain to get two lines, or three.
constexpr int32_t surelyTwo = 100, surelyThree = 500;

// A signing costs one crystal and so many coins, and so does a step towards the next star.
constexpr int32_t coins = 50'000, stepsAtOnce = 10;
inline int32_t Crystal(const Inventory& row) {
  return row.job == EquipJobType::HuoBan ? Goods::goldMother : Goods::skyCrystal;
}

constexpr int32_t StarCap(int32_t breakthroughs) {
  return 20 + 5 * breakthroughs;
}
// A breakthrough raises the cap of the stars. It costs so much experience, and so many coins, for
// each unit of its rate in qianmingTuPoData.
constexpr int64_t expPerRate = 200'000'000, coinsPerRate = 1'000'000'000;

// Each line can get a holy soul (shenghun), which strengthens it. These are the stones that wake
// the first, second and third soul; shenghunLvData has those for higher levels.
constexpr int32_t soulsToWake[mostLines] = {10, 100, 500}, coinsPerSoul = 50'000'000;

// The pools of proPoolData that the attributes of each kind of gear are drawn from; 0 for none.
constexpr int32_t pools[] = {2001, 2005, 2006, 2008, 2002, 2003, 2004, 2007, 0, 0, 0, 2009};

}  // namespace Inscribing
