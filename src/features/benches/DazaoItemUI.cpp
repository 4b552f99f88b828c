/*
 * Fills one row of the furnace list and handles its forge button. The row has two modes, told
 * apart by whether shopItemData is null: an offer from the shop table, or the random dungeon
 * piece. The button's check and its click handler both branch on that pointer, so each setter must
 * keep it in step with the texts.
 */
#include "features/benches/DazaoItemUI.h"

#include "config/shop.h"
#include "features/benches/Bench.h"
#include "rules/goods.h"
#include "rules/quality.h"
#include "rules/smelting.h"
#include "ui/Cost.h"
#include "ui/SureDialoguePanel.h"
#include "ui/offers.h"
#include "ui/screen.h"

// The offer must not be null, since UpdateShow dereferences it at once. Only the pointer is kept,
// so the row must outlive this component's use of it.
void DazaoItemUI::SetItemData(const ShopItemData* offer) {
  shopItemData = offer;
  UpdateShow();
}

// Shows an item that the player can forge, its price, and how often he still can forge it.
void DazaoItemUI::UpdateShow() {
  const ShopItemData& row = *shopItemData;
  titleIcon.SetItem(row.name, row.iconQuality);
  nameText.SetText(row.name);
  conditionText.SetText(Cost()
                            .Other("炼化值", Player().lianhuaValue, row.price)
                            .Items(row.duihuanIdArray, row.duihuaNumArray)
                            .Line());
  descText.SetText(OfferLimit(row).Line("剩余打造次数"));
}

void DazaoItemUI::SetDungeonPiece() {
  shopItemData = nullptr;
  titleIcon.SetItem("副本紫装", Quality::Violet);
  nameText.SetText("副本紫装");
  conditionText.SetText("炼化值x{}、急急如律令x1", Smelting::priceOfDungeonPiece);
  descText.SetText("随机打造一件当前等级段的副本紫色装备");
}

std::string DazaoItemUI::WhyNoDungeonPiece() {
  if (CountOf(Goods::urgentCharm) < 1) return "需催动急急如律令法决，方可启动八卦炉";
  return Player().lianhuaValue < Smelting::priceOfDungeonPiece
             ? fmt::format("{}炼化值方可进行打造", Smelting::priceOfDungeonPiece)
             : "";
}

// Returns why the player can't forge this item now, or an empty text.
std::string DazaoItemUI::WhyNoForging() const {
  if (!shopItemData) return WhyNoDungeonPiece();  // it isn't in the table of offers
  const ShopItemData& row = *shopItemData;
  // The first obstacle found is the one shown: attempts left, then 炼化值, then materials.
  if (const OfferLimit limit(row); !limit.MayBuy())
    return fmt::format("{}剩余次数不足，无法打造", limit.span);
  if (Player().lianhuaValue < row.price) return "炼化值不足，无法打造";
  return Cost().Items(row.duihuanIdArray, row.duihuaNumArray).Lack("材料不够，无法打造");
}

void DazaoItemUI::OnBtnClick() {
  if (!shopItemData) return AskForDungeonPiece();
  // Redraws afterwards, because a purchase changes the amounts and remaining attempts shown.
  Model()
      .CTosShopBuy(shopItemData->id, /*count=*/1, /*itemIndex=*/0)
      .ShowMask()
      .Then({this, &DazaoItemUI::UpdateShow});
}

void DazaoItemUI::AskForDungeonPiece() {
  // Sends nothing itself; the last argument names the dialog's action.
  SureDialoguePanel::Show(
      "打造副本紫装",
      fmt::format("是否愿意花费{}炼化值和1个急急如律令随机打造一件当前等级段的副本紫色装备？",
                  Smelting::priceOfDungeonPiece),
      "fubenEquipDazao");
}
