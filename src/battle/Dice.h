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

  // Draws a number of the range. The second end never comes.
  virtual int Draw(int from, int to);
  virtual float Draw(float from, float to);

  // Whether something with this rate happens. What is certain uses up no draw.
  bool CheckRate(int rate, int baseValue = 10000) {
    return rate >= baseValue || Draw(0, baseValue) < rate;
  }
  int RandomFromWeight(std::span<const int32_t> ids, std::span<const int32_t> weight);

  // The seed of dice that get none. Tests replace it.
  static inline std::function<uint32_t()> newSeed = [] { return std::random_device()(); };

 private:
  std::mt19937 engine;
};
