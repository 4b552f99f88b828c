#pragma once

#include <string>

namespace GameServerMessage {
struct DuJieMemInfo;
}

// The player must survive a thunderstorm (a tribulation). This class computes how the storm damages
// his equipment, without asking a server.
class LocalThunder {
 public:
  void Init();
  // Return the spirit force of the player's equipment, and of his treasure with its parts. Pass
  // true as `dangqian` for the force that is left, or false for the full force.
  static float ComputeAllLingQi(bool dangqian);
  static float ComputeMagicWeaponAllLingQi(bool dangqian);
  // Returns how many other pieces of equipment take a part of the damage to the weapon.
  static int getAvgEquipCount(const GameServerMessage::DuJieMemInfo* memInfo);
  // Subtracts the damage of a thunderbolt from the spirit force of the player's treasure. If the
  // treasure has too little force left, its parts take the rest of the damage.
  static void ReduceLingLiForMaigc(float dmg);
  std::string ShaQiRuQin() const;

  float playerLingli = 0;  // the character's own force
  int playeryeli = 5000, shaqiValue = 100;
  // The first thunderbolt has the force startValue, each later one Prorate times the previous.
  float Prorate = 1.02f, startValue = 0;
};
