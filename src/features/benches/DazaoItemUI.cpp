#include "features/benches/DazaoItemUI.h"

#include "config/itemnames.h"
#include "config/shop.h"
#include "core/MessageManger.h"
#include "features/benches/Bench.h"
#include "ui/SureDialoguePanel.h"
#include "ui/offers.h"
#include "ui/screen.h"

void DazaoItemUI::SetItemData(const ShopItemData* offer) {
  shopItemData = offer;
  UpdateShow();
}

void DazaoItemUI::UpdateShow() {
  const ShopItemData& row = *shopItemData;
  std::string price = fmt::format("炼化值x{}", row.price);
  for (size_t i = 0; i < row.duihuanIdArray.size() && i < row.duihuaNumArray.size(); ++i)
    if (row.duihuanIdArray[i])
      price += fmt::format("、{}x{}", ItemName(row.duihuanIdArray[i]), row.duihuaNumArray[i]);
  titleIcon.SetItem(row.name, row.iconQuality);
  nameText.SetText(row.name);
  conditionText.SetText(price);
  const OfferLimit limit(row);
  descText.SetText(limit.Line("剩余打造次数"));
  getBtn.SetReady(limit.MayBuy());
}

void DazaoItemUI::SetDungeonPiece() {
  shopItemData = nullptr;
  titleIcon.SetItem("副本紫装", 4);
  nameText.SetText("副本紫装");
  conditionText.SetText("炼化值x1500、急急如律令x1");
  descText.SetText("随机打造一件当前等级段的副本紫色装备");
  getBtn.SetReady(true);
}

bool DazaoItemUI::MayForgeDungeonPiece() {
  constexpr int spell = 215, price = 1500;
  if (CountOf(spell) < 1) return Refuse("需催动急急如律令法诀，方可启动八卦炉");
  return Player().lianhuaValue >= price || Refuse("1500炼化值方可进行打造");
}

void DazaoItemUI::OnBtnClick() {
  if (!shopItemData) {
    if (MayForgeDungeonPiece())
      SureDialoguePanel::Show(
          "打造副本紫装",
          "是否愿意花费1500炼化值和1个急急如律令随机打造一件当前等级段的副本紫色装备？",
          "fubenEquipDazao");
    return;
  }
  if (const OfferLimit limit(*shopItemData); !limit.MayBuy())
    return MessageManger::Show(fmt::format("{}剩余次数不足，无法打造", limit.span));
  DealDazao();
}

void DazaoItemUI::DealDazao() {
  const ShopItemData& row = *shopItemData;
  if (Player().lianhuaValue < row.price) return MessageManger::Show("炼化值不足，无法打造");
  for (size_t i = 0; i < row.duihuanIdArray.size() && i < row.duihuaNumArray.size(); ++i)
    if (row.duihuanIdArray[i] && CountOf(row.duihuanIdArray[i]) < row.duihuaNumArray[i])
      return MessageManger::Show("材料不够，无法打造");
  Model().CTosShopBuy(row.id, 1, 0).ShowMask().Then({this, &DazaoItemUI::UpdateShow});
}
