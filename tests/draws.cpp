#include <gtest/gtest.h>

#include <cstdlib>

#include "battle/Dice.h"

namespace {

// Each test draws the same numbers at every run, so that one that fails does so again when somebody
// looks for the reason. SEED=2 ./test … draws others.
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
