/*
 * Lets the player turn a ring of costumes, look at the one in front and exchange points for it. A
 * refresh fills the heads from the costume table, and the ring reports the head in front to
 * Choose, which keeps its costume in chosen. The frame, the portrait, the price and the purchase
 * follow that one pointer. A click on the portrait checks the offer and asks the player before
 * BuyPanel opens.
 */
#include "config/home.h"
#include "config/item.h"
#include "config/shop.h"
#include "core/MessageManger.h"
#include "features/cultivation/Portrait.h"
#include "features/offers/offers.h"
#include "features/offers/paidoffer.h"
#include "player/records/dress.h"
#include "player/state/Find.h"
#include "rules/quality.h"
#include "ui/BaseUI.h"
#include "ui/BuyPanel.h"
#include "ui/Rows.h"
#include "ui/SureDialoguePanel.h"
#include "ui/UIDragPanel.h"
#include "ui/offers.h"
#include "ui/screen.h"

namespace {

// Gives null if the player doesn't own the costume, so callers test the result before they read
// isActive.
Shared<ShizhuangItem> OwnCostume(const XianYiData& garment) {
  return Find(Player().shizhuangItem, garment._shizhuangID);
}

// A costume in the ring from which the player chooses. The chosen one has a frame.
class XianYiItemUI final : public Component {
 public:
  void SetInfo(const XianYiData* shown) {
    garment = shown;
    const ShizhuangData* row = Tables().shizhuangData.Find(garment->_shizhuangID);
    icon.SetItem(row ? row->name : "", Quality::Orange);
    const auto owned = OwnCostume(*garment);
    mask.SetActive(owned && !owned->isActive);  // he has it, but must still activate it
    // A refilled row loses its frame here, so the panel has to call MarkChosenHead after it fills
    // the heads.
    OpenHideKuang(false);
  }
  void OpenHideKuang(bool isChosen) { kuang.SetActive(isChosen); }
  const XianYiData* Garment() const { return garment; }

 private:
  Image icon{this, "icon"};
  Image mask{this, "mask"};
  Image kuang{this, "kuang"};

  const XianYiData* garment = nullptr;
};

// The shop where the player buys costumes with points.
class XianYiFangPanel final : public BaseUI {
  void OnCreate() override {
    UpdateOn({PlayerChange::Title});
    ring->UIDragCall.Add({this, &XianYiFangPanel::Choose});
  }
  void OnShow(Any param1, Any param2, Args args) override {
    BaseUI::OnShow(param1, param2, args);
    std::vector<SceneObject*> places;
    // Collected after the base call, so that the ring gets the rows as they stand then.
    for (size_t i = 0; i < heads.Count(); ++i) places.push_back(&heads[i].Object());
    ring->Init(places);
  }
  void OnUpdateShow(Any, Args) override {
    std::vector<const XianYiData*> garments;
    for (const auto [id, row] : Tables().xianYiData) garments.push_back(row);
    heads.Fill(garments, &XianYiItemUI::SetInfo);
    MarkChosenHead();
  }
  // Only turns the ring. The choice itself is made in Choose, which OnCreate adds to UIDragCall.
  void OnHeadClick(int index) { ring->SetRect(heads[static_cast<size_t>(index)].Object()); }

  void MarkChosenHead() {
    // Comparing pointers is enough, because both sides point to rows of the same table. While
    // chosen is null, no filled head gets a frame.
    for (size_t i = 0; i < heads.Count(); ++i) heads[i].OpenHideKuang(heads[i].Garment() == chosen);
  }
  // Shows the costume that the player has turned to the front of the ring, and its price.
  void Choose(SceneObject& head) {
    for (size_t i = 0; i < heads.Count(); ++i)
      if (&heads[i].Object() == &head) chosen = heads[i].Garment();
    MarkChosenHead();
    if (!chosen) return;
    const ShizhuangData* row = Tables().shizhuangData.Find(chosen->_shizhuangID);
    const ShopItemData* offer = Tables().shopItemData.Find(chosen->_shopItemId);
    portrait->Show(chosen->_shizhuangID, Player().sexIndex);
    name.SetText(row ? row->name : "");
    price.SetText(offer ? fmt::format("积分x{}", offer->price) : "积分商店有售");
  }

  // Asks the player whether he wants to buy the costume in the large picture.
  void OnButtonIconClick() {
    if (!chosen) return;
    const ShopItemData* offer = Tables().shopItemData.Find(chosen->_shopItemId);
    if (!offer) return MessageManger::Show("无法兑换，请在积分商城处购买");
    const auto owned = OwnCostume(*chosen);
    if (owned && owned->isActive) return MessageManger::Show("时装已激活，无法多次购买");
    // CanPay is asked only if MayStillBuy agrees. If either refuses, the question doesn't appear.
    if (!MayStillBuy(*offer) || !OfferPrice(*offer).CanPay()) return;
    // The lambda keeps the offer and not chosen, so the answer still applies to the costume in the
    // question if the ring turns meanwhile.
    SureDialoguePanel::Show("仙衣兑换",
                            fmt::format("是否愿意花费积分x{}兑换{}？", offer->price, offer->name),
                            {this, [offer] { BuyPanel::Show(*offer); }});
  }

  Label name{this, "name"};
  Label price{this, "price"};
  Nested<Portrait> portrait{this, "#icon"};
  Button iconBtn{this, "#icon", &XianYiFangPanel::OnButtonIconClick};
  Nested<UIDragPanel> ring{this, "Parent"};
  Rows<XianYiItemUI> heads{this, "Parent", &XianYiFangPanel::OnHeadClick};

  const XianYiData* chosen = nullptr;
};

}  // namespace

void RegisterGarments() {
  MyLauncher::Add<XianYiFangPanel>("XianYiFangPanel", "仙衣坊");
}
