#pragma once

#include <map>
#include <utility>
#include <vector>

#include "config/stats.h"

class CharacterData;
struct ShenTaiData;
struct ShenTaizuheData;

// What the divine wombs in a partner's dao womb give him. The pages show it, and the server's
// computation of his stats uses it, too.

// The share by which a divine womb of that star strengthens its stats.
float WombShare(const CharacterData& partner, const ShenTaiData& kind, int star);

// One stat that a divine womb raises. AtkMax stands for the whole attack.
struct WombGain {
  BattleInfoType stat;
  float aptitudeFactor;  // how much of the share counts for the aptitudes
  float first = 0;       // by his weapon, or by the strange arts for his place
  float byAptitudes = 0;
  float Sum() const { return first + byAptitudes; }
};
// Empty for the womb that raises the six attributes by its share. arts has the player's strange
// arts: the level by the id.
std::vector<WombGain> WombGains(const CharacterData& partner, const std::map<int, int>& arts,
                                const ShenTaiData& kind, int star);

// The combinations that the partner's divine wombs complete, and by how many percent each raises
// its stats.
std::vector<std::pair<const ShenTaizuheData*, float>> WombCombinations(
    const CharacterData& partner);
