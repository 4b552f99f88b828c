/*
 * Finds what keeps the player from acting and starts fights against bosses; the first obstacle
 * that applies wins, so callers' order decides which toast appears.
 */
#include "features/bosses/attack.h"

#include <algorithm>

#include "core/MessageManger.h"
#include "features/combat/Fights.h"
#include "player/CharacterData.h"
#include "ui/screen.h"

std::string FirstOf(std::initializer_list<Obstacle> obstacles) {
  const auto first = std::ranges::find_if(obstacles, &Obstacle::isThere);
  return first == obstacles.end() ? "" : first->toast;
}

bool IsHindered(std::initializer_list<Obstacle> obstacles) {
  // An obstacle that applies with an empty toast counts as no hindrance and masks those after it.
  const std::string why = FirstOf(obstacles);
  if (!why.empty()) MessageManger::Show(why);
  return !why.empty();
}

bool IsFreeForBoss() {
  return Fights::CheckCurrentFight(CombatManner::SelfBoss);
}

StartedFight AttackBoss(int bossID, bool isWatched) {
  const StartedFight fight = Fights::OnSelfBossBtnClick(bossID, /*menpaiID=*/0);
  if (fight && isWatched) fight.Watch();
  return fight;
}

int MainLevel() {
  return Player().character01 ? Player().character01->lv : 0;
}
