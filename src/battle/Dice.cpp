#include "battle/Dice.h"

#include <algorithm>
#include <numeric>

int Dice::Draw(int from, int to) {
  return to <= from ? from : std::uniform_int_distribution(from, to - 1)(engine);
}

float Dice::Draw(float from, float to) {
  return to <= from ? from : std::uniform_real_distribution(from, to)(engine);
}

int Dice::RandomFromWeight(std::span<const int32_t> ids, std::span<const int32_t> weight) {
  int left = Draw(0, std::accumulate(weight.begin(), weight.end(), 0) + 1);
  for (size_t i = 0; i < std::min(ids.size(), weight.size()); i++) {
    left -= weight[i];
    if (left <= 0) return ids[i];
  }
  return 0;
}
