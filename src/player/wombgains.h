#pragma once

#include <map>
#include <utility>
#include <vector>

#include "config/stats.h"

class CharacterData;
struct ShenTaiData;
struct ShenTaizuheData;

// Computes how much divine wombs (shentai) increase a partner's stats.

// Returns the factor for a divine womb's gains, which grows with its stars.
float WombShare(const CharacterData& partner, const ShenTaiData& kind, int star);

// How much a divine womb increases one stat. AtkMax stands for the whole attack.
struct WombGain {
  BattleInfoType stat;
  float aptitudeFactor;  // multiplies the share for the aptitudes
  float first = 0;       // from the weapon, or from the strange arts for his position
  float byAptitudes = 0;
  float Sum() const { return first + byAptitudes; }
};
// Returns the stats that a divine womb increases, or nothing if it increases all six attributes.
std::vector<WombGain> WombGains(const CharacterData& partner, const std::map<int, int>& arts,
                                const ShenTaiData& kind, int star);

// Returns the completed combinations of divine wombs, with their bonuses in percent.
std::vector<std::pair<const ShenTaizuheData*, float>> WombCombinations(
    const CharacterData& partner);
