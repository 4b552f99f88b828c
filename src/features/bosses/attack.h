#pragma once

#include <initializer_list>
#include <string>

class StartedFight;

struct Obstacle {
  bool isThere;
  std::string toast;
};

// Returns the toast of the first obstacle, or an empty text if the fight can begin:
//
//   std::string WhyNoFight() const { return FirstOf({{times < 1, "挑战次数不足，无法挑战"}}); }
std::string FirstOf(std::initializer_list<Obstacle> obstacles);
// Shows the toast of the first obstacle. Returns false if there is none.
bool IsHindered(std::initializer_list<Obstacle> obstacles);

int MainLevel();  // the hero's level, or 0 until it is known

// Returns whether the party can fight a boss now. If not, a toast says why.
bool IsFreeForBoss();

// Starts a fight against a boss. Without isWatched, the player only sees the result.
StartedFight AttackBoss(int bossID, bool isWatched = true);
