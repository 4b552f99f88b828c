#pragma once

#include <cstdint>
#include <functional>
#include <random>
#include <span>

// The source of a fight's random numbers. With the same seed, a fight has the same result.
class Dice {
 public:
  explicit Dice(uint32_t seed = newSeed()) : engine(seed) {}
  virtual ~Dice() = default;

  // Return a random number from the range, which includes `from` but not `to`.
  virtual int Draw(int from, int to);
  virtual float Draw(float from, float to);

  bool CheckRate(int rate, int baseValue = 10000) {
    return rate >= baseValue || Draw(0, baseValue) < rate;
  }
  int RandomFromWeight(std::span<const int32_t> ids, std::span<const int32_t> weight);

  // Returns the seed for a Dice that is created without one. Tests replace this function.
  static inline std::function<uint32_t()> newSeed = [] { return std::random_device()(); };

 private:
  std::mt19937 engine;
};
