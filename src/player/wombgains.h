#pragma once

#include <map>
#include <utility>
#include <vector>

#include "config/stats.h"

class CharacterData;
struct ShenTaiData;
struct ShenTaizuheData;

// Computes how much the divine wombs (shentai), which the player sets into a partner's dao womb,
// add to the partner's stats. Both the panels and the stand-in server use it.

// Returns the factor by which the gains of a divine womb are multiplied. It grows with the stars of
// the womb and the partner's evolution level.
float WombShare(const CharacterData& partner, const ShenTaiData& kind, int star);

// How much a divine womb increases one stat. AtkMax stands for the whole attack.
struct WombGain {
  BattleInfoType stat;
  float aptitudeFactor;  // multiplies the share for the aptitudes
  float first = 0;       // from the weapon, or from the strange arts for his position
  float byAptitudes = 0;
  float Sum() const { return first + byAptitudes; }
};
// Returns the stats that a divine womb increases. The list is empty for the womb that increases all
// six attributes, because it has another formula. arts has the levels of the player's strange arts
// (qishu) by their ids.
std::vector<WombGain> WombGains(const CharacterData& partner, const std::map<int, int>& arts,
                                const ShenTaiData& kind, int star);

// Returns the combinations that the partner's divine wombs complete, and by how many percent each
// one increases its stats.
std::vector<std::pair<const ShenTaizuheData*, float>> WombCombinations(
    const CharacterData& partner);
