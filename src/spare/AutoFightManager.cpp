#include "spare/AutoFightManager.h"

#include "config/boss.h"
#include "core/MessageManger.h"
#include "engine/Log.h"
#include "features/bosses/bosses.h"
#include "features/bosses/bossrow.h"
#include "features/combat/Fights.h"
#include "player/CharacterData.h"
#include "player/records/dungeonrecords.h"
#include "protocol/operations.h"
#include "ui/screen.h"

bool AutoFightManager::IsFree() {
  return Fights::CheckCurrentFight(CombatManner::SelfBoss, false);
}

bool AutoFightManager::AddYewaiBossID(int bossID) {
  if (std::ranges::count(chosenAutoFightYewaibossIDs, bossID) > 0) return false;
  chosenAutoFightYewaibossIDs.push_back(bossID);
  timer = 1;  // the next frame calls Tick
  return true;
}

bool AutoFightManager::DelYewaiBossID(int bossID) {
  if (std::erase(chosenAutoFightYewaibossIDs, bossID) == 0) return false;
  timer = 1;
  return true;
}

void AutoFightManager::OnFrame(float seconds) {
  timer += seconds;
  if (timer < 1) return;
  timer = 0;
  Tick();
}

// Called every second. Fights the chosen field bosses for the player when the pause after his last
// fight is over. Every fifth time it only asks the server for news about these bosses.
void AutoFightManager::Tick() {
  constexpr int ticksBetweenNews = 5;
  if (chosenAutoFightYewaibossIDs.empty() || !IsFree()) return;
  const int secondsOfPause = Player().GetLengQueLeftTime();
  Log::Info("lengQueTime:{}", secondsOfPause);
  if (secondsOfPause >= 1) return;
  // Despite this text, the bosses stay chosen, and the fights go on as soon as he can pay.
  const bool canPay = Player().yewaiBossAtkTimes > 0 || FieldCharms() > 0;
  if (!canPay) return MessageManger::Show("参与次数不足，无法挑战，自动挑战结束!");
  if (++updateTimer >= ticksBetweenNews) {
    updateTimer = 0;
    Model().CTosUpdateYeWaiBossInfo(BossesFor::Servant, chosenAutoFightYewaibossIDs);
    return;
  }
  for (const int id : chosenAutoFightYewaibossIDs) {
    if (id <= 0 || !IsFree() || !CanFight(id)) continue;
    Fights::OnSelfBossBtnClick(id, /*menpaiID=*/0).Watch();
    Log::Info("开始攻击{}", id);
  }
}

// Returns whether the boss is alive and fits the player. Some bosses need a realm (jingjie), and
// the others are for characters of certain levels.
bool AutoFightManager::CanFight(int bossID) {
  constexpr int levelRange = 30;
  const BossItem* boss = StateOfBoss(bossID);
  if (!boss || boss->leftHp <= 0) return false;
  Log::Info("leftHp:{}", boss->leftHp);
  const BossData& row = *boss->bossData;
  if (row.jingJieLv > 0) return Player().jingjieLevel >= row.jingJieLv;
  const int level = Player().character01 ? Player().character01->lv : 0;
  return level >= row.lv && level < row.lv + levelRange;
}
