#pragma once

#include <initializer_list>
#include <string>

class StartedFight;

// A reason against a fight, and what the player is told.
struct Obstacle {
  bool isThere;
  std::string toast;
};

// Tells the first one that is there.
bool IsHindered(std::initializer_list<Obstacle> obstacles);

int MainLevel();  // of the main character, 0 without one

// Whether the party is free to fight a boss; says what it is doing.
bool IsFreeForBoss();

// A fight against a boss, unless one of these hinders it. The player watches it, or sees only how
// it ends:
//
//   AttackBoss(id, {{times < 1, "挑战次数不足，无法挑战"}}, !IsSkip());
StartedFight AttackBoss(int bossID, std::initializer_list<Obstacle> obstacles,
                        bool isWatched = true);
