#pragma once

#include <initializer_list>
#include <string>

class StartedFight;

// A reason against a fight, and what the player is told.
struct Obstacle {
  bool isThere;
  std::string toast;
};

// What the first one that is there says; nothing without one. For the key that attacks:
//
//   std::string WhyNoFight() const { return FirstOf({{times < 1, "挑战次数不足，无法挑战"}}); }
std::string FirstOf(std::initializer_list<Obstacle> obstacles);
// Tells it.
bool IsHindered(std::initializer_list<Obstacle> obstacles);

int MainLevel();  // of the main character, 0 without one

// Whether the party is free to fight a boss; says what it is doing.
bool IsFreeForBoss();

// A fight against a boss. The player watches it, or sees only how it ends.
StartedFight AttackBoss(int bossID, bool isWatched = true);
