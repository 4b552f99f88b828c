#pragma once

#include "ui/ItemIcon.h"
#include "ui/SinglePanel.h"

class PackageInventoryInfo final : public SinglePanel<PackageInventoryInfo> {
 public:
  using SinglePanel::Show;
  void Show(const Shared<InventoryItem>& shown);
  void UpdateShow() override;

 private:
  using Action = void (PackageInventoryInfo::*)();
  // What a button does, and `why` it can't do so now. With an empty caption, the button is hidden.
  struct Offer {
    std::string caption;
    Action action = nullptr;
    std::string (PackageInventoryInfo::*why)() const = nullptr;
  };

  void OnCreate() override;
  void OntujingBtnClick();
  void Do(const Offer& offer);
  static void ShowOffer(const Button& button, const Offer& offer);
  std::string Description() const;
  void ChooseOffers();  // sets what the two main buttons do
  void ChooseOffersForMaterial();
  void ChooseOffersForCard();

  // --- Why an action can't be done now, or an empty text ---
  std::string WhyNot(const Offer& offer) const;
  std::string WhyNoTakingApart() const;
  std::string WhyNoMerging() const;
  std::string WhyNoUpgrade() const;
  std::string WhyNoLearning() const;
  std::string WhyNoUse() const;
  std::string WhyNoSwallowing() const;
  std::string WhyNoUnsealing() const;
  std::string WhyNoActivation() const;

  // --- What the buttons do ---
  void UseOne() { OnUseBtnClick(true); }
  void UseAll() { OnUseBtnClick(false); }
  static bool IsUsedOneByOne(const Inventory& row);
  void OnUseBtnClick(bool isSingleUse);
  void UseCardOrPill(bool isSingleUse);
  void UseStack();
  bool DoSpecialUse();
  void UsePills(int count);
  void Compose();
  void OnSkillUseBtnClick();
  void ActivatePartner();
  void Unseal();
  void OnDuiHuanBtnClick();
  void OnSellBtnClick();
  void OnFenjieBtnClick();
  void OnFenjieSliderBtnClick();
  void OnLinghunshiFenjieBtnClick();
  void OnLingPoFenjieBtnClick();
  void OnSKillBooksFenJieBtnClick();
  void OnMoJuFenJie();
  void OnElixir();
  void AskFenJie(const std::string& title, const std::string& text,
                 const std::string& methodName = "LinghunshiFenjie");

  Group tankuangbg{this, "Bg"};
  ItemIcon inventoryIcon{this, "Bg/Info/InventoryIcon/equipIcon"};
  Label inventoryNameText{this, "Bg/Info/nameText"};
  Label numtext{this, "Bg/Info/line/numText"};
  Label bindText{this, "Bg/Info/line/bindText"};
  Label tips01{this, "Bg/Info/line/tips01"};
  Label tips02{this, "Bg/Info/line/tips02"};
  Label pricText{this, "Bg/Info/line/priceText"};
  Label basedescText{this, "Bg/Info/basedescText"};
  Button tujingBtn{this, "Bg/Info/btnList/tujingBtn", &PackageInventoryInfo::OntujingBtnClick,
                   "来源"};
  Button sellBtn{this, "Bg/Info/btnList/sellBtn", [this] { Do(sellOffer); }, "出售",
                 [this] { return WhyNot(sellOffer); }};
  Button allBtn{this, "Bg/Info/btnList/allBtn", &PackageInventoryInfo::UseAll, "批量",
                [this] { return WhyNot(useOffer); }};
  Button useBtn{this, "Bg/Info/btnList/useBtn", [this] { Do(useOffer); }, "使用",
                [this] { return WhyNot(useOffer); }};

  Shared<InventoryItem> it;
  Offer useOffer, sellOffer;  // what the buttons of these names do
  bool isOwned = false;       // false for finds in a ruin until the player has left it
  bool bShowTuJing = false;   // whether the text says where such items are found
};
