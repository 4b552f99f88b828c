#pragma once

#include <vector>

#include "engine/Component.h"

// The player can choose field bosses that his party attacks automatically. It attacks them whenever
// it has no other fight.
class AutoFightManager final : public Component {
 public:
  static inline Ref<AutoFightManager> _instance;

  // Add a boss to the list of bosses that the client attacks by itself, or remove a boss. Both
  // functions return false if the list hasn't changed.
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
