#include <gtest/gtest.h>

#include <cstdlib>

#include "battle/Dice.h"

namespace {

// Each test draws the same random numbers in every run, so that a failure can be repeated.
// SEED=2 ./test … draws others.
class SameDraws final : public testing::EmptyTestEventListener {
  void OnTestStart(const testing::TestInfo&) override {
    const char* wanted = std::getenv("SEED");
    Dice::newSeed = [seed = wanted ? uint32_t(std::atoi(wanted)) * 1000 : 1000]() mutable {
      return seed++;
    };
  }
};

[[maybe_unused]] const bool isListening = [] {
  testing::UnitTest::GetInstance()->listeners().Append(new SameDraws);
  return true;
}();

}  // namespace
