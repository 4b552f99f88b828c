/*
 * Derives a demon's speed and block from its attack, and turns the floors reached into a score
 * that picks a reward tier.
 */
#include "rules/endlesstrial.h"

#include "config/csvmanager.h"
#include "config/trial.h"

float SpeedOfFloor(const WuJinShiLianRate& floor, float attack) {
  return floor.Times() * attack * 0.05f;
}

// The cast keeps the fraction: a baseRate of 150 gives three times the attack.
float BlockOfFloor(const WuJinShiLianRate& floor, float attack) {
  return static_cast<float>(floor.baseRate) / 100 * 2 * attack;
}

int TrialWeight(const CsvManager& tables, const std::function<int(int32_t ladder)>& floorOf) {
  int weight = 0;
  for (const auto [id, ladder] : tables.WuJinShiLianAddAttributes)
    weight += ladder->rightValue * floorOf(id);
  return weight;
}

// A tier includes value but excludes valueMax; a weight outside every tier yields nullptr.
const WuJinRightValueRewardData* TrialRewardFor(const CsvManager& tables, int weight) {
  for (const auto [least, tier] : tables.WuJinRightValueRewardDatas)
    if (tier->value <= weight && weight < tier->valueMax) return tier;
  return nullptr;
}
