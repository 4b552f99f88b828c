#include "rules/partnergrowth.h"

#include <algorithm>

#include "config/character.h"
#include "config/csvmanager.h"

int64_t LevelCost(int level, int reborn) {
  const CharacterCost* row = CsvManager::_instance->characterCost.Find(level);
  return row ? row->coin * (reborn == 1 ? 3 : 1) : 0;
}

int LevelLimit(int evolved) {
  return evolved <= 3 ? 20 * evolved + 30 : evolved <= 8 ? 10 * evolved + 60 : 155;
}

// Each evolution costs more than the one before, but a rebirth resets the prices.
EvolutionCost EvolutionCostOf(int evolved, int reborn) {
  const int step = evolved - stepsPerRound * std::min(reborn, evolved / stepsPerRound);
  return {10 << std::min(step, 20), 10 * step + 10};
}
