#include "features/benches/DazaoItemUI.h"

#include "config/itemnames.h"
#include "config/shop.h"
#include "core/MessageManger.h"
#include "features/benches/Bench.h"
#include "ui/SureDialoguePanel.h"
#include "ui/offers.h"
#include "ui/screen.h"

namespace {

// How a limit is called: 今日剩余打造次数.
const char* LimitName(ShopType type) {
  return type == ShopType::DayLimit ? "今日" : type == ShopType::MonthLimit ? "本月" : "";
}

}  // namespace

void DazaoItemUI::SetItemData(const ShopItemData* offer) {
  shopItemData = offer;
  UpdateShow();
}

void DazaoItemUI::UpdateShow() {
  const ShopItemData& row = *shopItemData;
  const OfferLimit limit(row);
  std::string price = fmt::format("炼化值x{}", row.price);
  for (size_t i = 0; i < row.duihuanIdArray.size() && i < row.duihuaNumArray.size(); ++i)
    if (row.duihuanIdArray[i])
      price += fmt::format("、{}x{}", ItemName(row.duihuanIdArray[i]), row.duihuaNumArray[i]);
  titleIcon.SetItem(row.name, row.iconQuality);
  nameText.SetText(row.name);
  conditionText.SetText(price);
  descText.SetText(
      limit.isLimited ? fmt::format("{}剩余打造次数：{}", LimitName(row.type), limit.Left()) : "");
}

void DazaoItemUI::SetDungeonPiece() {
  shopItemData = nullptr;
  titleIcon.SetItem("副本紫装", 4);
  nameText.SetText("副本紫装");
  conditionText.SetText("炼化值x1500、急急如律令x1");
  descText.SetText("随机打造一件当前等级段的副本紫色装备");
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
  if (!OfferLimit(*shopItemData).MayBuy())
    return MessageManger::Show(
        fmt::format("{}剩余次数不足，无法打造", LimitName(shopItemData->type)));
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
