#pragma once

#include <initializer_list>
#include <string>

class StartedFight;

struct Obstacle {
  bool isThere;
  std::string toast;
};

// An obstacle is a reason why the player can't do something now. Returns the toast of the first
// obstacle that applies, or "" if he can do it.
std::string FirstOf(std::initializer_list<Obstacle> obstacles);
// Returns true if one of these obstacles keeps the player from what he wants to do. A toast then
// tells him which one.
bool IsHindered(std::initializer_list<Obstacle> obstacles);

int MainLevel();  // the hero's level, or 0 until it is known

// Returns whether the party can fight a boss now. If not, a toast says why.
bool IsFreeForBoss();

// Starts a fight against a boss. Without isWatched, the player only sees the result.
StartedFight AttackBoss(int bossID, bool isWatched = true);
