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

// The panel of three shops: the treasure pavilion (jubaoge) and two pawnshops.
class JuBaogePanel final : public BaseUI {
  void OnCreate() override { UpdateOn({PlayerChange::Bag}); }
  void OnShow(Any page, Any, Args) override;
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

std::vector<const ShopItemData*> PawnedGear() {
  std::vector<const ShopItemData*> offers = OffersOf(162);
  const auto& counters = Player().shopBuyTimesData();
  std::erase_if(offers, [&](const ShopItemData* offer) {
    const auto pawned = counters.find(offer->relatedID);
    return pawned == counters.end() || pawned->second->buyTimes < 1;
  });
  return offers;
}

void JuBaogePanel::OnShow(Any page, Any, Args) {
  ShowPage(Param<int>(page, index));
}

void JuBaogePanel::ShowPage(int page) {
  if (page >= Pavilion && page <= GearBack) index = page;
  if (index >= Pawning) menuBtnList.Choose(index - Pawning);
  for (const Group* list : std::initializer_list<const Group*>{&goods, &pawned, &returned})
    list->ScrollToTop();
  OnUpdateShow({}, {});
}

void JuBaogePanel::OnUpdateShow(Any, Args) {
  title.SetText(index == Pavilion ? "聚宝阁" : index == Souls ? "灵魂当铺" : "");
  menu.SetActive(index >= Pawning);
  goods.SetActive(index < Pawning);
  pawned.SetActive(index == Pawning);
  returned.SetActive(index > Pawning);
  if (index < Pawning) goods.Fill(OffersOf(index == Pavilion ? 101 : 102), &ShopItemUI::SetInfo);
  if (index == Pawning) pawned.Fill(OffersOf(108), &DiangdangItemUI::SetItemData);
  if (index > Pawning) {
    std::vector<const ShopItemData*> offers = PawnedGear();
    if (index == BuyBack) {
      const auto others = OffersOf(124);
      offers.insert(offers.begin(), others.begin(), others.end());
    }
    returned.Fill(offers, &ShuHuiItemUI::SetItemData);
  }
  noneText.SetActive(index == GearBack && returned.Count() == 0);
}

}  // namespace

void RegisterJuBaoge() {
  MyLauncher::Add<JuBaogePanel>("JubaogePanel", "聚宝阁");
}
