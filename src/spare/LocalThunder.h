#pragma once

#include <string>

namespace GameServerMessage {
struct DuJieMemInfo;
}

// A tribulation that no server fights: what the main character's gear has left in it.
class LocalThunder {
 public:
  void Init();
  // Of his gear, and of his treasure with its parts: what is left, or what there was.
  static float ComputeAllLingQi(bool dangqian);
  static float ComputeMagicWeaponAllLingQi(bool dangqian);
  // So many pieces share a bolt with the weapon.
  static int getAvgEquipCount(const GameServerMessage::DuJieMemInfo* memInfo);
  // The treasure stands in front of its parts.
  static void ReduceLingLiForMaigc(float dmg);
  // Evil eats at what he wears. Names the pieces that lost by it.
  std::string ShaQiRuQin() const;

  float playerLingli = 0;  // his own
  int playeryeli = 5000, shaqiValue = 100;
  float Prorate = 1.02f, startValue = 0;  // each bolt to the one before, and the first
};
