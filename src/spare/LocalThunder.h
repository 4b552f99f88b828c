#pragma once

#include <string>

namespace GameServerMessage {
struct DuJieMemInfo;
}

// A tribulation that the client computes without a server. It tracks how much spirit force the main
// character and his gear have left.
class LocalThunder {
 public:
  void Init();
  // Return the force of the gear, and that of the treasure with its parts: what is left of it or,
  // without `dangqian`, what there was at the beginning.
  static float ComputeAllLingQi(bool dangqian);
  static float ComputeMagicWeaponAllLingQi(bool dangqian);
  // Returns how many pieces share the damage of a thunderbolt with the weapon.
  static int getAvgEquipCount(const GameServerMessage::DuJieMemInfo* memInfo);
  // Takes damage from the treasure first, then from its parts.
  static void ReduceLingLiForMaigc(float dmg);
  // The cloud's evil force weakens gear that can't resist it. Returns the names of these pieces.
  std::string ShaQiRuQin() const;

  float playerLingli = 0;  // the character's own force
  int playeryeli = 5000, shaqiValue = 100;
  // The first thunderbolt is as strong as startValue, each next one Prorate times as strong.
  float Prorate = 1.02f, startValue = 0;
};
