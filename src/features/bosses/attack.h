#pragma once

#include <initializer_list>
#include <string>

class StartedFight;

// A reason against a fight, and what the player is told.
struct Obstacle {
  bool isThere;
  std::string toast;
};

// The toast of the first obstacle that is there, or nothing. For the button that attacks:
//
//   std::string WhyNoFight() const { return FirstOf({{times < 1, "挑战次数不足，无法挑战"}}); }
std::string FirstOf(std::initializer_list<Obstacle> obstacles);
// Shows that toast. False when no obstacle is there.
bool IsHindered(std::initializer_list<Obstacle> obstacles);

int MainLevel();  // of the main character, 0 without one

// Whether the party is free to fight a boss. If not, the player reads what it is doing.
bool IsFreeForBoss();

// Begins a fight against a boss. The player watches it, or sees only how it ends.
StartedFight AttackBoss(int bossID, bool isWatched = true);
