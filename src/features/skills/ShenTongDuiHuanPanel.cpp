/*
 * Lists skill books for sale in two tabs and sends a purchase to the server when the player
 * presses a row's button. Opening the panel selects the first tab, and the chosen tab decides
 * which offers fill the rows. Each row keeps a pointer to its offer, which its button reads later.
 * Changes to the bag or to purchases redraw the list.
 */
#include "config/item.h"
#include "config/shop.h"
#include "config/skill.h"
#include "core/TextManager.h"
#include "core/ToolManager.h"
#include "features/skills/skills.h"
#include "ui/BaseUI.h"
#include "ui/MyLauncher.h"
#include "ui/Rows.h"
#include "ui/offers.h"
#include "ui/screen.h"
#include "ui/uses.h"

namespace {

// Returns the skill that the offered book teaches, or nullptr if the offer is no such book.
const Skill* SkillIn(const ShopItemData& offer) {
  // Only the first item of an offer counts, so a book in second place is not found.
  const Inventory* book =
      offer.inventoryIDs.empty() ? nullptr : Tables().inventory.Find(offer.inventoryIDs[0]);
  return book ? Tables().skillData.Find(ValueOf(*book)) : nullptr;
}

// A row with a skill book that the player can buy, and the skill that it teaches.
class shentongDuiHuanItem final : public Component {
 public:
  void SetInfo(const ShopItemData* offer) {
    shopItemData = offer;
    icon.SetItem(offer->name, offer->iconQuality);
    nameText.SetText(TextManager::SetQualityColor(offer->name, offer->iconQuality));
    const Skill* skill = SkillIn(*offer);
    descText.SetText(skill ? skill->desc : offer->desc);
    // The first entry here takes precedence over `price`: with {30, 50} the row shows 30, whatever
    // `price` holds.
    const std::vector<int>& shards = offer->duihuaNumArray;
    const int price = shards.empty() ? offer->price : shards[0];
    costText.SetText("消耗：{}仙晶碎片", ToolManager::NumShow(price));
    const OfferLimit limit(*offer);
    limitText.SetText(limit.isLimited ? "可兑换：" + limit.Left() : "");
  }

 private:
  std::string WhyNoPurchase() const {
    if (!shopItemData) return "";
    // The limit comes before the price, so a player who lacks shards for a sold-out offer reads
    // that it is sold out.
    if (!OfferLimit(*shopItemData).MayBuy()) return WhySoldOut(*shopItemData);
    const OfferPrice price(*shopItemData);
    return price.owned < price.needed ? price.refusal : "";
  }

  Image icon{this, "icon"};
  Label nameText{this, "name"};
  Label descText{this, "desc"};
  Label costText{this, "cost"};
  Label limitText{this, "limit"};
  Button btn{this, "btn",
             [this] {
               if (!RefuseIfOwned(*shopItemData))
                 Model().CTosShopBuy(shopItemData->id, /*count=*/1, /*itemIndex=*/0).ShowMask();
             },
             "兑换", &shentongDuiHuanItem::WhyNoPurchase};

  // Not owned: the offer must outlive its use here, because the button reads it when clicked.
  const ShopItemData* shopItemData = nullptr;
};

// The shop where the player buys skill books with crystal shards.
class ShenTongDuiHuanPanel final : public BaseUI {
 private:
  void OnCreate() override { UpdateOn({PlayerChange::Bag, PlayerChange::Purchases}); }
  void OnShow(Any, Any, Args) override {
    tabs.Choose(0);
    OnTab();
  }
  // Scrolling stays out of OnUpdateShow, so a redraw after a purchase doesn't send the player back
  // to the top.
  void OnTab() {
    UpdateShow();
    listItems.ScrollToTop();
  }
  void OnUpdateShow(Any, Args) override {
    constexpr int ordinary = 146, rare = 145;
    suipianCount.SetText("仙晶:{}", Player().XianJingCount());
    listItems.Fill(OffersOf(tabs.Chosen() == 0 ? ordinary : rare), &shentongDuiHuanItem::SetInfo);
  }

  Label suipianCount{this, "suipianCount"};
  Choice tabs{this,
              {{"tabs/putongBtn", "普通神通"}, {"tabs/xiyouBtn", "珍稀神通"}},
              &ShenTongDuiHuanPanel::OnTab};
  Rows<shentongDuiHuanItem> listItems{this, "list"};
  Button closeBtn{this, "closeBtn", [this] { Hide(); }};
};

}  // namespace

void RegisterCrystalShop() {
  MyLauncher::Add<ShenTongDuiHuanPanel>("ShenTongDuiHuanPanel", "神通兑换");
}
