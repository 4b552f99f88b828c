#include "rules/partnerrebirth.h"

namespace {

// Each hero has a task of his own for reaching level 100. Its id is this number plus the hero's id.
constexpr int32_t reachLevel100 = 302'000;

// No table says which tasks a rebirth needs, so their ids stand here.
std::vector<int32_t> TasksOfFirstRebirth(int hero, bool isIphone) {
  // The game's servers for iPhones ask for 20 fights against bosses, and all others for 5.
  const int32_t fightBosses = isIphone ? 114002 : 114001;
  return {116001,  // reach level 5
          117001,  // reach the fifth stage of the first realm
          fightBosses,
          1131000,   // sign in on 7 days
          119301,    // forge 200 pieces of equipment
          1131001,   // 100,000 points of cultivation
          20241401,  // 1000 points of chivalry
          20241201,  // 100,000 points of knowledge
          reachLevel100 + hero,
          301'000 + hero};  // evolve the hero 9 times
}

// The second rebirth needs the tasks 400001 to 400012, the third one 401001 to 401012, and so on.
std::vector<int32_t> TasksOfLaterRebirth(int hero, int reborn) {
  const int32_t offset = 1000 * (reborn - 1);  // he was reborn once before the second rebirth
  std::vector<int32_t> tasks;
  for (int32_t number = 1; number <= 12; ++number) tasks.push_back(400'000 + offset + number);
  tasks.push_back(reachLevel100 + hero);
  tasks.push_back(303'000 + offset + hero);  // evolve him 9 times more than for the rebirth before
  return tasks;
}

}  // namespace

// Returns the ids of the tasks for a hero's next rebirth. After the last one, nobody needs them.
std::vector<int32_t> RebirthTasks(int hero, int reborn, bool isIphone) {
  const bool isLater = reborn >= 1 && reborn < PartnerRebirth::last;
  return isLater ? TasksOfLaterRebirth(hero, reborn) : TasksOfFirstRebirth(hero, isIphone);
}
