#pragma once

#include <map>
#include <utility>
#include <vector>

#include "config/stats.h"

class CharacterData;
struct ShenTaiData;
struct ShenTaizuheData;

// What fills the slots of a partner's dao womb gives him: the pages tell it, and his stats have it.

// The share by which a womb of that star strengthens what it works on.
float WombShare(const CharacterData& partner, const ShenTaiData& kind, int star);

// One stat that a womb raises. That of the attack stands for both its ends.
struct WombGain {
  BattleInfoType stat;
  float aptitudeFactor;  // of the share, for what the aptitudes give
  float first = 0;       // by his weapon, or by the strange arts that reach his place
  float byAptitudes = 0;
  float Sum() const { return first + byAptitudes; }
};
// None for the womb that raises the six attributes by its share. The arts are given by their
// levels.
std::vector<WombGain> WombGains(const CharacterData& partner, const std::map<int, int>& arts,
                                const ShenTaiData& kind, int star);

// The combinations that the wombs make, and by how many percent each raises its stats.
std::vector<std::pair<const ShenTaizuheData*, float>> WombCombinations(
    const CharacterData& partner);
