#pragma once

#include <array>

#include "ui/ItemIcon.h"
#include "ui/OwnLook.h"

struct ShopItemData;

// An item that the player gives or gets in an exchange. A tap opens its details window.
class DuihuanDaojuUI final : public Component {
 public:
  void SetInfo(int id, int duihuannum);           // shows how many he has and how many he needs
  void SetInfo(int id, const std::string& name);  // shows the item that he gets
  // Shows the name of a prize that isn't known yet, because the exchange chooses it at random.
  void SetInfo(const std::string& name, int quality);

 private:
  void Set(int id);

  ItemIcon titleIcon{this, "Image", [this] { OnChakanBtnClick(); }};
  Label nameText{this, "Text"};
  void OnChakanBtnClick() const;

  int id = 0;
};

// A row with an exchange: the player gives up to five types of items and gets another one.
//
//   Rows<DuihuanItemUI> rows{this, "list"};
//   rows.Fill(OffersOf(shopID), &DuihuanItemUI::SetInfo);
class DuihuanItemUI final : public Component {
 public:
  void SetInfo(const ShopItemData* offer);
  // Shows an exchange that is only open on certain days. If isInTime is false, its button can't be
  // used.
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
