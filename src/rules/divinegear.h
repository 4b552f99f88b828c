#pragma once

#include <array>
#include <cstdint>
#include <utility>
#include <vector>

#include "rules/enhancing.h"
#include "rules/goods.h"

// Divine weapons and robes climb through rebirths. Their ids tell the series and how many there
// were.
int RebirthsOf(const Inventory& row);
// The rebirths of whoever holds it: weapons of the third one ask for as many.
int RebirthsToHold(const Inventory& row);
int UnbornKind(const Inventory& row);  // the id of that series before its first rebirth
int NextKind(const Inventory& row);    // and after one more
// How many unborn pieces come out of one that is taken apart: those that its rebirths took.
int UnbornIn(const Inventory& row);

constexpr int lastGearRebirth = 4;
// Beside the piece itself. All of them can be enhanced as far as new pieces ever can.
constexpr int unbornPerRebirth = 4, leastCapForRebirth = fullCap;
// The realm of whoever has a piece reborn that was reborn so often before.
int RealmForRebirth(int rebirths);
// What the next rebirth takes beside four unborn pieces: items and how many. Nothing for levels
// that have none.
std::vector<std::pair<int, int>> RebirthCost(const Inventory& row);

// Enlightenment gives other skills, from a pool of the table.
inline bool TakesEnlightenment(const Inventory& row) {
  return row.specialFlag == 101;
}
constexpr int32_t enlightenmentSkills = 10002;
constexpr std::array<std::pair<int32_t, int32_t>, 2> enlightenmentCost{
    {{Goods::primalStone, 3}, {Goods::arcaneStone, 3}}};
