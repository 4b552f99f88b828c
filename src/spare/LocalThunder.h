#pragma once

#include <string>

namespace GameServerMessage {
struct DuJieMemInfo;
}

// A tribulation that the client computes without a server: thunderbolts that the player must
// survive to reach the next realm of cultivation. The class tracks how much spirit force the main
// character and his equipment have left.
class LocalThunder {
 public:
  void Init();
  // ComputeAllLingQi returns the spirit force of the equipment, and ComputeMagicWeaponAllLingQi
  // that of the treasure with its parts. If `dangqian` is true, it is the force that is left,
  // otherwise the force at the beginning.
  static float ComputeAllLingQi(bool dangqian);
  static float ComputeMagicWeaponAllLingQi(bool dangqian);
  // Returns how many other pieces of equipment share the damage of a thunderbolt with the weapon.
  static int getAvgEquipCount(const GameServerMessage::DuJieMemInfo* memInfo);
  // Takes the damage from the spirit force of the treasure. If that isn't enough, its parts take
  // the rest.
  static void ReduceLingLiForMaigc(float dmg);
  // Weakens all equipment that can't resist the evil force of the thundercloud. Returns the names
  // of this equipment.
  std::string ShaQiRuQin() const;

  float playerLingli = 0;  // the character's own force
  int playeryeli = 5000, shaqiValue = 100;
  // The first thunderbolt has the force startValue. Each following one is Prorate times as strong
  // as the one before it.
  float Prorate = 1.02f, startValue = 0;
};
