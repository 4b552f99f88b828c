#include "rules/partnerrebirth.h"

// Returns the ids of the tasks that a hero must complete before his next rebirth.
std::vector<int32_t> RebirthTasks(int hero, int reborn, bool isIphone) {
  // The ids of tasks that are about one hero end with his id.
  const int32_t raiseHero = 302'000 + hero, evolveHero = 301'000 + hero;
  // The first rebirth takes achievements: for level, realm, bosses, signing in, forging,
  // cultivation, chivalry and knowledge. After the last rebirth, nobody needs the list.
  if (reborn < 1 || reborn >= PartnerRebirth::last)
    return {116001,    117001,   isIphone ? 114002 : 114001,
            1131000,   119301,   1131001,
            20241401,  20241201, raiseHero,
            evolveHero};
  constexpr int32_t firstTask = 399'001, perRebirth = 1000, count = 12;
  std::vector<int32_t> tasks;
  for (int32_t i = 0; i < count; ++i) tasks.push_back(firstTask + perRebirth * reborn + i);
  tasks.push_back(raiseHero);
  tasks.push_back(raiseHero + perRebirth * reborn);
  return tasks;
}
