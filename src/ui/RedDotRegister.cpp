#include "ui/RedDotRegister.h"

#include <map>

#include "ui/RedDotConfig.h"

namespace {

std::map<int, std::function<bool()>>& Rules() {
  static std::map<int, std::function<bool()>> rules;
  return rules;
}

}  // namespace

void RedDotRegister::Add(int key, std::function<bool()> isDue) {
  Rules()[key] = std::move(isDue);
}

bool RedDotRegister::IsDue(int key) {
  const auto rule = Rules().find(key);
  return rule != Rules().end() && rule->second();
}

// Shows the red dots behind which something waits for the player, and hides the others.
void RedDotRegister::RegisterAll() {
  for (const auto& [key, isDue] : Rules()) {
    if (isDue())
      RedDotConfig::Enter(key);
    else
      RedDotConfig::Leave(key);
  }
}
