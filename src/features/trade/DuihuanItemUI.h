#pragma once

#include <array>

#include "ui/ItemIcon.h"
#include "ui/OwnLook.h"

struct ShopItemData;

// An item that the player gives or gets. A tap opens its sheet.
class DuihuanDaojuUI final : public Component {
 public:
  void SetInfo(int id, int duihuannum);           // how many of it the player has and needs
  void SetInfo(int id, const std::string& name);  // the item that he gets
  // An item that isn't known before the exchange.
  void SetInfo(const std::string& name, int quality);

 private:
  void Set(int id);

  ItemIcon titleIcon{this, "Image", [this] { OnChakanBtnClick(); }};
  Label nameText{this, "Text"};
  void OnChakanBtnClick() const;

  int id = 0;
};

// An exchange of up to five kinds of items for another one:
//
//   Rows<DuihuanItemUI> rows{this, "list"};
//   rows.Fill(OffersOf(shopID), &DuihuanItemUI::SetInfo);
class DuihuanItemUI final : public Component {
 public:
  void SetInfo(const ShopItemData* offer);
  // For an exchange that is open only on some days. On others it can only be looked at.
  void SetInfoFor(bool isInTime, const ShopItemData* offer);

 private:
  void UpdateShow();
  void OnGetBtnClick();
  std::string WhyNot() const;

  OwnLook look{this, "DuihuanItemUI"};
  Nested<DuihuanDaojuUI> daoju01{this, "DuihuanItemUI/costs/IconBg01"};
  Nested<DuihuanDaojuUI> daoju02{this, "DuihuanItemUI/costs/IconBg02"};
  Nested<DuihuanDaojuUI> daoju03{this, "DuihuanItemUI/costs/IconBg03"};
  Nested<DuihuanDaojuUI> daoju04{this, "DuihuanItemUI/costs/IconBg04"};
  Nested<DuihuanDaojuUI> daoju06{this, "DuihuanItemUI/costs/IconBg05"};
  Nested<DuihuanDaojuUI> daoju05{this, "DuihuanItemUI/duihuanItemBg"};  // what the player gets
  Label descText{this, "DuihuanItemUI/descText"};
  Button getBtn{this, "DuihuanItemUI/GetBtn", &DuihuanItemUI::OnGetBtnClick, "兑换",
                &DuihuanItemUI::WhyNot};

  const ShopItemData* shopItemData = nullptr;
  bool isOpen = true;
};
