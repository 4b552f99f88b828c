#pragma once

#include <initializer_list>
#include <string>

class StartedFight;

// A reason why a fight can't begin, and the toast that tells the player.
struct Obstacle {
  bool isThere;
  std::string toast;
};

// Returns the toast of the first obstacle that is there, or an empty text. Use it for the button
// that starts the fight:
//
//   std::string WhyNoFight() const { return FirstOf({{times < 1, "挑战次数不足，无法挑战"}}); }
std::string FirstOf(std::initializer_list<Obstacle> obstacles);
// Shows the toast of the first obstacle that is there. Returns false if there is none.
bool IsHindered(std::initializer_list<Obstacle> obstacles);

int MainLevel();  // the hero's level, or 0 until it is known

// Returns whether the party can begin a fight against a boss. If not, a toast says which fight is
// going on.
bool IsFreeForBoss();

// Starts a fight against a boss. With isWatched the player sees the fight, otherwise only its
// result.
StartedFight AttackBoss(int bossID, bool isWatched = true);
