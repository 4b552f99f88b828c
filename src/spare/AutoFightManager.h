#pragma once

#include <vector>

#include "engine/Component.h"

// Attacks the field bosses that the player has chosen, whenever his party has no other fight.
class AutoFightManager final : public Component {
 public:
  static inline Ref<AutoFightManager> _instance;

  // Choose a boss, or remove it from the chosen ones. Both return false if nothing has changed.
  bool AddYewaiBossID(int bossID);
  bool DelYewaiBossID(int bossID);

 private:
  void BeforeCreate() override { _instance = this; }
  void OnFrame(float seconds) override;
  void Tick();
  static bool IsFree();
  static bool CanFight(int bossID);

  std::vector<int> chosenAutoFightYewaibossIDs;
  float timer = 0;
  int updateTimer = 0;  // seconds since the states of the bosses were requested
};
