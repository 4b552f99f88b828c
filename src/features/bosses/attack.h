#pragma once

#include <initializer_list>
#include <string>

class StartedFight;

// A reason why the player can't do something now.
struct Obstacle {
  bool isThere;
  std::string toast;
};

// Returns the toast of the first obstacle that applies, or "" if there is none.
std::string FirstOf(std::initializer_list<Obstacle> obstacles);
// Returns whether one of these obstacles applies. If so, its toast tells the player.
bool IsHindered(std::initializer_list<Obstacle> obstacles);

int MainLevel();  // the hero's level, or 0 until it is known

// Returns whether the party can fight a boss now. If not, a toast says why.
bool IsFreeForBoss();

// Starts a fight against a boss. Without isWatched, the player only sees the result.
StartedFight AttackBoss(int bossID, bool isWatched = true);
