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

template <GetTreasureType type>
Chests ChestsOfType() {
  return ChestsOf([](const GetTreasure& chest) { return chest.getTreaSureType == type; });
}
constexpr auto RechargeChests = ChestsOfType<GetTreasureType::LeiJiZanzhuTreasure>;
constexpr auto ChestsOfToday = ChestsOfType<GetTreasureType::MeiriChongzhi>;

// Returns the next gifts for login days, as many as the page shows. Leaves out claimed and expired
// ones, and those for newcomers, which have a page of their own and ids after lastLoginGift.
Chests LoginChests() {
  constexpr size_t mostShown = 31;
  Chests chests = ChestsOf([](const GetTreasure& chest) {
    const bool isForLogin = chest.getTreaSureType == GetTreasureType::LoginTreasure;
    const bool isForNewcomers = chest.id > lastLoginGift;
    const int firstDay = chest.value;  // the login day from which on the player can claim the gift
    const bool hasExpired = firstDay + loginGiftLasts < Player().leijidengluDays;
    return isForLogin && !isForNewcomers && !hasExpired && StateOf(chest) != ChestState::Claimed;
  });
  chests.resize(std::min(chests.size(), mostShown));
  return chests;
}

Chests LevelChests() {
  Chests chests = ChestsOfType<GetTreasureType::LevelTreasure>();
  const Chests maps = ChestsOf([](const GetTreasure& chest) { return mapGifts.Contain(chest.id); });
  chests.insert(chests.end(), maps.begin(), maps.end());
  return chests;
}

Chests ClearChests() {
  constexpr int lastID = 7998;
  return ChestsOf([](const GetTreasure& chest) {
    return chest.getTreaSureType == GetTreasureType::MaxMapTreasure && chest.id <= lastID;
  });
}

// A panel with chests that the player can claim. `List` returns them, for example LoginChests.
template <Chests (*List)(), bool hasRepeatedGifts = false>
class ChestsPanel final : public Panel {
 public:
  void Show() override {
    Panel::Show();
    GoToReady(rows);
  }
  // Lists the chests, or says that there are none. On the page for payments, two gifts that can be
  // claimed repeatedly follow the last chest, if there is one and the player has paid enough.
  void UpdateShow() override {
    const Chests chests = List();
    // The list has two kinds of rows, chests and repeated gifts, so each fills its row itself.
    std::vector<std::function<void(GetTreasureItemUI&)>> fills;
    for (const GetTreasure* chest : chests)
      fills.emplace_back([chest](GetTreasureItemUI& row) { row.SetItemData(*chest); });
    const int yuanPaid = Player().chongzhizuanshi / stonesPerYuan;
    if (hasRepeatedGifts && !chests.empty() && yuanPaid >= RechargePacks::repeatedFrom)
      for (const RepeatedGift gift : {RepeatedGift::Thousand, RepeatedGift::TenThousand})
        fills.emplace_back([gift](GetTreasureItemUI& row) { row.SetItemData(gift); });
    rows.Fill(fills, [](GetTreasureItemUI& row, const auto& fill) { fill(row); });
    noneText.SetActive(chests.empty());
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
  ItemIcon icon{this, "icon", [this] {
                  if (kind) ToolManager::ShowInventoryCfg(kind->id);
                }};
  Label name{this, "name"};
  const Inventory* kind = nullptr;
};

class FirstRechargePanel final : public Panel {
 public:
  // Shows the gift for the player's first payment.
  void UpdateShow() override {
    const GetTreasure* chest = Tables().getTreasure.Find(firstRechargeChest);
    if (!chest) return;
    desc.SetText(chest->desc);
    items.Fill(Counted(chest->inventoryIDs, chest->inventoryNums), &ChestItem::Set);
    shouchongBtn.SetText(StateOf(*chest) == ChestState::Claimed ? "已领取" : "领取");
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
  // Lists the chests of this type in the offline version of the game, which alone uses this panel.
  void UpdatePanel(GetTreasureType shown) {
    type = shown;
    PlayerInfoManager& offline = PlayerInfoManager::Instance();
    Chests chests;
    for (const auto& [id, state] : offline.getTreasureItemList) {
      // A chest's type can differ between the versions. All else is shown as in the online one.
      const GetTreasure* offlineChest = offline.getTreasure.Find(id);
      const bool isOfType = offlineChest && offlineChest->getTreaSureType == type;
      const GetTreasure* chest = Tables().getTreasure.Find(id);
      if (isOfType && chest) chests.push_back(chest);
    }
    rows.Fill(chests,
              [](GetTreasureItemUI& line, const GetTreasure* chest) { line.SetItemData(*chest); });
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
