// The red dots of rewards and gifts whose screens have no rules of their own yet.

#include "config/shop.h"
#include "config/taskrows.h"
#include "config/vip.h"
#include "features/mainscreen/mainscreen.h"
#include "features/welfare/chests.h"
#include "player/CharacterData.h"
#include "protocol/ruins.h"
#include "protocol/task.h"
#include "ui/RedDotRegister.h"
#include "ui/screen.h"

namespace {

// Looked up anew on each call, so a change of zhanLingId takes effect at once. The result is
// nullptr when the table has no such row, which both callers check.
const ZhanLingData* BattlePass() {
  return Tables().zhanlingData.Find(Player().zhanLingId);
}

// The second shop counts only while isZhanLing is set, so its rewards alone give no dot to other
// players.
bool HasPassReward() {
  const ZhanLingData* pass = BattlePass();
  return pass && (IsAnyReadyInShop(pass->rewardShopID01) ||
                  (Player().isZhanLing && IsAnyReadyInShop(pass->rewardShopID02)));
}

bool HasPassTask() {
  const ZhanLingData* pass = BattlePass();
  // Level 44 is the last one at which finished tasks give a dot.
  if (!pass || Player().zhanLingLv > 44) return false;
  // A task that the player has no record of counts as unfinished.
  const auto isFinished = [](int id) {
    const auto task = Player().taskItemDic.find(id);
    return task != Player().taskItemDic.end() &&
           task->second->step == GameServerMessage::VQTASKSTATUS_FINISH;
  };
  return std::ranges::any_of(pass->taskIDs01, isFinished) ||
         std::ranges::any_of(pass->taskIDs02, isFinished);
}

struct Rule {
  int key;
  bool (*isDue)();
};

// The lambdas capture nothing, which lets them convert to the plain function pointer in Rule.
const Rule rules[] = {
    {1, HasPassReward},
    {2, HasPassTask},
    {6, [] { return Player().yuekaLeftRewardTimes >= 1; }},
    {7, [] { return Player().xianyuanKaFlag == 1 && Player().XianYuanRewardFlag != 1; }},
};

}  // namespace

void AddRedDots() {
  for (const Rule& rule : rules) RedDotRegister::Add(rule.key, rule.isDue);
}
