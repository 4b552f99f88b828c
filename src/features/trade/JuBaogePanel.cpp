#include "config/guide.h"
#include "config/shop.h"
#include "features/trade/pawnitems.h"
#include "features/trade/trade.h"
#include "ui/BaseUI.h"
#include "ui/HelpPanel.h"
#include "ui/Rows.h"
#include "ui/ShopItemUI.h"
#include "ui/offers.h"
#include "ui/screen.h"

namespace {

enum Page { Pavilion = 1, Souls, Pawning, BuyBack, GearBack };

// The ids of the shops on these pages.
enum Shop { PavilionShop = 101, SoulShop, PawnShop = 108, BuyBackShop = 124, GearBackShop = 162 };

// The panel of three shops: the treasure pavilion (jubaoge) and two pawnshops.
class JuBaogePanel final : public BaseUI {
  void OnCreate() override { UpdateOn({PlayerChange::Bag}); }
  void OnShow(Any page, Any, Args) override { ShowPage(Param<int>(page, index)); }
  void OnUpdateShow(Any, Args) override;
  void OnListItemClick(int tab) { ShowPage(Pawning + tab); }
  void ShowPage(int page);

  Label title{this, "title"};
  Group menu{this, "menu"};
  Choice menuBtnList{this,
                     {{"menu/Btn01", "典当"}, {"menu/Btn02", "赎回"}, {"menu/Btn03", "装备回购"}},
                     &JuBaogePanel::OnListItemClick};
  Rows<ShopItemUI> goods{this, "goods"};
  Rows<DiangdangItemUI> pawned{this, "pawned"};
  Rows<ShuHuiItemUI> returned{this, "returned"};
  Label noneText{this, "noneText"};
  Button helpBtn{
      this, "menu/helpBtn",
      [] { HelpPanel::Instance().Show("典当行", "diandanghang", HelpTextLoadType::HelpTextPath); },
      "?"};

  int index = Pavilion;
};

// Returns the equipment that the player has pawned and can get back.
std::vector<const ShopItemData*> PawnedGear() {
  std::vector<const ShopItemData*> offers = OffersOf(GearBackShop);
  std::erase_if(offers, [](const ShopItemData* offer) { return TimesPawned(*offer) < 1; });
  return offers;
}

void JuBaogePanel::ShowPage(int page) {
  if (page >= Pavilion && page <= GearBack) index = page;
  if (index >= Pawning) menuBtnList.Choose(index - Pawning);
  for (const Group* list : std::initializer_list<const Group*>{&goods, &pawned, &returned})
    list->ScrollToTop();
  OnUpdateShow({}, {});
}

// This panel has pages for two shops and for the pawnshop. `index` says which one is shown.
void JuBaogePanel::OnUpdateShow(Any, Args) {
  const bool isPawnshop = index >= Pawning;  // the last three pages
  title.SetText(index == Pavilion ? "聚宝阁" : "灵魂当铺");
  title.SetActive(!isPawnshop);  // its tabs are at the same place
  menu.SetActive(isPawnshop);
  goods.SetActive(!isPawnshop);
  pawned.SetActive(index == Pawning);
  returned.SetActive(index == BuyBack || index == GearBack);
  noneText.SetActive(index == GearBack && PawnedGear().empty());
  switch (index) {
    case Pavilion:
      return goods.Fill(OffersOf(PavilionShop), &ShopItemUI::SetInfo);
    case Souls:
      return goods.Fill(OffersOf(SoulShop), &ShopItemUI::SetInfo);
    case Pawning:
      return pawned.Fill(OffersOf(PawnShop), &DiangdangItemUI::SetItemData);
    case BuyBack: {
      std::vector<const ShopItemData*> offers = OffersOf(BuyBackShop);
      std::ranges::copy(PawnedGear(), std::back_inserter(offers));
      return returned.Fill(offers, &ShuHuiItemUI::SetItemData);
    }
    case GearBack:
      return returned.Fill(PawnedGear(), &ShuHuiItemUI::SetItemData);
  }
}

}  // namespace

void RegisterJuBaoge() {
  MyLauncher::Add<JuBaogePanel>("JubaogePanel", "聚宝阁");
}
