#include "config/shop.h"

#include "config/columns.h"
#include "protocol/task.h"

using namespace config;

namespace {

ShopType ToShopType(std::string_view cell) {
  return FromCode<ShopType>(cell, {{1, 5, ShopType::Normal}});
}

// A range of codes stands for consecutive enumerators: 1 is Coin, 2 is the next one, and so on.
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

// Returns whether a category of the auction house can have a sub-category with this code. Three of
// the categories have fixed codes, and the others take any number that stands in the table.
bool CanHaveSubCategory(SubType category, std::string_view code) {
  const auto isOneOf = [&](std::string_view digits) {
    return code.size() == 1 && digits.find(code[0]) != digits.npos;
  };
  if (category == SubType::Equip) return isOneOf("123456789");
  if (category == SubType::Magic) return isOneOf("123");
  if (category == SubType::Prop) return isOneOf("1");
  return true;
}

// An unknown sub-category leaves an empty entry, so that the others keep their index.
void ReadSubCategories(AuctionData& row, const Cells& cells) {
  if (row.subType == SubType::None) return;
  auto codes = Split(cells["rootTypes"]), labels = Split(cells["descs"]);
  row.rootType.resize(codes.size());
  row.descs.resize(labels.size());
  for (size_t i = 0; i < codes.size(); ++i) {
    if (!CanHaveSubCategory(row.subType, codes[i])) continue;
    if (i >= labels.size()) throw BadTable("a sub-category has no label");
    row.rootType[i] = Int(codes[i]);
    row.descs[i] = labels[i];
  }
}

}  // namespace

void ShopBuyTimesData::SetData(const GameServerMessage::ShopInfo& info) {
  id = info.id;
  dayTimes = info.everyDayCount;
  monthTimes = info.monCount;
  foreverTimes = buyTimes = info.totalDayCount;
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
