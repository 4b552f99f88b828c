#include "rules/partnerrebirth.h"

std::vector<int32_t> RebirthTasks(int hero, int reborn, bool isIphone) {
  if (reborn < 1 || reborn >= PartnerRebirth::last)
    return {116001,       117001,   isIphone ? 114002 : 114001,
            1131000,      119301,   1131001,
            20241401,     20241201, 302000 + hero,
            301000 + hero};
  std::vector<int32_t> tasks;
  for (int task = 1; task <= 12; ++task) tasks.push_back(399'000 + 1000 * reborn + task);
  tasks.push_back(302'000 + hero);
  tasks.push_back(302'000 + 1000 * reborn + hero);
  return tasks;
}
