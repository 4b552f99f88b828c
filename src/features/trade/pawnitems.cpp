#include "features/trade/pawnitems.h"

#include <algorithm>

#include "config/item.h"
#include "config/itemnames.h"
#include "config/shop.h"
#include "core/MessageManger.h"
#include "core/TextManager.h"
#include "features/equipment/XueJiTanChuangPanel.h"
#include "features/trade/trade.h"
#include "net/GlobleIPConfig.h"
#include "player/InventoryItem.h"
#include "player/records/artsrecords.h"
#include "player/state/Find.h"
#include "protocol/gearwork.h"
#include "rules/enhancing.h"
#include "rules/stones.h"
#include "ui/SureDialoguePanel.h"
#include "ui/offers.h"
#include "ui/screen.h"

namespace {

// These books can be studied in the cave abode. IsSoldUnpawned makes an exception for them.
bool IsBookForCave(int id) {
  constexpr std::pair<int, int> books[] = {{130, 131}, {136, 144}, {146, 149}, {151, 152}};
  return std::ranges::any_of(books,
                             [=](auto& some) { return id >= some.first && id <= some.second; });
}

// Usually, the pawnshop only sells what the player has pawned. On server 101, he can also buy a
// book that he has neither studied nor owns as a bound copy. The reason isn't known.
bool IsSoldUnpawned(int book) {
  constexpr int serverWithException = 101, leastLevel = 4;
  const PlayerInfoForSocket& player = Player();
  const int server = Varne::GlobleIPConfig::currentServerData.id;
  if (server != serverWithException || player.level < leastLevel) return false;
  using Binding::Bound;
  if (player.GetInventoryInfo(book, Bound) || player.GetCangKuInventoryInfo(book, Bound))
    return false;
  const std::vector<int>& values = Tables().inventory[book].values;
  if (values.empty()) return true;
  const int subject = values[0];  // the id of what the book teaches
  const auto study = Find(player.dongfuDataItem, subject);
  return !study || !study->isCanwu;  // he hasn't studied it
}

bool MayHaveBack(const ShopItemData& offer) {
  if (TimesPawned(offer) >= 1) return true;
  bool isException = false;
  for (const int id : offer.inventoryIDs)
    if (IsBookForCave(id)) isException = IsSoldUnpawned(id);
  return isException;
}

std::vector<Shared<InventoryItem>> PlainPieces(int kind) {
  return PiecesOf(Player().inventoryItemlist, [=](const InventoryItem& piece) {
    return piece.invetory->id == kind && IsPlain(piece);
  });
}

}  // namespace

int TimesPawned(const ShopItemData& offer) {
  const auto pawned = Find(Player().shopBuyTimesData(), offer.relatedID);
  return pawned ? pawned->buyTimes : 0;
}

bool IsStudied(const Inventory& row) {
  if (row.infoTypes.empty() || row.infoTypes[0] != InfoType::DongfuShuji || row.values.empty())
    return false;
  return std::ranges::any_of(Player().dongFuCanWuInfo->infos, [&](const CanWuInfo& study) {
    return study.id > 0 && study.bIsLearn && study.id == row.values[0];
  });
}

// --- What the pawnshop accepts ---

// Shows the item that the pawnshop takes (in duihuanIdArray), and what the shop pays for it (desc).
void DiangdangItemUI::UpdateShow() {
  const ShopItemData& offer = *shopItemData;
  titleIcon.SetItem(offer.name, offer.iconQuality);
  nameText.SetText(TextManager::SetQualityColor(offer.name, offer.iconQuality));
  conditionText.SetText("典当单价：{}\n当前拥有：{}", offer.desc,
                        Player().ComputeInventoryNum(offer.duihuanIdArray.at(0)));
  descText.SetText(OfferLimit(offer).Line("剩余典当次数"));
}

// Returns why the player can't pawn this item, or an empty text.
std::string DiangdangItemUI::WhyNoPawning() const {
  if (!shopItemData) return "";  // the row isn't filled yet
  const ShopItemData& offer = *shopItemData;
  if (!OfferLimit(offer).MayBuy())
    return offer.type == ShopType::MonthLimit ? "本月剩余次数不足，无法典当"
                                              : "剩余次数不足，无法典当";
  const int id = offer.duihuanIdArray.at(0), count = offer.duihuaNumArray.at(0);
  if (Player().ComputeInventoryNum(id) < count) return "道具不足，无法典当";
  const Inventory& row = Tables().inventory[id];
  const bool isGear = row.InventoryType == InventoryType::Equip;
  if (isGear && std::ssize(PlainPieces(id)) < count) return "典当行只收未经加工的装备";
  return IsStudied(row) ? "正在参悟，无法典当！" : "";
}

void DiangdangItemUI::OnBtnClick() {
  if (shopItemData->type != ShopType::FirstTimesBuy)
    Model()
        .CTosShopBuy(shopItemData->id, /*count=*/1, /*itemIndex=*/0)
        .Then({this, &DiangdangItemUI::UpdateShow});
}

// --- What the player can buy back ---

// Shows an item that the player has pawned, and what he must pay to get it back.
void ShuHuiItemUI::UpdateShow() {
  const ShopItemData& offer = *shopItemData;
  titleIcon.SetItem(offer.name, offer.iconQuality);
  nameText.SetText(TextManager::SetQualityColor(offer.name, offer.iconQuality));
  const bool hasNote = offer.desc02 != "0";
  conditionText.SetText("赎回所需：{}\n{}", offer.desc, hasNote ? "（" + offer.desc02 + "）" : "");
  descText.SetText("当前可赎回数量：{}", TimesPawned(offer));
}

std::string ShuHuiItemUI::NothingPawned() const {
  return shopItemData && !MayHaveBack(*shopItemData) ? "你没有典当，无法赎回" : "";
}

// Gives the player back what he has pawned. For some equipment, he must give another piece.
void ShuHuiItemUI::OnBtnClick() {
  const ShopItemData& offer = *shopItemData;
  constexpr int forAnotherPiece = 5;
  // The table marks the offers for which he must give another piece with these two values.
  if (offer.saleType == ShopSaleType::YueBing && offer.value01 == forAnotherPiece)
    return ChoosePiece();
  Model()
      .CTosShopBuy(offer.id, /*count=*/1, /*itemIndex=*/0)
      .Then({this, &ShuHuiItemUI::UpdateShow});
}

void ShuHuiItemUI::ChoosePiece() {
  XueJiTanChuangPanel::Show(
      "装备回购", PlainPieces(shopItemData->value02),
      {this, [this](const Shared<InventoryItem>& piece) { ReturnFor(*piece); }});
}

// Asks the player whether he wants to give this common piece for the one that he has pawned.
void ShuHuiItemUI::ReturnFor(const InventoryItem& piece) {
  const ShopItemData& offer = *shopItemData;
  const int neededKind = offer.value02;
  if (piece.invetory->id != neededKind) return MessageManger::Show("元数据不符合！");
  if (piece.strengthMax >= fullEnhancementCap)
    return MessageManger::Show(fmt::format("淬炼上限{}比较珍贵，无法回购！", fullEnhancementCap));
  SureDialoguePanel::Show(
      "装备回购",
      fmt::format(
          "确定提交{}进行回购吗？回购后提交道具将被回收，同时返回{}，最后请您再次进行确认！",
          piece.invetory->name,
          ItemName(offer.inventoryIDs.at(0), int64_t{offer.inventoryNums.at(0)})),
      {this, [this, id = offer.id, index = piece.index] {
         Model().CTosShopBuy(id, /*count=*/1, index).Then({this, &ShuHuiItemUI::UpdateShow});
       }});
}
