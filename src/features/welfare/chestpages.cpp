// The panels where the player claims chests, for example for login days or levels.

#include "config/counted.h"
#include "config/item.h"
#include "config/vip.h"
#include "core/TextManager.h"
#include "features/welfare/GetTreasureItemUI.h"
#include "features/welfare/chests.h"
#include "features/welfare/welfare.h"
#include "player/itemtexts.h"
#include "protocol/enums.h"
#include "rules/chests.h"
#include "rules/rechargepacks.h"
#include "spare/localdb/PlayerInfoManager.h"
#include "ui/ItemIcon.h"
#include "ui/Rows.h"
#include "ui/SinglePanel.h"
#include "ui/screen.h"

using namespace GameServerMessage;

namespace {

using Chests = std::vector<const GetTreasure*>;

Chests ChestsOfType(GetTreasureType type) {
  return ChestsOf([type](const GetTreasure& chest) { return chest.getTreaSureType == type; });
}

// Returns the next gifts for login days, as many as the page shows. Claimed and expired gifts are
// left out.
Chests LoginChests() {
  constexpr size_t mostShown = 31;
  Chests chests = ChestsOf([](const GetTreasure& chest) {
    const bool isForLogin =
        chest.getTreaSureType == GetTreasureType::LoginTreasure && chest.id <= lastLoginGift;
    const bool hasExpired = chest.value + loginGiftLasts < Player().leijidengluDays;
    return isForLogin && !hasExpired && StateOf(chest) != ChestState::Claimed;
  });
  chests.resize(std::min(chests.size(), mostShown));
  return chests;
}

Chests LevelChests() {
  Chests chests = ChestsOfType(GetTreasureType::LevelTreasure);
  const Chests maps = ChestsOf([](const GetTreasure& chest) { return mapGifts.Contain(chest.id); });
  chests.insert(chests.end(), maps.begin(), maps.end());
  return chests;
}

Chests RechargeChests() {
  return ChestsOfType(GetTreasureType::LeiJiZanzhuTreasure);
}

Chests ChestsOfToday() {
  return ChestsOfType(GetTreasureType::MeiriChongzhi);
}

Chests ClearChests() {
  constexpr int lastID = 7998;
  return ChestsOf([](const GetTreasure& chest) {
    return chest.getTreaSureType == GetTreasureType::MaxMapTreasure && chest.id <= lastID;
  });
}

// A panel with chests that the player can claim. `List` returns them, for example LoginChests. The
// page for payments also has gifts that a player who has paid much gets again and again.
template <Chests (*List)(), bool hasRepeatedGifts = false>
class ChestsPanel final : public Panel {
 public:
  void Show() override {
    Panel::Show();
    GoToReady(rows);
  }
  // Lists the chests of this page, and then its repeated gifts if the player has paid enough.
  void UpdateShow() override {
    // The list has two kinds of rows, chests and repeated gifts, so each fills its row itself.
    std::vector<std::function<void(GetTreasureItemUI&)>> fills;
    for (const GetTreasure* chest : List())
      fills.emplace_back([chest](GetTreasureItemUI& row) { row.SetItemData(*chest); });
    const bool hasPaidMuch = Player().chongzhizuanshi / stonesPerYuan >= RechargePacks::much;
    if (hasRepeatedGifts && hasPaidMuch && !fills.empty())
      for (const RepeatedGift gift : {RepeatedGift::Thousand, RepeatedGift::TenThousand})
        fills.emplace_back([gift](GetTreasureItemUI& row) { row.SetItemData(gift); });
    rows.Fill(fills, [](GetTreasureItemUI& row, const auto& fill) { fill(row); });
    noneText.SetActive(fills.empty());
  }

 private:
  void OnCreate() override {
    UpdateOn({PlayerChange::Chests, PlayerChange::Level, VQPROPTYPE_LEIJIDENGLUDAYS,
              VQPROPTYPE_CHONGZHIZUANSHI, VQPROPTYPE_CHONGZHIZUANSHIDAILY, VQPROPTYPE_MAXMAPID,
              PropCouple::lingqu1000times, PropCouple::lingqu10000times});
  }

  Rows<GetTreasureItemUI> rows{this, "list"};
  Label noneText{this, "noneText"};
};

// A cell with an item from the chest for the first top-up (payment of real money).
class ChestItem final : public Component {
 public:
  void Set(const std::pair<int32_t, int32_t>& counted) {
    kind = Tables().inventory.Find(counted.first);
    if (!kind) return icon.Clear();
    icon.Show(*kind, counted.second);
    name.SetText(TextManager::SetQualityColor(kind->name, kind->quality));
  }

 private:
  void OnIconClick() {
    if (kind) ToolManager::ShowInventoryCfg(kind->id);
  }

  ItemIcon icon{this, "icon", &ChestItem::OnIconClick};
  Label name{this, "name"};
  const Inventory* kind = nullptr;
};

class FirstRechargePanel final : public Panel {
 public:
  // Shows the gift for the player's first payment.
  void UpdateShow() override {
    const GetTreasure* chest = Tables().getTreasure.Find(firstRechargeChest);
    if (!chest) return;
    const bool isClaimed = StateOf(*chest) == ChestState::Claimed;
    desc.SetText(chest->desc);
    items.Fill(Counted(chest->inventoryIDs, chest->inventoryNums), &ChestItem::Set);
    shouchongBtn.SetText(isClaimed ? "已领取" : "领取");
  }

 private:
  void OnCreate() override { UpdateOn({PlayerChange::Chests}); }
  static std::string WhyClosed() {
    const GetTreasure* chest = Tables().getTreasure.Find(firstRechargeChest);
    const ChestState state = chest ? StateOf(*chest) : ChestState::None;
    if (state == ChestState::Claimed) return "已经领取过首充奖励！";
    return state == ChestState::Ready ? "" : notDue;
  }

  Label desc{this, "desc"};
  Rows<ChestItem> items{this, "items", 4};
  Button shouchongBtn{this, "shouchongBtn",
                      [] { ClaimChest(Tables().getTreasure[firstRechargeChest]); }, "领取",
                      WhyClosed};
};

// The chests of the offline version of the game (src/spare/localdb). Nothing opens this panel.
class TreasurePanel final : public SinglePanel<TreasurePanel> {
 public:
  void UpdateShow() override { UpdatePanel(type); }
  // Lists the player's chests of this type.
  void UpdatePanel(GetTreasureType shown) {
    type = shown;
    // The offline version has its own table of chests, which says what type a chest has. But the
    // rows of this panel can only show chests of the usual table.
    PlayerInfoManager& offline = PlayerInfoManager::Instance();
    Chests chests;
    for (const auto& [id, state] : offline.getTreasureItemList) {
      const GetTreasure* chestOffline = offline.getTreasure.Find(id);
      const GetTreasure* chest = Tables().getTreasure.Find(id);
      if (chest && chestOffline && chestOffline->getTreaSureType == type) chests.push_back(chest);
    }
    rows.Fill(chests,
              [](GetTreasureItemUI& row, const GetTreasure* chest) { row.SetItemData(*chest); });
  }

 private:
  void OnCreate() override {
    UpdateOn({PlayerChange::Chests, PlayerChange::Level, VQPROPTYPE_LEIJIDENGLUDAYS});
  }

  Button levelBtn{this, "levelBtn", [this] { UpdatePanel(GetTreasureType::LevelTreasure); },
                  "等级"};
  Button dengluBtn{this, "dengluBtn", [this] { UpdatePanel(GetTreasureType::LoginTreasure); },
                   "登录"};
  Rows<GetTreasureItemUI> rows{this, "list"};
  GetTreasureType type = GetTreasureType::LevelTreasure;
};

}  // namespace

// Registers the pages with chests. Most of them have the same template, ChestsPanel.
void RegisterChests() {
  MyLauncher::Add<ChestsPanel<LoginChests>>("shop01", "登录奖励").LooksLike("ChestsPanel");
  MyLauncher::Add<ChestsPanel<LevelChests>>("shop02", "等级奖励").LooksLike("ChestsPanel");
  MyLauncher::Add<ChestsPanel<ChestsOfToday>>("meiriChongzhi", "每日充值").LooksLike("ChestsPanel");
  using ChestsForPayments = ChestsPanel<RechargeChests, /*hasRepeatedGifts=*/true>;
  MyLauncher::Add<ChestsForPayments>("shopleijizanzhu", "累计充值").LooksLike("ChestsPanel");
  MyLauncher::Add<FirstRechargePanel>("shouchongPanel", "首充礼包");
  MyLauncher::Add<ChestsPanel<ClearChests>>("TongGuanRwardPanel", "通关奖励");
  MyLauncher::Add<TreasurePanel>("TreasurePanel", "宝箱");
}
