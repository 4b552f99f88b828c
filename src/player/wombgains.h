#pragma once

#include <map>
#include <utility>
#include <vector>

#include "config/stats.h"

class CharacterData;
struct ShenTaiData;
struct ShenTaizuheData;

// Functions that compute how much divine wombs (shentai) increase a partner's stats.

// Returns the factor for the effect of a shentai upgrade, which grows with its stars.
float WombShare(const CharacterData& partner, const ShenTaiData& kind, int star);

// How much a shentai upgrade increases one stat of its partner.
struct WombGain {
  BattleInfoType stat;
  float aptitudeFactor;  // multiplies the share for the aptitudes
  float first = 0;       // from the weapon, or from the strange arts for his position
  float byAptitudes = 0;
  float Sum() const { return first + byAptitudes; }
};
// Returns the stats that a shentai upgrade increases. Empty if it increases all six attributes,
// which has another formula.
std::vector<WombGain> WombGains(const CharacterData& partner, const std::map<int, int>& arts,
                                const ShenTaiData& kind, int star);

// Returns the combinations of shentai upgrades that a partner has completed, with their bonuses in
// percent.
std::vector<std::pair<const ShenTaizuheData*, float>> WombCombinations(
    const CharacterData& partner);
