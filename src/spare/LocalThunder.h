#pragma once

#include <string>

namespace GameServerMessage {
struct DuJieMemInfo;
}

// Computes a tribulation without a server: thunderbolts that use up the player's spirit force.
class LocalThunder {
 public:
  void Init();
  // Return the spirit force of the equipment or treasure: what is left (`dangqian`) or all.
  static float ComputeAllLingQi(bool dangqian);
  static float ComputeMagicWeaponAllLingQi(bool dangqian);
  // Returns how many pieces of equipment share the damage with the weapon.
  static int getAvgEquipCount(const GameServerMessage::DuJieMemInfo* memInfo);
  // Takes the damage from the treasure's spirit force, and the rest from its parts.
  static void ReduceLingLiForMaigc(float dmg);
  // Weakens equipment that can't resist the cloud's evil force, and returns the names of this
  // equipment.
  std::string ShaQiRuQin() const;

  float playerLingli = 0;  // the character's own force
  int playeryeli = 5000, shaqiValue = 100;
  // The first thunderbolt has the force startValue, each later one Prorate times the previous.
  float Prorate = 1.02f, startValue = 0;
};
