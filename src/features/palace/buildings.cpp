// Upgrades and demolishes the buildings of the player's palace.

#include "config/home.h"
#include "features/palace/grounds.h"
#include "player/records/palacerecords.h"
#include "protocol/operations.h"
#include "ui/Cost.h"
#include "ui/SureDialoguePanel.h"
#include "ui/screen.h"

namespace {

Cost PriceOf(const JIanZaoData& level) {
  return Cost().Items(level.ids, level.nums).Diamond(level.diamond);
}

}  // namespace

// Returns why the building can't rise by a level, or "". It keeps the anima that it already uses.
std::string JianZaoInfo::WhyNotRaised() const {
  if (Grounds::AreVisited()) return Grounds::AsGuest();
  const JIanZaoData& now = GetNewData();
  const JIanZaoData* next = GetNextData();
  if (!next) return "等级上限，无法升级";
  if (Player().daochangAnima + now.animaValue < next->animaValue) return "灵气不足";
  return PriceOf(*next).Lack();
}

// The player confirms the price of high levels, and of buildings whose page doesn't show the price.
void JianZaoInfo::UpVerify() const {
  constexpr int lastCheapLevel = 5;
  if (const std::string why = WhyNotRaised(); !why.empty()) return MessageManger::Show(why);
  const JIanZaoData* next = GetNextData();
  const auto raise = [id = id] {
    Model().CtosBuildingOP(BuildingOp::Raise, id, /*actorID=*/0, {}).ShowMask();
  };
  const bool isPriceShown = id != Building::Immortals;
  if (next->lv > lastCheapLevel || !isPriceShown)
    return PriceOf(*next).Ask("建筑升级", "升级" + next->name, {&Model(), raise});
  raise();
}

// Asks whether to pull the building down. `action` runs as soon as the player has agreed.
void JianZaoInfo::DeleInfo(Callback<> action) const {
  SureDialoguePanel::Show(
      "建筑拆除", "是否真的确定要拆除该建筑，您只能获得少量材料返还，并且建筑收益不会领取",
      {&Model(), [id = id, action] {
         Model().CtosBuildingOP(BuildingOp::PullDown, id, /*actorID=*/0, {}).ShowMask();
         action();
       }});
}
