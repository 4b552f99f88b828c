#pragma once

#include <cstdint>
#include <functional>
#include <random>
#include <span>

// The source of every draw of a fight: with the same seed, the fight goes the same way.
class Dice {
 public:
  explicit Dice(uint32_t seed = newSeed()) : engine(seed) {}
  virtual ~Dice() = default;

  // From the first number up to, but without, the second.
  virtual int Draw(int from, int to);
  virtual float Draw(float from, float to);

  // What is certain draws nothing.
  bool CheckRate(int rate, int baseValue = 10000) {
    return rate >= baseValue || Draw(0, baseValue) < rate;
  }
  int RandomFromWeight(std::span<const int32_t> ids, std::span<const int32_t> weight);

  // For those that aren't told where to begin.
  static inline std::function<uint32_t()> newSeed = [] { return std::random_device()(); };

 private:
  std::mt19937 engine;
};
