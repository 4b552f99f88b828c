#pragma once

#include <string>

#include "ui/OwnLook.h"
#include "ui/Widgets.h"

struct ShopItemData;

// An offer in the list of a shop. A tap on it opens BuyPanel. A panel fills its list like this:
//
//   Rows<ShopItemUI> goods{this, "list"};
//   goods.Fill(OffersOf(shopID), &ShopItemUI::SetInfo);
class ShopItemUI : public Component {
 public:
  void SetInfo(const ShopItemData* offer);
  void UpdateShow();

 protected:
  virtual std::string PriceText() const;
  virtual std::string LimitText() const;
  virtual std::string RefusalText() const;

  const ShopItemData* shopItemData = nullptr;

 private:
  std::string WhyNot() const;
  void OnBtnClick();

  OwnLook look{this, "ShopItemUI"};
  Image icon{this, "ShopItemUI/icon"};
  Label nameText{this, "ShopItemUI/nameText"};
  Label costText{this, "ShopItemUI/costText"};
  Label descText{this, "ShopItemUI/descText"};
  Label xiangouText{this, "ShopItemUI/xiangouText"};
  Button btn{this, "", &ShopItemUI::OnBtnClick, "", &ShopItemUI::WhyNot};
};

// An offer in the shops of the sect, the weekend market and the rankings.
class ShopItemUITwo final : public ShopItemUI {
  std::string PriceText() const override;
  std::string LimitText() const override;
  std::string RefusalText() const override;
};
