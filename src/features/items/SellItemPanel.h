/*
 * The buttons and the slider change one number, which UpdateShow writes back to the text and the
 * slider until the player confirms or cancels.
 */
#pragma once

#include "ui/ItemIcon.h"
#include "ui/SinglePanel.h"

// The dialog in which the player chooses how many items of a stack he sells.
class SellItemPanel final : public SinglePanel<SellItemPanel> {
 public:
  static void Sell(const Shared<InventoryItem>& it);
  void UpdateShow() override;

 private:
  void OnCreate() override;
  void Add(int by);
  // Takes `value` as a share of the stack: 0.26 of 10 items is 2.6, rounded to 3.
  void OnSliderChange(float value);
  void OnSureBtnClick();

  ItemIcon equipIcon{this, "#equipIcon"};
  Label nameText{this, "#nameText"};
  Label bindText{this, "#bindText"};
  Label priceText{this, "#priceText"};
  Label numText{this, "#numText"};
  Button jianBtn{this, "#jianBtn", [this] { Add(-1); }, "－"};
  Slider slider{this, "#Slider", &SellItemPanel::OnSliderChange};
  Button addBtn{this, "#addBtn", [this] { Add(1); }, "＋"};
  Button cancelBtn{this, "keys/#cancelBtn", [this] { Hide(); }, "取消"};
  Button sureBtn{this, "keys/#sureBtn", &SellItemPanel::OnSureBtnClick, "出售"};

  // Set by Sell before the panel shows; while it's null, UpdateShow hides the panel.
  Shared<InventoryItem> it;
  // Can go down to 0, which OnSureBtnClick refuses to sell.
  int num = 1;
};
