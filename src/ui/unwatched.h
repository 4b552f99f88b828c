#pragma once

#include <string>
#include <vector>

// The spirit servant fights for the player while the panel "LingPuPanel" is open. With this class,
// other panels can ask what he does and give him tasks.
class SpiritServant {
 public:
  static SpiritServant* AtWork();  // nullptr while the panel is closed

  // Returns whether the servant has a task of this type now, and fights against this monster.
  virtual bool TaskEquality(int type, int monsterID) const = 0;
  // Tells him against which bosses other players need help. Returns false if he is busy.
  virtual bool YuanZhuList(const std::vector<std::string>& /*serchIds*/) { return false; }
  // If the player has told his servant to fight against field bosses, chooses the next one for him.
  virtual void FindOneYewaiBossToAtk() {}

 protected:
  ~SpiritServant() = default;
};

// The page of a boss.
class BossPage {
 public:
  virtual bool IsSkip() const = 0;  // whether the player wants to see only the result of a fight

 protected:
  ~BossPage() = default;
};
