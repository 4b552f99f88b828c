#pragma once

#include <vector>

#include "ui/SinglePanel.h"

struct ShopItemData;

namespace GameServerMessage {
struct ShenMiShopItemInfo;
}

// Asks how many of an offer the player wants, and buys them. Nearly every shop sells through it:
//
//   BuyPanel::Show(offer, {this, &ShopItemUI::UpdateShow});
//
// Whoever is named hears of it once the player has what he bought.
class BuyPanel final : public SinglePanel<BuyPanel> {
 public:
  static void Show(const ShopItemData& offer, Callback<> bought = {});
  // One offer after the other, each once the one before is bought.
  static void Show(std::vector<int> ids, Callback<> bought = {});
  // From the travelling merchant, who sells one at a time.
  static void Show(const ShopItemData& offer, const GameServerMessage::ShenMiShopItemInfo& listing,
                   Callback<> bought = {});

  void UpdateShow() override;

 private:
  using Panel::Show;

  static void Open(const ShopItemData& offer, int discount, std::vector<int> more,
                   Callback<> bought);
  int Most() const;  // that can be bought at once
  void OnTimesBtnClick(int times);
  std::string WhyNot() const;
  void OnSureBtnClick();
  void OnBought();

  Image icon{this, "IconBg/icon"};
  Label nameText{this, "IconBg/nameText"};
  Label descText{this, "IconBg/desc"};
  Button minBtn{this, "minBtn", [this] { OnTimesBtnClick(-999); }, "最少"};
  Button jianBtn{this, "jianBtn", [this] { OnTimesBtnClick(-1); }, "－"};
  Label numText{this, "numTextBg/Text"};
  Button addBtn{this, "addBtn", [this] { OnTimesBtnClick(1); }, "＋"};
  Button maxBtn{this, "maxBtn", [this] { OnTimesBtnClick(999); }, "最多"};
  Group steps{this, "steps"};
  Button jiantimessBtn{this, "steps/jiantimessBtn", [this] { OnTimesBtnClick(-100); }, "-100"};
  Button jiantimesBtn{this, "steps/jiantimesBtn", [this] { OnTimesBtnClick(-10); }, "-10"};
  Button addtimesBtn{this, "steps/addtimesBtn", [this] { OnTimesBtnClick(10); }, "+10"};
  Button addtimessBtn{this, "steps/addtimessBtn", [this] { OnTimesBtnClick(100); }, "+100"};
  Label costText{this, "costText"};
  Button sureBtn{this, "sureBtn", &BuyPanel::OnSureBtnClick, "购买", &BuyPanel::WhyNot};

  const ShopItemData* shopItemData = nullptr;
  int num = 1;
  bool isFirst = false;  // nothing of it was bought before
  int discount = 0;      // in percent; 0 for shops that stay where they are
  std::vector<int> ids;  // to be offered next
  Callback<> bought;
};
