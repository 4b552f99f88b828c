#pragma once

#include <string>
#include <vector>

// Interfaces of panels that start fights which the player doesn't watch.

// The spirit servant, who fights for the player. Its panel is "LingPuPanel".
class SpiritServant {
 public:
  static SpiritServant* AtWork();  // nullptr while the panel is closed

  // Returns whether the servant's present task is of this type and about this monster.
  virtual bool TaskEquality(int type, int monsterID) const = 0;
  // Receives bosses against which players need help. Returns false if the servant ignores them.
  virtual bool YuanZhuList(const std::vector<std::string>& /*serchIds*/) { return false; }
  // Attacks the next field boss, if that is the servant's present task.
  virtual void FindOneYewaiBossToAtk() {}

 protected:
  ~SpiritServant() = default;
};

// The page of a boss. IsSkip is true if fights show only their result.
class BossPage {
 public:
  virtual bool IsSkip() const = 0;

 protected:
  ~BossPage() = default;
};
