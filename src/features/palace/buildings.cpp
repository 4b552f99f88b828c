// What the player does with his buildings, from any of their screens.

#include "config/home.h"
#include "player/records/palacerecords.h"
#include "ui/Cost.h"
#include "ui/SureDialoguePanel.h"
#include "ui/screen.h"

void JianZaoInfo::UpVerify() const {
  constexpr int upgrade = 2, lastUnasked = 5;
  if (GetNewData().lv >= GetNewData().MaxLv) return MessageManger::Show("等级上限，无法升级");
  const JIanZaoData* next = GetNextData();
  if (!next) return;
  // The place must bear the level after the next one as well.
  const JIanZaoData* after = Tables().jianzaodata.Find(next->NextID);
  if (Player().daochangAnima + next->animaValue < (after ? after : next)->animaValue)
    return MessageManger::Show("灵气不足");
  const Cost cost = Cost().Items(next->ids, next->nums).Diamond(next->diamond);
  if (!cost.CanPay()) return;
  const auto ask = [id = id] { Model().CtosBuildingOP(upgrade, id, 0, {}); };
  if (next->lv <= lastUnasked) return ask();
  SureDialoguePanel::Show("建筑升级", cost.Line(), {&Model(), ask});
}
