#include "config/calendar.h"
#include "config/shop.h"
#include "config/vip.h"
#include "core/TextManager.h"
#include "features/offers/offers.h"
#include "features/welfare/chests.h"
#include "ui/BaseUI.h"
#include "ui/ItemIcon.h"
#include "ui/MyLauncher.h"
#include "ui/RedDotRegister.h"
#include "ui/Rows.h"
#include "ui/Series.h"
#include "ui/screen.h"

namespace {

bool CanClaim(const GetTreasure* chest) {
  if (!chest || StateOf(*chest) != ChestState::Ready) return false;
  return chest->getTreaSureType != GetTreasureType::PiXiuFuFeiReward || Player().isZhanLing != 0;
}

// The rewards for a level of the battle pass. Each is a chest, or nullptr if there is none.
struct LevelRewards {
  const GetTreasure *free = nullptr, *paid = nullptr;
};

// Returns the chest for this level, which `shop` lists, or nullptr if the player doesn't have it.
const GetTreasure* ChestIn(const ShopData* shop, size_t level) {
  if (!shop || level >= shop->shopItemArray.size()) return nullptr;
  const GetTreasure* chest = Tables().getTreasure.Find(shop->shopItemArray[level]);
  return chest && StateOf(*chest) != ChestState::None ? chest : nullptr;
}

// Returns the season's rewards for each level. The paid ones are for buyers of the battle pass.
std::vector<LevelRewards> RewardsOfSeason() {
  const ZhanLingData* season = Tables().zhanlingData.Find(Player().zhanLingId);
  const ShopData* free = season ? Tables().shopData.Find(season->rewardShopID01) : nullptr;
  if (!free) return {};
  const ShopData* paid = Tables().shopData.Find(season->rewardShopID02);  // can be missing
  std::vector<LevelRewards> rewards;
  for (size_t level = 0; level < free->shopItemArray.size(); ++level)
    rewards.push_back({ChestIn(free, level), ChestIn(paid, level)});
  return rewards;
}

// Returns the ids of the chests that the player can claim now.
std::vector<int> Due() {
  std::vector<int> chests;
  for (const LevelRewards& rewards : RewardsOfSeason())
    for (const GetTreasure* chest : {rewards.free, rewards.paid})
      if (CanClaim(chest)) chests.push_back(chest->id);
  return chests;
}

// The icon of a level's free or paid reward in the battle pass.
class ZhanLingSetEquipIcon final : public Component {
 public:
  // Shows one reward of the battle pass, or an empty cell if there is none.
  void Show(const GetTreasure* chest) {
    ShowItem(chest);
    const bool isClaimed = chest && StateOf(*chest) == ChestState::Claimed;
    const bool isReached = isClaimed || CanClaim(chest);
    const ColorMySelf color = isReached ? ColorMySelf::Green : ColorMySelf::Dark;
    title.SetText(chest ? TextManager::SetColor(chest->desc, color) : "");
    hadGetText.SetText(isClaimed ? "已领取" : "");
    icon.Object().SetAlpha(isClaimed ? 0.3f : 1);
    maskBg.SetActive(chest && !isReached);
  }

 private:
  // Shows the first item in the chest, or an empty slot.
  void ShowItem(const GetTreasure* chest) {
    const bool isFull = chest && !chest->inventoryIDs.empty();
    const Inventory* item = isFull ? Tables().inventory.Find(chest->inventoryIDs[0]) : nullptr;
    if (item)
      icon.Show(*item);
    else
      icon.Clear();
  }

  ItemIcon icon{this, "equipIcon"};
  Image maskBg{this, "maskBg"};
  Label title{this, "title"};
  Label hadGetText{this, "hadGetText"};
};

// A row for a level of the battle pass, with its free and its paid reward.
class ReallyTaskRewardItemUI final : public Component {
 public:
  void SetInfo(const LevelRewards& shown) {
    rewards = shown;
    level.SetText(rewards.free ? std::to_string(rewards.free->value) : "");
    free->Show(rewards.free);
    paid->Show(rewards.paid);
    const auto isClaimed = [](const GetTreasure* chest) {
      return !chest || StateOf(*chest) == ChestState::Claimed;
    };
    const bool isDone = isClaimed(rewards.free) && isClaimed(rewards.paid);
    hadGetText.SetActive(isDone);
    getBtn.SetActive(!isDone);
    getBtn.SetText(IsDue() ? TextManager::SetColor("可领取", ColorMySelf::Green) : "未完成");
  }

 private:
  bool IsDue() const { return CanClaim(rewards.free) || CanClaim(rewards.paid); }
  void OnGetBtnClick() {
    for (const GetTreasure* chest : {rewards.free, rewards.paid})
      if (CanClaim(chest)) Model().CTosOpBoxOpen(chest->id).ShowMask();
  }

  Label level{this, "IconBg/Text"};
  Nested<ZhanLingSetEquipIcon> free{this, "EquipIcon01"};
  Nested<ZhanLingSetEquipIcon> paid{this, "EquipIcon02"};
  Label hadGetText{this, "hadGetText"};
  Button getBtn{this, "GetBtn", &ReallyTaskRewardItemUI::OnGetBtnClick, "",
                [this] { return IsDue() ? "" : notDue; }};

  LevelRewards rewards;
};

// The list of the battle pass rewards, where the player claims them.
class ZhanLingRewardPanel final : public BaseUI {
  void OnCreate() override {
    UpdateOn({PlayerChange::Chests, PropCouple::zhanLingLv, PropCouple::isZhanLing});
  }
  void OnUpdateShow(Any, Args) override {
    constexpr size_t perFrame = 9;
    if (claims.IsRunning()) return;
    rows.FillInSteps(RewardsOfSeason(), &ReallyTaskRewardItemUI::SetInfo, perFrame);
  }
  void OnButton_yijiangetBtnClick() {
    claims.Start([due = Due(), next = size_t{0}]() mutable -> std::optional<Request> {
      if (next == due.size()) return {};
      return Model().CTosOpBoxOpen(due[next++]).ShowWait();
    });
  }

  Rows<ReallyTaskRewardItemUI> rows{this, "list"};
  Button yijiangetBtn{this, "listBg/#yijiangetBtn",
                      &ZhanLingRewardPanel::OnButton_yijiangetBtnClick, "一键领取",
                      [] { return Due().empty() ? "当前没有可领取的奖励" : ""; }};
  Series claims{this, [this] { BaseUI::UpdateShow(); }};
};

bool IsAnyDue() {
  const ZhanLingData* season = Tables().zhanlingData.Find(Player().zhanLingId);
  return season && (IsAnyReadyInShop(season->rewardShopID01) ||
                    (Player().isZhanLing && IsAnyReadyInShop(season->rewardShopID02)));
}

}  // namespace

void RegisterPassRewards() {
  RedDotRegister::Add(1, IsAnyDue);
  MyLauncher::Add<ZhanLingRewardPanel>("ZhanLingRewardPanel", "古卷奖励");
}
