#include "features/bosses/attack.h"

#include <algorithm>

#include "core/MessageManger.h"
#include "features/combat/Fights.h"
#include "player/CharacterData.h"
#include "ui/screen.h"

bool IsHindered(std::initializer_list<Obstacle> obstacles) {
  const auto first = std::ranges::find_if(obstacles, &Obstacle::isThere);
  if (first == obstacles.end()) return false;
  MessageManger::Show(first->toast);
  return true;
}

bool IsFreeForBoss() {
  return Fights::CheckCurrentFight(CombatManner::SelfBoss);
}

StartedFight AttackBoss(int bossID, std::initializer_list<Obstacle> obstacles, bool isWatched) {
  if (IsHindered(obstacles)) return StartedFight(false);
  const StartedFight fight = Fights::OnSelfBossBtnClick(bossID, 0);
  if (fight && isWatched) fight.Watch();
  return fight;
}

int MainLevel() {
  return Player().character01 ? Player().character01->lv : 0;
}
