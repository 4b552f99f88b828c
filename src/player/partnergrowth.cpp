/*
 * Computes what a partner's growth costs and where it ends; only the coins come from a table, the
 * rest from formulas and fixed ids.
 */
#include "player/partnergrowth.h"

#include <algorithm>

#include "config/character.h"
#include "config/csvmanager.h"

int64_t LevelCost(int level, int reborn) {
  const CharacterCost* row = CsvManager::_instance->characterCost.Find(level);
  return row ? row->coin * (reborn == 1 ? 3 : 1) : 0;
}

int LevelLimit(int evolved) {
  // Gives 90 at 3, 100 at 4, 140 at 8 and 155 from 9 on.
  return evolved <= 3 ? 20 * evolved + 30 : evolved <= 8 ? 10 * evolved + 60 : 155;
}

int EvolutionLimit(int reborn) {
  return 9 * reborn + 9;
}

// It begins anew with each rebirth. Who was reborn early still has the steps of the times before,
// at their price.
EvolutionCost EvolutionCostOf(int evolved, int reborn) {
  constexpr int perRebirth = 9;
  // With evolved 12 and reborn 1, step is 12 - 9 = 3, which costs 80 pills and 40 souls.
  const int step = evolved - perRebirth * std::min(reborn, evolved / perRebirth);
  // The cap at 20 keeps the shifted value within an int.
  return {10 << std::min(step, 20), 10 * step + 10};
}

std::vector<int32_t> RebirthTasks(int hero, int reborn, bool isPhone) {
  if (reborn < 1 || reborn > 3)
    return {116001,       117001,   isPhone ? 114002 : 114001,
            1131000,      119301,   1131001,
            20241401,     20241201, 302000 + hero,
            301000 + hero};
  std::vector<int32_t> tasks;
  // For reborn 2, these are 401001 to 401012.
  for (int task = 1; task <= 12; ++task) tasks.push_back(399'000 + 1000 * reborn + task);
  tasks.push_back(302'000 + hero);
  tasks.push_back(302'000 + 1000 * reborn + hero);
  return tasks;
}
