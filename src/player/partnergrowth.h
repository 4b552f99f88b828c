#pragma once

#include <cstdint>
#include <vector>

// What partners need to grow, and how far they can.

// Coins from that level to the next.
int64_t LevelCost(int level, int reborn);

// How high evolution lets him rise.
int LevelLimit(int evolved);

int EvolutionLimit(int reborn);
struct EvolutionCost {
  int pills, souls;  // the souls are the partner's own
};
EvolutionCost EvolutionCostOf(int evolved, int reborn);

// What has to be done before the next rebirth of that hero. Phones have a task of their own.
std::vector<int32_t> RebirthTasks(int hero, int reborn, bool isPhone = false);
