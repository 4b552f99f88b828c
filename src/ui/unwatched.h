#pragma once

#include <string>
#include <vector>

// Interfaces of panels that start fights which the player doesn't watch. The handlers of the
// server's replies find the panels by their names, and pass the results on to them.

// The spirit servant, who fights for the player. Its panel is "LingPuPanel".
class SpiritServant {
 public:
  static SpiritServant* AtWork();  // nullptr while the panel is closed

  // Returns whether the servant's present task is of this type and about this monster.
  virtual bool TaskEquality(int type, int monsterID) const = 0;
  // Receives the ids of bosses against which other players ask for help. Returns false if the
  // servant isn't looking for them.
  virtual bool YuanZhuList(const std::vector<std::string>& /*serchIds*/) { return false; }
  // Called when the list of field bosses has arrived. If fighting them is the present task, the
  // servant attacks the next one.
  virtual void FindOneYewaiBossToAtk() {}

 protected:
  ~SpiritServant() = default;
};

// The page of a boss. IsSkip returns whether the player wants to see only the result of the fight.
class BossPage {
 public:
  virtual bool IsSkip() const = 0;

 protected:
  ~BossPage() = default;
};
