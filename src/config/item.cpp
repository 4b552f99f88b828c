#include "config/item.h"

#include "config/columns.h"

using namespace config;

// Converts the word for a type of items. Unknown words stand for usual goods.
InventoryType GetInventoryType(std::string_view cell) {
  using enum InventoryType;
  return FromWord(cell,
                  {{"equip", Equip},
                   {"drag", Drag},
                   {"card", Card},
                   {"goods", Goods},
                   {"box", Box},
                   {"jewel", Jewel},
                   {"haorenka", Haorenka},
                   {"huobaolinghun", Huobanlinghun},
                   {"skillbook", SkillBook},
                   {"qingyuanSource", QingyuanSource},
                   {"herbs", Herbs},
                   {"lingpo", LingPo},
                   {"skillStone", GuanZhuShi},
                   {"gubao", GuBao},
                   {"gubaoLingChen", GuBaoLingChen}},
                  Goods);
}

// A range of codes stands for consecutive enumerators: 9 is Xiuwei, 10 is the next one, and so on.
InfoType GetInfoType(std::string_view cell) {
  using enum InfoType;
  return FromNumber(Int(cell),
                    {{1, 3, Level},
                     {6, 6, Exp},
                     {9, 35, Xiuwei},
                     {36, 36, ElixirPeiFang},
                     {37, 41, YuanYangDan},
                     {42, 47, LvBaoXiang},
                     {48, 58, YeWaiTimesAdd}},
                    None);
}

namespace {

std::vector<InfoType> ToInfoTypes(std::string_view cell) {
  std::vector<InfoType> types;
  for (std::string_view piece : Split(cell, ';')) types.push_back(GetInfoType(piece));
  return types;
}

EquipJobType ToJob(std::string_view cell) {
  return FromCode(cell, {{0, 2, EquipJobType::None}}, EquipJobType::MainChar);
}

// Reads what an item does when it is used. Each type of items has its own codes. A range of them
// stands for consecutive enumerators: 1 is Herbs, 2 is the next one, and so on.
std::vector<InfoType> UsesOf(InventoryType kind, std::string_view cell) {
  using enum InfoType;
  const auto read = [&](std::initializer_list<Code<InfoType>> codes) {
    std::vector<InfoType> uses;
    for (std::string_view piece : Split(cell, ';')) uses.push_back(FromNumber(Int(piece), codes));
    return uses;
  };
  switch (kind) {
    case InventoryType::Card:
      return ToInfoTypes(cell);
    case InventoryType::GuBao:
      return read({{101, 102, GuBao}});
    case InventoryType::SkillBook:
      return read({{1, 1, PlayerSkillBook}, {2, 2, SkillBook}, {101, 103, JinShenSkillBook}});
    case InventoryType::Herbs:
      return read({{1, 3, Herbs}, {4, 4, YuanMo}});
    default:
      return {None};
  }
}

// Reads the cells that only some types of items have, or that mean something else for each type.
void ReadByKind(Inventory& row, const Cells& cells) {
  using enum InventoryType;
  InventoryType kind = row.InventoryType;
  if (kind == Equip) row.EquipType = ToEquipType(cells["equipType"], EquipType::Weapon);
  if (kind == Equip || kind == Drag || kind == Goods || kind == Jewel || kind == LingPo) {
    Read(cells["proTypes"], row.proTypes);
    Read(cells["proNums"], row.proNums);
  }
  row.infoTypes = UsesOf(kind, cells["infoTypes"]);
}

}  // namespace

ROWS(ItemAutoUseData, id, COLS(id, name, newName, tips), COL_AS(GetInventoryType, inventoryType),
     COL_AS(ToInfoTypes, infoTypes, "infoType"), COLS(values));

ROWS(Inventory, id, COLS(salePrice, id, name, icon),
     COL_AS(GetInventoryType, InventoryType, "inventoryType"), COLS(equipTypeName),
     COL_AS(ToJob, job), COLS(quality, lv, tips01, des), COL(des02, "desc02"),
     COLS(count, values, extraProIDs, extraProRandmmPoolID, extraProNums, strengthNums, holeNums,
          designer, specialSkill, orderIndex, lianhuaValue, dropBoxID, lianhuaRate, suitID,
          xiyouIndex, noFenJie, noRongLian, noXianLian, specialFlag, jingJieLv, sanxianLv,
          baseLingQi, bBringYiJi, param1, param2, bTrade, tradeSubType, tradeRootType),
     THEN(ReadByKind));

ROWS(ShizhuangData, id,
     COLS(id, name, leftTime, bigSprite, midSprite, scale, spriteName, titleIcon, proTypeArr,
          proNumArr, passiveSkillIDs, inventoryID, xiyouDropRatePro, shenbingDropRatePro, desc,
          modelName, idleAnim, skin, offsetX, offsetY));
