/*
 * Charges half the summed stones of the effects found in the table; unknown ids add nothing.
 */
#include "rules/specialeffects.h"

#include "config/csvmanager.h"

int32_t SpecialEffects::StonesToPass(const CsvManager& tables, const std::vector<int32_t>& effects,
                                     const Inventory& heir) {
  int32_t sum = 0;
  for (const int32_t id : effects)
    if (const TeXiaoData* effect = tables.texiaoData.Find(id)) sum += StonesFor(*effect, heir);
  // Rounds up, so 5 gives 3.
  return (sum + 1) / 2;
}
