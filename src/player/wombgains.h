#pragma once

#include <map>
#include <utility>
#include <vector>

#include "config/stats.h"

class CharacterData;
struct ShenTaiData;
struct ShenTaizuheData;

// Divine wombs (shentai) are special skills of a partner that increase his stats. Returns the
// increase that such a skill brings: 0.1 means 10%.
float WombShare(const CharacterData& partner, const ShenTaiData& kind, int star);

struct WombGain {
  BattleInfoType stat;
  float aptitudeFactor;  // multiplies the share for the aptitudes
  float first = 0;       // from the weapon, or from the strange arts for his position
  float byAptitudes = 0;
  float Sum() const { return first + byAptitudes; }
};
// Returns which of the partner's stats a divine womb increases, and by how much. The list is empty
// for the womb that increases all six attributes, such as strength, by the share from WombShare.
std::vector<WombGain> WombGains(const CharacterData& partner, const std::map<int, int>& arts,
                                const ShenTaiData& kind, int star);

// Returns which combinations of divine wombs a partner has, and the bonus for each in percent.
std::vector<std::pair<const ShenTaizuheData*, float>> WombCombinations(
    const CharacterData& partner);
