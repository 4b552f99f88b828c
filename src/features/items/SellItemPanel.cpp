#include "features/items/SellItemPanel.h"

#include <algorithm>
#include <cmath>

#include "core/MessageManger.h"
#include "core/TextManager.h"
#include "core/ToolManager.h"
#include "player/InventoryItem.h"
#include "player/sales.h"
#include "protocol/bag.h"
#include "ui/screen.h"

// Sells a single item at once. Of a stack, asks how many to sell.
void SellItemPanel::Sell(const Shared<InventoryItem>& it) {
  if (it->count < 2) {
    Model().CTosSellEquip({{.index = it->index, .count = it->count}});
    return;
  }
  SellItemPanel& panel = Instance();
  panel.it = it;
  panel.num = 1;
  panel.Show();
}

void SellItemPanel::OnCreate() {
  UpdateOn({PlayerChange::Bag});
}

// Shows the item that the player wants to sell, and how many of it (`num`) he has chosen.
void SellItemPanel::UpdateShow() {
  if (!it) return Hide();
  const Inventory& row = *it->invetory;
  equipIcon.Show(row);
  nameText.SetText(TextManager::SetQualityColor(row.name, row.quality));
  bindText.SetText(TextManager::SetBindText(*it));
  priceText.SetText("出售单价：" + ToolManager::NumShow(SalePrice(row)));
  numText.SetText("数量 {}/{}", num, it->count);
  slider.Set(static_cast<float>(num) / static_cast<float>(it->count));
}

void SellItemPanel::Add(int by) {
  num = std::clamp(num + by, 0, it->count);
  UpdateShow();
}

void SellItemPanel::OnSliderChange(float value) {
  num = static_cast<int>(std::nearbyint(static_cast<double>(value) * it->count));
  UpdateShow();
}

void SellItemPanel::OnSureBtnClick() {
  if (num < 1) return MessageManger::Show("最少出售1个！");
  if (num > it->count) return MessageManger::Show("数量异常！");
  Model().CTosSellEquip({{.index = it->index, .count = num}});
  Hide();
}
