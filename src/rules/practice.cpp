/*
 * Cubic growth with the realm drives every gain here except coins, which grow with the level.
 */
#include "rules/practice.h"

#include "config/cultivationrows.h"

int64_t PracticeGain(int perHour, int realm) {
  const int64_t depth = realm + 10;
  // Realm 0 gives `perHour` itself and realm 10 eight times as much, multiplied in 64 bits before
  // dividing.
  return perHour * depth * depth * depth / 1000;
}

int64_t CultivationGain(int perHour, int realm, const LingGenData* root) {
  return PracticeGain(perHour, realm) * (10'000 + (root ? root->addXiuLian : 0)) / 10'000;
}

double RetreatCultivation(int perHour, int realm, const LingGenData* root, int percentMore) {
  return double(CultivationGain(perHour, realm, root)) * (100 + percentMore) / 100;
}

int64_t RetreatInsight(int perHour, int realm) {
  return 2 * PracticeGain(perHour, realm);
}

double RetreatCoins(int perHour, int level, int thousandthsMore) {
  // Only whole tens of levels count, so level 19 pays like 10.
  return double(perHour) * (level / 10 + 1) * (1000 + thousandthsMore) / 1000;
}

int64_t BedGain(int main, int sumOfOthers, int realm, const LingGenData* root) {
  return CultivationGain(20 * main + 6 * sumOfOthers, realm, root) / 120;
}
