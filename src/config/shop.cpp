#include "config/shop.h"

#include "config/columns.h"
#include "protocol/task.h"

using namespace config;

namespace {

ShopType ToShopType(std::string_view cell) {
  return FromCode<ShopType>(cell, {{1, 5, ShopType::Normal}});
}

ShopSaleType ToSaleType(std::string_view cell) {
  using enum ShopSaleType;
  return FromCode<ShopSaleType>(cell, {{1, 9, Coin},
                                       {10, 10, DianDang},
                                       {12, 15, ChongzhiJifen},
                                       {16, 19, RandomProPool},
                                       {21, 23, QiYuanDian}});
}

SubType ToSubType(std::string_view cell) {
  return FromCode(cell, {{1, 11, SubType::Equip}}, SubType::None);
}

bool IsNotZero(std::string_view cell) {
  return cell != "0";
}

// An unknown sub-category leaves an empty entry, so that the others keep their index.
void ReadSubCategories(AuctionData& row, const Cells& cells) {
  if (row.subType == SubType::None) return;
  auto isKnown = [&](std::string_view code) {
    switch (row.subType) {
      case SubType::Equip:
        return FromCode<bool>(code, {{1, 9, true}});
      case SubType::Magic:
        return FromCode<bool>(code, {{1, 3, true}});
      case SubType::Prop:
        return code == "1";
      default:
        return true;
    }
  };
  auto codes = Split(cells["rootTypes"]), labels = Split(cells["descs"]);
  row.rootType.resize(codes.size());
  row.descs.resize(labels.size());
  for (size_t i = 0; i < codes.size(); ++i) {
    if (!isKnown(codes[i])) continue;
    if (i >= labels.size()) throw BadTable("a sub-category has no label");
    row.rootType[i] = Int(codes[i]);
    row.descs[i] = labels[i];
  }
}

}  // namespace

void ShopBuyTimesData::SetData(const GameServerMessage::ShopInfo& l) {
  id = l.id;
  dayTimes = l.everyDayCount;
  monthTimes = l.monCount;
  foreverTimes = buyTimes = l.totalDayCount;
  if (foreverTimes > 0) isBuyed = true;
}

ROWS(ShopItemData, id, COLS(id, name), COL_AS(ToShopType, type), COLS(spriteName, iconQuality),
     COL_AS(ToSaleType, saleType),
     COLS(price, dayTimes, monTimes, foreverTimes, value01, value02, startTime, endTime, relatedID,
          inventoryIDs, inventoryNums, desc, desc02, chongzhiIndex, duihuanIdArray,
          duihuaNumArray));

ROWS(ShopData, id, COLS(id, name, shopItemArray));

ROWS(SkillShopData, id, COLS(id, skillPosTypeIdArray, desc, name));

ROWS(ShiwuShopData, id, COLS(id, name, idArray, desc));

ROWS(AuctionData, subType, COLS(name), COL_AS(IsNotZero, isShow), COL_AS(ToSubType, subType),
     THEN(ReadSubCategories));
