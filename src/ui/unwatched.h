#pragma once

#include <string>
#include <vector>

// Panels that ask for fights which the player doesn't watch. The answers find them by their names
// and bring them the result at once.

// The spirit servant fights by himself: "LingPuPanel".
class SpiritServant {
 public:
  static SpiritServant* AtWork();  // none while his panel is closed

  virtual bool TaskEquality(int type, int monsterID) const = 0;  // what he is doing now
  // The bosses that wait for help, by the ids of the search. False when he isn't looking for them.
  virtual bool YuanZhuList(const std::vector<std::string>& /*serchIds*/) { return false; }
  // The field bosses have been asked about: if that is what he does, he goes for the next one.
  virtual void FindOneYewaiBossToAtk() {}

 protected:
  ~SpiritServant() = default;
};

// A boss's page on which the player can choose to see only how it ends.
class BossPage {
 public:
  virtual bool IsSkip() const = 0;

 protected:
  ~BossPage() = default;
};
