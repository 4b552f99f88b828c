#include "features/welfare/newcomers.h"

#include "config/item.h"
#include "config/vip.h"
#include "core/Main.h"
#include "core/TextManager.h"
#include "core/ToolManager.h"
#include "rules/doublegain.h"
#include "ui/screen.h"

// Returns the item whose icon stands for a gift. This is the last one, since the first is mostly
// money. But all gifts of the page 冲刺 (sprint) end with the same item, so they have none.
static const Inventory* EmblemOf(const GetTreasure& gift) {
  if (sprintGifts.Contain(gift.id) || gift.inventoryIDs.empty()) return nullptr;
  return Tables().inventory.Find(gift.inventoryIDs.back());
}

// Shows a gift for new players. Those for realms have an icon of their own.
void ManagementReward::SetItemData(const GetTreasure* shown) {
  chest = shown;
  const bool isForRealm = chest->getTreaSureType == GetTreasureType::JingJieTreasure;
  const ChestState state = StateOf(*chest);
  const bool isReady = state == ChestState::Ready;
  title.SetText(chest->name);
  // The gifts of the page 冲刺 show a list of their items, and all others their own text.
  rewardDesc.SetText(sprintGifts.Contain(chest->id) ? chest->jointDesc : chest->desc);
  icon.Object().Parent()->SetActive(!isForRealm);
  if (const Inventory* item = EmblemOf(*chest))
    icon.SetItem(item->name, item->quality);
  else
    icon.SetPicture(PictureOf(*chest));
  jingjieIcon.SetActive(isForRealm);
  jingjieIcon.SetItem(chest->name, chest->iconQuality);
  rewardText.SetText(state == ChestState::Claimed ? "已领取" : "");
  receiveBtn.SetActive(state != ChestState::Claimed);
  receiveBtn.SetText(TextManager::SetColor(isReady ? "可领取" : "未达成",
                                           isReady ? ColorMySelf::Green : ColorMySelf::White));
}

std::string LoginDaysText() {
  return fmt::format("当前累计登录天数：{}天", Player().leijidengluDays);
}

namespace {

int Now() {
  return Main::_instance ? Main::_instance->GetGameServerTime() : 0;
}

}  // namespace

std::string DoubleGain::Effects() {
  if (IsServerYoung(Now(), Player().serverstarttime)) return "当前效果：\n1、经验加成 + 100%";
  return "当前效果：\n1、经验加成 + 100 %\n2、金钱加成 + 100 %\n"
         "3、爆率加成 + 100 %\n4、战斗修为 + 2";
}

std::string DoubleGain::TimeLeft(int mostDays) {
  constexpr int64_t day = 24 * 3600;
  const int days = DaysOfDoubleGain(Now(), Player().serverstarttime, Player().chushengTime);
  const int64_t end = Player().chushengTime + day * std::min(days, mostDays);
  const int64_t left = std::max<int64_t>(end - Now(), 0);
  return "剩余双倍时间：" + ToolManager::DaysHoursMinutes(left);
}
