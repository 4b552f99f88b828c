/*
 * Turns a treasure's stars, level and evolution into an ability id, read from its own row, and
 * into growth factors, multiplied together from two config tables.
 */
#include "rules/ancienttreasures.h"

#include "config/csvmanager.h"
#include "protocol/treasure.h"

int32_t Ancient::AbilityAt(const GuBaoData& row, int32_t stars) {
  // Without canShengxing == 1, entry 0 counts whatever the stars.
  const size_t place = stars > 0 && row.canShengxing == 1 ? size_t(stars) : 0;
  return place < row.abilityExtraIDs.size() ? row.abilityExtraIDs[place] : 0;
}

Ancient::Growth Ancient::GrowthOf(const CsvManager& tables, const GuBaoData& row,
                                  const GameServerMessage::GubaoInfo& treasure) {
  const GubaoUpgradeData* level = tables.gubaoUpgrades.Find(treasure.lv);
  // An unknown level makes both factors 0, while a missing star or evolution row counts as 1.
  if (!level) return {};
  const auto rate = [&tables](int32_t index) {
    const GubaoExtraProData* step = tables.gubaoExtraProData.Find(index);
    return step ? float(step->proRate) / 100.0f : 1.0f;
  };
  const float stars = rate(StarRow(row.quality, treasure.star));
  const float evolution = rate(EvolutionRow(treasure.jinhuaLv));
  // With basePro 20000 and proRates of 150 and 120, properties is 2 * 1.5 * 1.2 = 3.6.
  return {float(level->basePro) / 10000.0f * stars * evolution,
          float(level->xianyuan) / 10000.0f * stars * evolution};
}
