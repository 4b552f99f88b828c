#include "rules/partnerrebirth.h"

// Returns the ids of the tasks that a hero must complete before his next rebirth.
std::vector<int32_t> RebirthTasks(int hero, int reborn, bool isIphone) {
  // The ids of tasks that are about one hero end with his id.
  const int32_t raiseHero = 302'000 + hero, evolveHero = 301'000 + hero;
  // The first rebirth takes achievements. (After the last rebirth, nobody needs the list.)
  if (reborn < 1 || reborn >= PartnerRebirth::last)
    return {116001,                      // level 5
            117001,                      // the fifth stage of the first realm
            isIphone ? 114002 : 114001,  // on servers for iPhones 20 fights against bosses, else 5
            1131000,                     // sign in on 7 days
            119301,                      // forge 200 pieces of equipment
            1131001,                     // 100,000 points of cultivation
            20241401,                    // 1000 points of chivalry
            20241201,                    // 100,000 points of knowledge
            raiseHero,
            evolveHero};
  constexpr int32_t firstTask = 399'001, perRebirth = 1000, count = 12;
  std::vector<int32_t> tasks;
  for (int32_t i = 0; i < count; ++i) tasks.push_back(firstTask + perRebirth * reborn + i);
  tasks.push_back(raiseHero);
  tasks.push_back(raiseHero + perRebirth * reborn);
  return tasks;
}
