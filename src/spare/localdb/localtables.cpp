/*
 * Maps the cells of the offline game's packaged tables to row fields, and fills the tables of
 * PlayerInfoManager from them. Each LOCAL block derives a type from a shared row just to give it a
 * second rowType, so the same row can be read with another set of columns. Small converters turn
 * cells into enum values, and THEN steps fill fields whose meaning depends on columns read before.
 * LoadTables loads the tables first, because adding treasures to the items and resetting learned
 * skills both walk through loaded rows.
 */
#include "config/NetManager.h"
#include "config/ability.h"
#include "config/boss.h"
#include "config/character.h"
#include "config/columns.h"
#include "config/cultivationrows.h"
#include "config/enhancement.h"
#include "config/equipmentrows.h"
#include "config/home.h"
#include "config/inscription.h"
#include "config/magicweapon.h"
#include "config/menpai.h"
#include "config/monster.h"
#include "config/shentong.h"
#include "config/shop.h"
#include "config/skill.h"
#include "config/story.h"
#include "config/tablefile.h"
#include "config/taskrows.h"
#include "config/vip.h"
#include "engine/Log.h"
#include "spare/localdb/PlayerInfoManager.h"
#include "spare/localdb/localplaces.h"

// Reads the tables of the offline game. They lack some columns and use other numbers for enums.

using namespace config;

namespace {

// Defines the columns of such a table. They belong to a type of their own, for example LocalSkill.
#define LOCAL(Row, keyField, ...)         \
  struct Local##Row : Row {               \
    static const config::RowType rowType; \
  };                                      \
  ROWS(Local##Row, keyField, __VA_ARGS__)

// Converts a cell to an enum value. `first` stands for `member`, the next number for the next one.
template <auto member, int first, int last>
auto Code(std::string_view cell) {
  // There is one range, so the enum's order must follow the table's numbers. A value inserted into
  // the enum between `member` and the end of the range would shift the meaning of the later
  // numbers.
  return FromCode<decltype(member)>(cell, {{first, last, member}});
}

// The cell's number isn't used as the enum value directly. ProType translates it, and Stats goes
// through here too, so single stats and lists share one numbering.
BattleInfoType Stat(std::string_view cell) {
  return PlayerInfoManager::ProType(Int(cell));
}

// Gives one entry per piece in the order of the cell, so that positions still fit the list of
// numbers beside it, such as proNums.
std::vector<BattleInfoType> Stats(std::string_view cell) {
  std::vector<BattleInfoType> stats;
  for (std::string_view piece : Split(cell)) stats.push_back(Stat(piece));
  return stats;
}

// The table counts one lower than the row does: 0 in the cell becomes 1, and 4 becomes 5.
int32_t OneMore(std::string_view cell) {
  return Int(cell) + 1;
}

// --- Items ---

InventoryType ToInventoryType(std::string_view cell) {
  using enum InventoryType;
  // Treasures and their parts have no word here, because AddTreasuresToItems makes items of them
  // from their own tables.
  return FromWord<InventoryType>(cell, {{"equip", Equip},
                                        {"drag", Drag},
                                        {"card", Card},
                                        {"goods", Goods},
                                        {"box", Box},
                                        {"jewel", Jewel},
                                        {"huobaolinghun", Huobanlinghun},
                                        {"haorenka", Haorenka},
                                        {"skillBook", SkillBook},
                                        {"herbs", Herbs}});
}

// Returns an effect of a card. The table numbers InfoType from 1 on, without 4, 5, 7 and 8.
InfoType ToCardEffect(std::string_view cell) {
  // Each range starts counting afresh at its own value, so the gaps between them shift nothing: 9
  // gives Xiuwei and 10 the value after it.
  return FromNumber<InfoType>(
      Int(cell), {{1, 3, InfoType::Level}, {6, 6, InfoType::Exp}, {9, 27, InfoType::Xiuwei}});
}

// Reads the columns that only some types of items have.
void ReadByKind(auto& row, const Cells& cells) {
  using enum InventoryType;
  // The type must be converted by now, so THEN(ReadByKind) has to stay behind the column
  // inventoryType in the list below.
  const InventoryType kind = row.InventoryType;
  if (kind == Equip) row.EquipType = ToEquipType(cells["equipType"], EquipType::Weapon);
  if (kind == Equip || kind == Drag || kind == Jewel) {
    row.proTypes = Stats(cells["proTypes"]);
    row.proNums = Ints(cells["proNums"]);
  }
  if (kind != Card) return;
  // Cards separate their pieces with semicolons, so the separator is given here, while Stats uses
  // the default one. Both lists keep the order of their cells, so an effect and its value have the
  // same position.
  for (std::string_view piece : Split(cells["infoTypes"], ';'))
    row.infoTypes.push_back(ToCardEffect(piece));
  for (std::string_view piece : Split(cells["values"], ';')) row.values.push_back(Int(piece));
}

MagicWeaponAbilityActiveCondition ToCondition(std::string_view cell) {
  // The numbering starts at 2 here: 2 is Charater, and 3 and 4 are the two values after it.
  return Code<MagicWeaponAbilityActiveCondition::Charater, 2, 4>(cell);
}

LOCAL(Inventory, id, COLS(id, name, icon, suitID, xiyouIndex),
      COL_AS(ToInventoryType, InventoryType, "inventoryType"),
      COLS(equipTypeName, quality, specialSkill, extraProIDs, extraProRandmmPoolID, extraProNums,
           strengthNums, holeNums, lv, salePrice, count, designer, des, des02, orderIndex,
           lianhuaRate, dropBoxID, lianhuaValue),
      THEN(ReadByKind));
LOCAL(MagicWeapon, id, COLS(id, name, icon, des, requiredLv, requiredJingejieLv),
      COL_AS(OneMore, quality),
      COLS(magicPartid1, magicPartid2, startProTimesMin, startProTimesMax, singleProRandLimitMin,
           singleProRandLimitMax, contentRate, initGroupTimesRandmLimitMin,
           initGroupTimesRandmLimitMax, abilityid1, activeNum1, abilityid2, activeNum2, abilityid3,
           activeNum3),
      COL_AS(ToCondition, activeType1), COL_AS(ToCondition, activeType2),
      COL_AS(ToCondition, activeType3), COLS(suitID, skillPosTypeId));
LOCAL(MagicWeaponPart, id, COLS(id, name, icon, des, requiredLv), COL_AS(Stat, battleType),
      COLS(proValue, proRandmmPoolID1, proRandmmPoolID2, abilit1ActiveValue, abilit2ActiveValue,
           magicWeaponID, suitID, pos));
LOCAL(PowerData, id, COLS(id, name), COL_AS(ToExactDecimal, powerValue));
LOCAL(StrongData, level, COLS(level, proRate, rate, coinCost, inventoryCostID, costNum));

// --- Rewards and shops ---

LOCAL(VipData, lv,
      COLS(lv, name, spriteName, leaveTime, upexp, combatSpeed, waitTime, fubenTimes, saodangTimes,
           tiaozhanTimes, inventoryIDs, inventoryNums),
      COL_AS(Stats, proTypeArray), COLS(proNumArray), COL_AS(Lines, descArray));
// The extra parentheses around Code are needed. Without them, the preprocessor would take the
// commas between the template arguments for the ends of macro arguments.
LOCAL(GetTreasure, id, COLS(id),
      COL_AS((Code<GetTreasureType::LevelTreasure, 1, 3>), getTreaSureType, "type"),
      COLS(value, iconQuality, name, spriteName, desc, vipValue, inventoryIDs, inventoryNums));
LOCAL(SuanguaData, id, COLS(id, name, costID, costNum));
// Both enums count from 1. For example, 1 in saleType is Coin, and 8 is the seventh value after
// it.
LOCAL(ShopItemData, id, COLS(id), COL_AS((Code<ShopType::Normal, 1, 4>), type),
      COL_AS((Code<ShopSaleType::Coin, 1, 8>), saleType),
      COLS(price, iconQuality, value01, value02, name, spriteName, desc, desc02, chongzhiIndex,
           foreverTimes, dayTimes, inventoryIDs, inventoryNums, duihuanIdArray, duihuaNumArray));

// --- Fights ---

LOCAL(PassiveSkillData, id, COLS(id, name), COL_AS((Code<SkillType::AddPro, 1, 3>), skillType),
      COL_AS(Stat, battleType), COLS(abilityID), COL(quality, "quility"),
      COLS(value1, value2, desc, units));
// The key is mosterID. For atk the conversion is named, so its cell is read as a whole number.
LOCAL(Monster, mosterID, COLS(mosterID, name, monsterLv, type, bossDataid, spriteName),
      COL_AS(Int, atk),
      COLS(hp, job, hitRate, dodgeRate, critRate, toughRate, physicalDamageDown, magicDamageDown,
           jingjieLv, damagedeepen, skillValue, speed, skillIDs, proTypeArray, proNumArray));
LOCAL(CombatPoint, id,
      COLS(id, name, spriteName, dropID, desc, dropID02, desc02, exp, xiuwei, gongxian, coin,
           realXiuwei, posArray, monsteridArray));

BossType ToBossType(std::string_view cell) {
  // Two ranges of a single number each, so nothing here depends on Zhuzai and WorldBoss being
  // neighbours in the enum.
  return FromCode<BossType>(cell, {{2, 2, BossType::Zhuzai}, {3, 3, BossType::WorldBoss}});
}

LOCAL(BossData, id, COLS(id, name), COL_AS(ToBossType, type),
      COLS(spriteName, desc, desc01, lv, jingJieLv, mapid, missSecond));

BuffType ToBuffType(std::string_view cell) {
  // 101 is only logged as left empty for now, and then goes on to the conversion below like other
  // numbers, although the range there starts at 102.
  if (cell == "101") Log::Info("暂时留空");
  return Code<BuffType::SpaceHeal, 102, 112>(cell);
}

LOCAL(Buff, id, COLS(id, name, desc, spriteName, isShow, isCombat, times, mutualid, mutuallv),
      COL_AS(ToBuffType, buttType),
      COLS(iParam, buffParam1, buffParam2, buffParam3, buffParam4, intArrayParam1, intArrayParam2,
           intArrayParam3, intArrayParam4));

void ReadCosts(auto& row, const Cells& cells) {
  // The number of ids decides how many amounts are read: three ids ask for three amounts. So
  // inventoryIDs must be filled before this step runs.
  row.inventoryNums = FirstInts(cells["inventoryNums"], row.inventoryIDs.size());
}

// The column inventoryNums isn't listed, because ReadCosts reads it at the end.
LOCAL(Skill, id,
      COLS(id, name, desc, spriteName, lv, skillPosTypeId, upRequiredskillID, jingjieLv,
           characterLv, skillPointCost, nextSkillID, maxLevel, attackJiange),
      COL_AS((Code<TargetType::OppisiteSingele, 1, 15>), targetType),
      COL_AS((Code<ActiveSkillType::SingeleTime, 101, 111>), activeSkillType),
      COLS(cost, intParam1, intParam2, intParam3, intParam4, inventoryIDs, tianshuPoint, sanXianLv,
           stringParam, intArrayParam1, intArrayParam2),
      THEN(ReadCosts));
// The targets have the same numbers as in the table of skills, so the two ranges for TargetType
// must stay alike.
LOCAL(Ability, abilityID, COLS(abilityID, name, desc, spriteName),
      COL_AS((Code<AbilityConditionType::None, 1, 20>), abilityConditionType),
      COLS(conditionParam1), COL_AS((Code<TargetType::OppisiteSingele, 1, 15>), targetType),
      COL_AS((Code<AbilityEffectType::AddBuff, 1, 13>), abilityEffectType),
      COLS(effectParam1, effectParam2, effectParam3, effectParam4));

SkillPosItemType ToSkillPosItemType(std::string_view cell) {
  using enum SkillPosItemType;
  // The numbers don't run on from one value to the next, so each has a range of its own.
  // YiwangJinengChuliHuobanBug resets the main character's skills if it finds HuobanSkill among
  // them, so it depends on this conversion.
  return FromCode<SkillPosItemType>(
      cell,
      {{1001, 1001, MagicWeaponSkill}, {1002, 1002, TianshuSkill}, {2001, 2001, HuobanSkill}});
}

// The row also holds what each hero has learned. That doesn't come from the file:
// ForgetLearnedSkills sets it to 0 after loading.
LOCAL(SkillPosTypeData, skillPosTypeId, COLS(skillPosTypeId, skillID),
      COL_AS(ToSkillPosItemType, skillPosItemType));

// --- Characters ---

LOCAL(CharacterLocalInfo, id, COLS(id, name, zhuansheng01Name, index, job, icon, photo),
      COL(_str, "str"), COL(_agi, "agi"), COL(_int, "int"), COL(_con, "con"),
      COL(_jingmai, "jingmai"), COL(_gangqi, "gangqi"),
      COLS(quality, combatIcon, attack, defence, hp, magic, inventoryIDs, inventoryNum,
           skillPostypeIdArray),
      COL_AS(ZeroOrRange, abilityArray));
LOCAL(TianfuPosData, tianfuPosid,
      COLS(tianfuPosid, jinhuaLv1, abilityId1, desc1, jinhuaLv2, abilityId2, desc2, jinhuaLv3,
           abilityId3, desc3));
LOCAL(ChenghaoData, id, COLS(id, name, spriteName, desc), COL_AS(Stats, proTypeArray),
      COLS(proNumArray, passiveSkillIDs));
// The key is the level, by which JingJieUpGrade finds its row. It takes exp from the player's
// points as the price of leaving that level.
LOCAL(JingJieData, lv, COLS(lv, name, spriteName, exp, leijiExp, desc, taskIDs));

// --- The world ---

// Reads the ids of a map's fights.
void ReadCombatPoints(auto& row, const Cells& cells) {
  // The same cell means different things depending on row.type, so the type must be converted
  // before this step.
  const std::string_view cell = cells["combatPointIDs"];
  if (row.type == MapType::Tiaozhan) {  // a tower, for which the cell has the first and last id
    const auto ends = FirstInts(cell, 2);
    // The ids in between aren't in the table, so the fights of a tower need consecutive ids.
    row.combatPointIDs = Range(ends[0], ends[1]);
  } else if (row.type == MapType::Xinmo) {
    row.combatPointIDs = {Int(cell)};  // there is only one inner demon, so a list is a mistake
  } else {
    row.combatPointIDs = Ints(cell);
  }
}

// The column combatPointIDs isn't listed, because ReadCombatPoints has to see the type first.
LOCAL(MapData, mapID, COLS(mapID, index, name, combatPointBossID),
      COL_AS((Code<MapType::Tavrin, 1, 6>), type), COLS(spriteName, desc, power, level),
      THEN(ReadCombatPoints));
LOCAL(FubenData, fubenid, COLS(fubenid, name, desc, lv, type, nextFubenid, mapid, power));
LOCAL(ChallengeData, id, COLS(id, name, desc, mapID, power, floorMax),
      COL_AS((Code<ChallengeType::Challenge, 1, 3>), type));
LOCAL(DongfuData, id,
      COLS(id, name, desc, word, spriteName, quality, canwuHours, lingshi, costxiuwei, xiuwei,
           yueli, wencai, inventoryid, coin, xiuyuandan, ningpodan, xianlingdan, jiuzhuanjindan,
           butiandan),
      COL_AS((Code<DongfuType::Juling, 1, 8>), type), COLS(inventoryIDs, inventoryNums));

TaskType ToTaskType(std::string_view cell) {
  // 3 is Jingjie and 4 the value after it. Achieve has a range of its own, since 2 isn't used.
  return FromCode<TaskType>(cell, {{1, 1, TaskType::Achieve}, {3, 4, TaskType::Jingjie}});
}

// Converts the number in a cell. For example, 1 to 7 are Ronglian and the six values after it.
TaskManner ToTaskManner(std::string_view cell) {
  using enum TaskManner;
  // RewardTask takes items from the player depending on the manner, so a value inserted into the
  // enum inside one of these ranges could change which quests cost him items.
  return FromCode<TaskManner>(cell, {{1, 7, Ronglian},
                                     {101, 107, Yueli},
                                     {111, 137, ClearDramaid},
                                     {201, 202, XinmoMapID},
                                     {301, 302, HuobanJinhuaLv}});
}

// TaskItem gives some columns their meaning: nextTaskID 0 ends a chain of quests, and for
// CailiaoShouji, value1 is the item to hand over and value2 how many of it.
LOCAL(Task, id,
      COLS(id, name, desc, rewardDesc, spriteName, value1, value2, value3, value4, lastTaskID,
           nextTaskID, taskItemid, coin, exp, yueliExp, xiuweiExp, xiayiValue),
      COL_AS(ToTaskType, type), COL_AS(ToTaskManner, manner), COLS(inventoryIDs, inventoryNums));

MingshengType ToMingshengType(std::string_view cell) {
  return FromWord<MingshengType>(
      cell, {{"greater", MingshengType::Greater}, {"lower", MingshengType::Lower}});
}

// Trims each piece, because blanks next to a separator would otherwise belong to the word that is
// looked up. The order stays that of the cell, as in joinValueArray.
std::vector<MenpaiJoinType> ToJoinTypes(std::string_view cell) {
  std::vector<MenpaiJoinType> types;
  for (std::string_view piece : Split(cell))
    types.push_back(PlayerInfoManager::GetMenpaiJoinTypeFromString(Trim(piece)));
  return types;
}

LOCAL(MenpaiData, id,
      COLS(id, name, zhenpaifabao, zhenpaibaodian, zushi, shopId, jindiId, rate, mingshengValue,
           desc01, desc02, log, addjiyuanTimes, addLevel),
      COL_AS(ToMingshengType, mingshengType), COL_AS(ToJoinTypes, joinTypeArray),
      COLS(joinValueArray));

}  // namespace

// This row exists only in the offline game and declares its own rowType, so it needs no Local
// type. The definition must stand outside the unnamed namespace, because CdkeyData is declared in
// the global one.
ROWS(CdkeyData, type, COLS(type, inventoryidArray, numArray));

// Loads the tables of the offline game. If one is damaged, logs this and goes on with the next.
void PlayerInfoManager::LoadTables() {
  // Each table gets its own Try, so an exception ends the loading of that table alone. On iOS, the
  // name "iosData/monster" leads to "Data/iosData/monster".
  const auto load = [this](auto& table, const std::string& name, const RowType& type) {
    Try("a table", [&] { TableFile::LoadPackaged(table, "Data/" + name, type); });
  };
  // Some tables differ on iOS. For them, tables.inc names the file as `device + "monster"`.
  const std::string device = NetManager::severPlatForm == SeverPlatForm::Iphone ? "iosData/" : "";
// The list is expanded inside this method, so its entries can name the tables as members and use
// the local variable `device`. Renaming either means changing tables.inc as well.
#define TABLE(Row, table, file) load(table, file, Row::rowType);
// For a table whose columns differ from the online game, such as Skill. LocalSkill describes them.
#define OLDER(Row, table, file) load(table, file, Local##Row::rowType);
#include "spare/localdb/tables.inc"
  // Must come after the list above, since it reads magicWeapon and magicWeaponPart and adds to the
  // loaded items.
  AddTreasuresToItems();
  ForgetLearnedSkills();  // if the tables were loaded before, for another account
}

// The table of items lacks treasures and their parts, which have tables of their own. Adds them.
void PlayerInfoManager::AddTreasuresToItems() {
  const auto addItem = [this](Inventory item) {
    treasures.push_back(std::move(item));  // a deque, so the rows in it never move
    // The table of items gets a pointer to the row in the deque, not to the parameter, which ends
    // with this call. So the rows in `treasures` must live as long as `inventory` refers to them.
    Try("a treasure", [&] { inventory.Add(treasures.back().id, &treasures.back()); });
  };
  // The item must keep the id of its treasure or part, because ReadTreasure and ReadPart use the
  // item's id to find the row in magicWeapon or magicWeaponPart.
  for (auto [id, row] : magicWeapon) addItem(AsItem(*row));
  for (auto [id, row] : magicWeaponPart) addItem(AsItem(*row));
}

// The table of skills stores what characters have learned, perhaps those of an earlier account.
void PlayerInfoManager::ForgetLearnedSkills() {
  // Goes through all pairs of skill type and hero: 10 types and 4 heroes make 40 pairs. Entries
  // are set to 0 instead of being erased, so afterwards each row has one for every hero in
  // characterLocalInfo.
  for (auto [type, row] : skillPosTypeData)
    for (auto [hero, info] : characterLocalInfo)
      row->addlevelCharDic[hero] = row->localSkillIdCharDic[hero] = 0;
}
