#pragma once

#include <initializer_list>
#include <string>

class StartedFight;

// A possible reason why a fight can't begin. `isThere` says whether the reason applies now, and the
// toast tells it to the player.
struct Obstacle {
  bool isThere;
  std::string toast;
};

// Returns the toast of the first obstacle that applies now, or an empty text if the fight can
// begin. Use it for the button that starts the fight:
//
//   std::string WhyNoFight() const { return FirstOf({{times < 1, "挑战次数不足，无法挑战"}}); }
std::string FirstOf(std::initializer_list<Obstacle> obstacles);
// Like FirstOf, but shows the toast. Returns whether the fight is hindered.
bool IsHindered(std::initializer_list<Obstacle> obstacles);

int MainLevel();  // the hero's level, or 0 until it is known

// Returns whether the party can begin a fight against a boss. If not, a toast says which fight is
// going on.
bool IsFreeForBoss();

// Starts a fight against a boss. With isWatched, the screen changes to the fight. Otherwise the
// player stays where he is and only sees the result.
StartedFight AttackBoss(int bossID, bool isWatched = true);
