// What the player does with his buildings, from any of their screens.

#include "config/home.h"
#include "features/palace/grounds.h"
#include "player/records/palacerecords.h"
#include "ui/Cost.h"
#include "ui/SureDialoguePanel.h"
#include "ui/screen.h"

namespace {

enum { Upgrade = 2, Demolish };

}  // namespace

void JianZaoInfo::UpVerify() const {
  constexpr int lastUnasked = 5;
  if (!Grounds::MayChange()) return;
  const JIanZaoData& now = GetNewData();
  if (now.lv >= now.MaxLv) return MessageManger::Show("等级上限，无法升级");
  const JIanZaoData* next = GetNextData();
  if (!next) return;
  if (Player().daochangAnima + now.animaValue < next->animaValue)
    return MessageManger::Show("灵气不足");
  const Cost cost = Cost().Items(next->ids, next->nums).Diamond(next->diamond);
  const auto ask = [id = id] { Model().CtosBuildingOP(Upgrade, id, 0, {}).ShowMask(); };
  const bool namesPrice = id != Hall::Immortals;  // on its page
  if (next->lv > lastUnasked || !namesPrice)
    return cost.Ask("建筑升级", "升级" + next->name, {&Model(), ask});
  if (cost.CanPay()) ask();
}

void JianZaoInfo::DeleInfo(Callback<> action) const {
  if (!Grounds::MayChange()) return;
  SureDialoguePanel::Show("建筑拆除",
                          "是否真的确定要拆除该建筑，您只能获得少量材料返还，并且建筑收益不会领取",
                          {&Model(), [id = id, action] {
                             Model().CtosBuildingOP(Demolish, id, 0, {}).ShowMask();
                             action();
                           }});
}
