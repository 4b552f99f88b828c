#include "battle/Dice.h"

#include <algorithm>
#include <numeric>

int Dice::Draw(int from, int to) {
  return to <= from ? from : std::uniform_int_distribution(from, to - 1)(engine);
}

float Dice::Draw(float from, float to) {
  return to <= from ? from : std::uniform_real_distribution(from, to)(engine);
}

// Returns a random one of the ids. The greater its weight, the more probable it is. By the game's
// rules, the first id has one chance more, so there is a result even if all weights are 0.
int Dice::RandomFromWeight(std::span<const int32_t> ids, std::span<const int32_t> weight) {
  const int sum = std::accumulate(weight.begin(), weight.end(), 0);
  int drawn = Draw(0, sum + 1);  // 0 to sum, where 0 is the first id's additional chance
  for (size_t i = 0; i < std::min(ids.size(), weight.size()); i++) {
    drawn -= weight[i];
    if (drawn <= 0) return ids[i];
  }
  return 0;
}
