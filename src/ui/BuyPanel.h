#pragma once

#include <vector>

#include "ui/SinglePanel.h"

struct ShopItemData;

namespace GameServerMessage {
struct ShenMiShopItemInfo;
}

// The dialog in which the player chooses how many pieces of an offer he buys:
//
//   BuyPanel::Show(offer, {this, &ShopItemUI::UpdateShow});  // calls UpdateShow afterwards
class BuyPanel final : public SinglePanel<BuyPanel> {
 public:
  static void Show(const ShopItemData& offer, Callback<> bought = {});
  // Shows several offers one after the other, each when the player has bought the one before.
  static void Show(std::vector<int> ids, Callback<> bought = {});
  // Shows an offer of the travelling merchant, who sells only one piece at a time.
  static void Show(const ShopItemData& offer, const GameServerMessage::ShenMiShopItemInfo& listing,
                   Callback<> bought = {});

  void UpdateShow() override;

 private:
  using Panel::Show;

  static void Open(const ShopItemData& offer, int discount, std::vector<int> more,
                   Callback<> bought);
  bool IsFromMerchant() const { return discount > 0; }  // the travelling merchant
  int PercentOfPrice() const { return IsFromMerchant() ? discount : 100; }
  int Most() const;  // how many the player can buy at once
  void OnTimesBtnClick(int times);
  std::string WhyNot() const;
  void OnSureBtnClick();
  void OnBought(bool isFirst);  // true if the player had never bought this offer before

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
  // The travelling merchant's price in percent of the usual one. 0 if another shop sells the offer.
  int discount = 0;
  std::vector<int> ids;  // the offers that are shown next
  Callback<> bought;
};
