#pragma once

#include <array>

#include "ui/ItemIcon.h"
#include "ui/OwnLook.h"

struct ShopItemData;

// An item that the player gives or gets in an exchange. A tap shows its details.
class DuihuanDaojuUI final : public Component {
 public:
  void SetInfo(int id, int duihuannum);                // shows how many he has and needs
  void SetInfo(int id, const std::string& name);       // shows the item that he gets
  void SetInfo(const std::string& name, int quality);  // shows a prize that is drawn at random

 private:
  void Set(int id);
  void ShowOnShelf(const std::string& name, int quality);

  ItemIcon titleIcon{this, "Image", [this] { OnChakanBtnClick(); }};
  Label nameText{this, "Text"};
  void OnChakanBtnClick() const;

  int id = 0;
};

// A row with an exchange, in which the player gives items for another item:
//
//   Rows<DuihuanItemUI> rows{this, "list"};
//   rows.Fill(OffersOf(shopID), &DuihuanItemUI::SetInfo);
class DuihuanItemUI final : public Component {
 public:
  void SetInfo(const ShopItemData* offer) {
    shopItemData = offer;
    UpdateShow();
  }
  // For an exchange that is only open on certain days. `isInTime` says whether it is open now.
  void SetInfoFor(bool isInTime, const ShopItemData* offer) {
    isOpen = isInTime;
    SetInfo(offer);
  }

 private:
  void UpdateShow();
  void OnGetBtnClick();
  std::string WhyNoExchange() const;

  OwnLook look{this, "DuihuanItemUI"};
  Nested<DuihuanDaojuUI> daoju01{this, "DuihuanItemUI/costs/IconBg01"};
  Nested<DuihuanDaojuUI> daoju02{this, "DuihuanItemUI/costs/IconBg02"};
  Nested<DuihuanDaojuUI> daoju03{this, "DuihuanItemUI/costs/IconBg03"};
  Nested<DuihuanDaojuUI> daoju04{this, "DuihuanItemUI/costs/IconBg04"};
  Nested<DuihuanDaojuUI> daoju06{this, "DuihuanItemUI/costs/IconBg05"};
  Nested<DuihuanDaojuUI> daoju05{this, "DuihuanItemUI/duihuanItemBg"};  // what the player gets
  Label descText{this, "DuihuanItemUI/descText"};
  Button getBtn{this, "DuihuanItemUI/GetBtn", &DuihuanItemUI::OnGetBtnClick, "兑换",
                &DuihuanItemUI::WhyNoExchange};

  const ShopItemData* shopItemData = nullptr;
  bool isOpen = true;
};
