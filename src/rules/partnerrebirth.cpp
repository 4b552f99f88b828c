#include "rules/partnerrebirth.h"

namespace {

std::vector<int32_t> TasksOfFirstRebirth(int hero, bool isIphone) {
  return {116001,                      // level 5
          117001,                      // the fifth stage of the first realm
          isIphone ? 114002 : 114001,  // on servers for iPhones 20 fights against bosses, else 5
          1131000,                     // sign in on 7 days
          119301,                      // forge 200 pieces of equipment
          1131001,                     // 100,000 points of cultivation
          20241401,                    // 1000 points of chivalry
          20241201,                    // 100,000 points of knowledge
          302'000 + hero,              // raise the hero to level 100
          301'000 + hero};             // evolve him 9 times
}

// Each later rebirth has tasks of its own. Their ids rise by 1000 from one rebirth to the next.
std::vector<int32_t> TasksOfLaterRebirth(int hero, int reborn) {
  const int32_t offset = 1000 * reborn;
  std::vector<int32_t> tasks;
  for (int32_t task = 399'001; task <= 399'012; ++task) tasks.push_back(task + offset);
  tasks.push_back(302'000 + hero);           // raise the hero to level 100
  tasks.push_back(302'000 + hero + offset);  // evolve him 9 times more than for the rebirth before
  return tasks;
}

}  // namespace

// Returns the ids of the tasks for a hero's next rebirth. After the last one, nobody needs them.
std::vector<int32_t> RebirthTasks(int hero, int reborn, bool isIphone) {
  const bool isLater = reborn >= 1 && reborn < PartnerRebirth::last;
  return isLater ? TasksOfLaterRebirth(hero, reborn) : TasksOfFirstRebirth(hero, isIphone);
}
