/*
 * Checks the tables that the client ships against one another and against what the program takes
 * for granted. The fixture loads them once, and the tests walk through the rows, following ids,
 * paths and names to what they should lead to. Follow and Expect do this for whole columns and for
 * runs of ids, each behind a macro that adds the names for the message. Most checks are EXPECTs,
 * so one run can report many bad rows instead of stopping at the first.
 */
#include <fmt/format.h>
#include <gtest/gtest.h>

#include <fstream>
#include <set>
#include <sstream>

#include "config/ability.h"
#include "config/boss.h"
#include "config/calendar.h"
#include "config/character.h"
#include "config/columns.h"
#include "config/couple.h"
#include "config/csvmanager.h"
#include "config/cultivationrows.h"
#include "config/elixir.h"
#include "config/enhancement.h"
#include "config/equipmentrows.h"
#include "config/gubao.h"
#include "config/guide.h"
#include "config/home.h"
#include "config/inscription.h"
#include "config/interface.h"
#include "config/item.h"
#include "config/magicweapon.h"
#include "config/menpai.h"
#include "config/monster.h"
#include "config/ruinfloor.h"
#include "config/ruinsrows.h"
#include "config/shentong.h"
#include "config/shop.h"
#include "config/skill.h"
#include "config/story.h"
#include "config/taskrows.h"
#include "config/trial.h"
#include "config/vip.h"
#include "config/worldmap.h"
#include "core/ToolManager.h"
#include "engine/Files.h"
#include "protocol/partner.h"
#include "rules/worlds.h"
#include "theme/RoadsOnLand.h"

using namespace config;

namespace {

// The tables that the client ships.
class World : public testing::Test {
 protected:
  // Runs once before the first test, so the tables are shared by the whole suite. Tests must only
  // read them, since a change would be seen by the tests that follow.
  static void SetUpTestSuite() {
    tables = new CsvManager("assets");
    tables->LoadLocalCSVData("1.0.0");
  }
  static void TearDownTestSuite() { delete tables; }

  static inline CsvManager* tables;
};

// Follows the ids in one field of a table to the rows that they name. 0 and below name nothing.
template <class Row, class Key, class Target, class TargetKey>
void Follow(const char* from, const Table<Row, Key>& table, auto field, const char* to,
            const Table<Target, TargetKey>& target) {
  // Collects the misses, so that a field yields one message and not one for each bad row.
  std::string lost;
  int count = 0;
  // Thanks to the order of the conditions, the count rises only for an id that names something and
  // finds no row. It counts on beyond twelve, but only the first twelve are listed: with fifteen
  // misses the message says 15 and names 12.
  auto follow = [&](Key key, int32_t id) {
    if (id <= 0 || target.Find(TargetKey(id)) || ++count > 12) return;
    lost += " " + std::to_string(int32_t(key)) + "→" + std::to_string(id);
  };
  for (auto [key, row] : table) {
    // The field comes as a pointer to a member, so the same code serves a single id and a list of
    // them. The type decides at compile time: an int32_t is followed directly, anything else is
    // looped over.
    const auto& value = (*row).*field;
    if constexpr (std::is_same_v<decltype(value), const int32_t&>)
      follow(key, value);
    else
      for (int32_t id : value) follow(key, id);
  }
  EXPECT_EQ(count, 0) << from << " names rows that " << to << " lacks:" << lost;
}

// The first and third arguments are also turned into text for the message. Table and field are
// real names to the compiler, so renaming one breaks the build here and not just the check.
#define FOLLOW(table, Row, field, target) \
  Follow(#table "." #field, tables->table, &Row::field, #target, tables->target)

// One line for each column that holds ids. It asks only whether the row exists, not whether it
// makes sense there. A new column with ids needs a line of its own, or nobody checks it.
TEST_F(World, EveryReferenceLeadsToARow) {
  FOLLOW(monster, Monster, skillIDs, skillData);
  FOLLOW(monster, Monster, abilityIds, abilityData);
  FOLLOW(monster, Monster, bossDataid, bossData);
  // These lines form a chain: a map names its fights, a fight its monsters and drop boxes, a box
  // its groups and a group its items. Each link is checked by itself, so a gap is reported at the
  // place where it is.
  FOLLOW(combatPoint, CombatPoint, monsteridArray, monster);
  FOLLOW(combatPoint, CombatPoint, dropID, dropbox);
  FOLLOW(combatPoint, CombatPoint, dropID02, dropbox);
  FOLLOW(combatPoint, CombatPoint, showIds, inventory);
  FOLLOW(mapData, MapData, combatPointIDs, combatPoint);
  FOLLOW(mapData, MapData, combatPointBossID, combatPoint);
  FOLLOW(mapData, MapData, castleID, castleData);
  FOLLOW(dropbox, DropBox, itemInfoArray, dropGoodGroup);
  FOLLOW(dropGoodGroup, DropGoodGroup, itemInfoArray_id, inventory);

  // Skills and skillPosTypeData point at each other, and skills name other skills as well. Whether
  // two rows that name each other agree is not checked.
  FOLLOW(skillData, Skill, skillPosTypeId, skillPosTypeData);
  FOLLOW(skillData, Skill, upRequiredskillID, skillData);
  FOLLOW(skillData, Skill, needSkillIDs, skillData);
  FOLLOW(skillData, Skill, nextSkillID, skillData);
  FOLLOW(skillData, Skill, xzSkillTypeID, skillPosTypeData);
  FOLLOW(skillData, Skill, slefBuffArray, buffData);
  FOLLOW(skillData, Skill, effectAbilityIDs, abilityData);
  FOLLOW(skillData, Skill, inventoryIDs, inventory);
  FOLLOW(skillPosTypeData, SkillPosTypeData, skillID, skillData);
  FOLLOW(skillPosTypeData, SkillPosTypeData, xiulianLvLimitd, characterXiulianData);
  FOLLOW(passiveSkillData, PassiveSkillData, abilityID, abilityData);
  FOLLOW(skillShopData, SkillShopData, skillPosTypeIdArray, skillPosTypeData);

  FOLLOW(characterLocalInfo, CharacterLocalInfo, inventoryIDs, inventory);
  FOLLOW(characterLocalInfo, CharacterLocalInfo, skillPostypeIdArray, skillPosTypeData);
  // The target is not always what the field's name suggests: abilityArray leads to tianfuPosData,
  // and from there abilityId1 and abilityId5 lead on to the abilities. Likewise xzSkillIDArr and
  // xiulianSkillIDArr hold ids of skillPosTypeData.
  FOLLOW(characterLocalInfo, CharacterLocalInfo, abilityArray, tianfuPosData);
  FOLLOW(characterLocalInfo, CharacterLocalInfo, xzSkillIDArr, skillPosTypeData);
  FOLLOW(characterLocalInfo, CharacterLocalInfo, xiulianSkillIDArr, skillPosTypeData);
  FOLLOW(tianfuPosData, TianfuPosData, abilityId1, abilityData);
  FOLLOW(tianfuPosData, TianfuPosData, abilityId5, abilityData);
  FOLLOW(characterXiulianData, CharacterXiulianData, skillIDs, skillPosTypeData);
  FOLLOW(zhuanshengData, ZhuanshengData, taskIDs, taskData);
  FOLLOW(zhuanshengData, ZhuanshengData, ids, inventory);

  FOLLOW(xiuweiData, XiuweiData, inventoryIDs, inventory);
  FOLLOW(jingJieData, JingJieData, taskIDs, taskData);
  // In both of these tables dujieID leads to leiJieData and not to dujiedata, which has its own
  // lines below.
  FOLLOW(jingJieData, JingJieData, dujieID, leiJieData);
  FOLLOW(sanxianData, SanxianData, taskIDs, taskData);
  FOLLOW(sanxianData, SanxianData, dujieID, leiJieData);
  FOLLOW(lingGenData, LingGenData, idArray, inventory);
  FOLLOW(dujiedata, DuJieData, mapid, mapData);
  FOLLOW(dujiedata, DuJieData, reward, inventory);
  FOLLOW(chenghaoData, ChenghaoData, passiveSkillIDs, passiveSkillData);
  FOLLOW(chenghaoData, ChenghaoData, inventoryID, inventory);
  FOLLOW(shizhuangData, ShizhuangData, passiveSkillIDs, passiveSkillData);
  FOLLOW(shizhuangData, ShizhuangData, inventoryID, inventory);

  FOLLOW(inventory, Inventory, extraProRandmmPoolID, proPoolData);
  FOLLOW(inventory, Inventory, specialSkill, passiveSkillData);
  FOLLOW(inventory, Inventory, dropBoxID, dropbox);
  // Here the field called id is itself a reference: the row needs an item of the same number. In
  // texiaoData it needs a passive skill.
  FOLLOW(itemAutoUseData, ItemAutoUseData, id, inventory);
  FOLLOW(equipSuitData, EquipSuitData, inventoryIDs, inventory);
  FOLLOW(equipSuitData, EquipSuitData, skillIDs, passiveSkillData);
  // In spite of their names, both fields lead to passive skills. suitID of the magic weapons,
  // further down, does lead to equipSuitData.
  FOLLOW(lingPoEquipTypeData, LingPoEquipTypeData, yangStartSuitID, passiveSkillData);
  FOLLOW(lingPoEquipTypeData, LingPoEquipTypeData, yinStartSuitID, passiveSkillData);
  FOLLOW(strongData, StrongData, inventoryCostID, inventory);
  FOLLOW(texiaoData, TeXiaoData, id, passiveSkillData);
  FOLLOW(texiaoData, TeXiaoData, ids, inventory);
  FOLLOW(qiShuData, QiShuData, passiveSkillId, passiveSkillData);

  // A weapon names its two parts, and a part names its weapon, so both directions are followed.
  FOLLOW(magicWeapon, MagicWeapon, magicPartid1, magicWeaponPart);
  FOLLOW(magicWeapon, MagicWeapon, magicPartid2, magicWeaponPart);
  FOLLOW(magicWeapon, MagicWeapon, abilityid1, abilityData);
  FOLLOW(magicWeapon, MagicWeapon, abilityid2, abilityData);
  FOLLOW(magicWeapon, MagicWeapon, abilityid3, abilityData);
  FOLLOW(magicWeapon, MagicWeapon, feishengSkillID, skillData);
  FOLLOW(magicWeapon, MagicWeapon, feishengAbilityIDs, abilityData);
  FOLLOW(magicWeapon, MagicWeapon, skillPosTypeId, skillPosTypeData);
  FOLLOW(magicWeapon, MagicWeapon, suitID, equipSuitData);
  FOLLOW(magicWeaponPart, MagicWeaponPart, magicWeaponID, magicWeapon);
  FOLLOW(magicWeaponPart, MagicWeaponPart, proRandmmPoolID1, proPoolData);
  FOLLOW(magicWeaponPart, MagicWeaponPart, proRandmmPoolID2, proPoolData);
  FOLLOW(guBaoDatas, GuBaoData, abilityExtraIDs, abilityExtraDatas);
  FOLLOW(guBaoDatas, GuBaoData, gubaoSuitID, gubaoSuitDatas);
  // No field holds this link; it is made by adding 21000 to the id, so that 7 would lead to item
  // 21007. FOLLOW cannot express that, hence the loop of its own.
  for (const auto [id, row] : tables->guBaoDatas)
    EXPECT_TRUE(tables->inventory.Find(21000 + id)) << "the fragments of " << row->name;
  FOLLOW(gubaoSuitDatas, GubaoSuitData, gubaoIDs, guBaoDatas);
  FOLLOW(gubaoSuitDatas, GubaoSuitData, abilityExtraID01, abilityExtraDatas);
  FOLLOW(gubaoSuitDatas, GubaoSuitData, abilityExtraID03, abilityExtraDatas);
  FOLLOW(gubaoUpgrades, GubaoUpgradeData, costID, inventory);
  FOLLOW(gubaoExtraProData, GubaoExtraProData, costIDs, inventory);
  FOLLOW(fashendata, FaShenData, abilityIDs, abilityData);
  FOLLOW(fashendata, FaShenData, abilityIDs02, abilityData);
  FOLLOW(fashendata, FaShenData, tupoItemIDs, inventory);
  FOLLOW(fashendata, FaShenData, tupoItemIDs02, inventory);
  FOLLOW(shentaizuheData, ShenTaizuheData, shentaiIDs, shentaiDatas);
  FOLLOW(shentaiStarExpDatas, ShentaiStarExpData, abilityID01, abilityData);
  FOLLOW(qianmingTuPoData, QianmingTuPoData, mapID, mapData);

  FOLLOW(bossData, BossData, mapid, mapData);
  // rankType is used as the id of a row of rewards, so it is followed like any other reference.
  FOLLOW(bossData, BossData, rankType, rankReward);
  FOLLOW(fubendata, FubenData, mapid, mapData);
  // A stage without a successor can hold 0, which Follow passes over. The same goes for the other
  // fields that name a next or a last row.
  FOLLOW(fubendata, FubenData, nextFubenid, fubendata);
  FOLLOW(challengeData, ChallengeData, mapID, mapData);
  FOLLOW(jindiData, JindiData, challengeID, challengeData);
  FOLLOW(qizongzuiData, QiZongZuiData, bossID, bossData);
  FOLLOW(qizongzuiData, QiZongZuiData, ids, inventory);
  FOLLOW(WuJinShiLianAddAttributes, WuJinShiLianAddAttribute, mapID, mapData);
  FOLLOW(WuJinShiLianAddAttributes, WuJinShiLianAddAttribute, rankRewardID01, rankReward);
  FOLLOW(WuJinShiLianAddAttributes, WuJinShiLianAddAttribute, rankRewardID02, rankReward);
  FOLLOW(WuJinRightValueRewardDatas, WuJinRightValueRewardData, ids, inventory);
  // Table and row type have the same name here. The leading colons name the type in the global
  // scope.
  FOLLOW(TianJiZhiZhengData, ::TianJiZhiZhengData, combatPointIDs, combatPoint);
  FOLLOW(TianJiZhiZhengData, ::TianJiZhiZhengData, dropBoxID, dropbox);
  FOLLOW(tianJiCombatInfo, TianJiCombatInfo, dropBoxID, dropbox);
  // index and lvIndex are ids as well: one leads to the row for the fight, the other to the
  // description.
  FOLLOW(zhenfasdata, ZhenFasData, index, zhenfacombatinfo);
  FOLLOW(zhenfasdata, ZhenFasData, lvIndex, zhenfadesc);
  FOLLOW(zhenfacombatinfo, ZhenFaComBatInfo, inventoryID, inventory);

  FOLLOW(shopItemData, ShopItemData, inventoryIDs, inventory);
  FOLLOW(shopItemData, ShopItemData, duihuanIdArray, inventory);
  FOLLOW(suanguaData, SuanguaData, costID, inventory);
  FOLLOW(vipData, VipData, inventoryIDs, inventory);
  FOLLOW(getTreasure, GetTreasure, inventoryIDs, inventory);
  // Only the existence of the two shops is checked here. EveryShopHasGoods looks at what they
  // list, which for these shops are chests.
  FOLLOW(zhanlingData, ZhanLingData, rewardShopID01, shopData);
  FOLLOW(zhanlingData, ZhanLingData, rewardShopID02, shopData);
  FOLLOW(zhanlingData, ZhanLingData, taskIDs01, taskData);
  FOLLOW(zhanlingData, ZhanLingData, taskIDs02, taskData);
  FOLLOW(xuYuandata, XuYuanData, _rewardId, inventory);
  FOLLOW(dengmiDatas, DengMiData, items, inventory);
  FOLLOW(tianshuqitanData, TianShuQiTanData, shizhuangID, shizhuangData);
  FOLLOW(tianshuqitanData, TianShuQiTanData, chenghaoID, chenghaoData);
  FOLLOW(tianshuqitanData, TianShuQiTanData, costID, inventory);
  FOLLOW(tianshuqitanData, TianShuQiTanData, shopItemArr, shopItemData);

  // A task points to dialogues, to people, to its neighbours and to items. A chain of tasks that
  // runs in a circle would pass, since just the single steps are looked at.
  FOLLOW(taskData, Task, diaLogID01, npcDialogueData);
  FOLLOW(taskData, Task, diaLogID02, npcDialogueData);
  FOLLOW(taskData, Task, recDiaLog, npcDialogueData);
  FOLLOW(taskData, Task, lastTaskID, taskData);
  FOLLOW(taskData, Task, nextTaskID, taskData);
  FOLLOW(taskData, Task, npcID, castleNpcData);
  FOLLOW(taskData, Task, recNpcID, castleNpcData);
  FOLLOW(taskData, Task, inventoryIDs, inventory);
  FOLLOW(dramaData, DramaData, talkIDs, dialogData);
  FOLLOW(dramaData, DramaData, nextDramaid, dramaData);
  FOLLOW(npcDramaData, NpcDramaData, dramaIDs, dramaData);
  FOLLOW(yinDaoData, YinDaoData, yindaoIDs, yinDaoStepData);
  FOLLOW(yinDaoData, YinDaoData, lastID, yinDaoData);
  FOLLOW(yinDaoData, YinDaoData, nextID, yinDaoData);
  FOLLOW(yinDaoStepData, YinDaoStepData, nextID, yinDaoStepData);
  // The column has a general name, but its numbers are followed as the ids of books.
  FOLLOW(cangshugeData, CangShuGeData, param1, shubenData);

  // Places refer to the place before them and to the world map, and the world map lists its places
  // in turn.
  FOLLOW(castleData, CastleData, lastCastleID, castleData);
  FOLLOW(castleData, CastleData, worldmapID, worldMapDatas);
  FOLLOW(castleData, CastleData, ids, inventory);
  FOLLOW(castleNpcData, CastleNpcData, startID, npcDialogueData);
  FOLLOW(worldMapDatas, WorldMapData, gongdianIDs, castleData);
  FOLLOW(tiledata, TileData, eventIDs, eventdata);
  FOLLOW(tiledata, TileData, npcIDs, castleNpcData);
  FOLLOW(yiJiTanXianDatas, YiJiTanXianData, castleID, castleData);
  FOLLOW(yiJiTanXianDatas, YiJiTanXianData, dropID, dropbox);
  FOLLOW(yiJiPointDatas, YiJiPointData, yijiID, yiJiTanXianDatas);
  // Here a point of the map leads to bossData, while monsters and fights are reached through
  // combatPoint elsewhere.
  FOLLOW(yiJiPointDatas, YiJiPointData, bossID, bossData);
  FOLLOW(yiJiPointDatas, YiJiPointData, dropID01, dropbox);
  FOLLOW(diaoyuData, DiaoYuData, ids, inventory);
  FOLLOW(diaoyuPoolData, DiaoYuPoolData, pool, diaoyuData);
  FOLLOW(diaoyuPoolData, DiaoYuPoolData, castID, castleData);

  FOLLOW(menpaiData, MenpaiData, shopId, shopData);
  FOLLOW(menpaiData, MenpaiData, jindiId, jindiData);
  FOLLOW(menpaiData, MenpaiData, skillList, skillShopData);
  // Ranks refer to other ranks of the same table, both in jobArray and as the one needed for an
  // appointment.
  FOLLOW(menpaiJobData, MenpaiJobData, jobArray, menpaiJobData);
  FOLLOW(menpaiJobData, MenpaiJobData, renmingNeedID, menpaiJobData);
  FOLLOW(menpaiJobData, MenpaiJobData, taskIDs, taskData);
  FOLLOW(menpaiJobData, MenpaiJobData, idArray, inventory);
  FOLLOW(menpaiCheckData, MenpaiCheckData, idArray, menpaiData);
  FOLLOW(shiwuShopData, ShiwuShopData, idArray, shiwuData);
  FOLLOW(kangliData, KangLiData, dropId, dropbox);
  FOLLOW(huaiyunActionData, HuaiYunActionData, womanCostID, inventory);
  FOLLOW(huaiyunActionData, HuaiYunActionData, manCostID, inventory);
  FOLLOW(babyskilldata, BaBySkillData, inventorys, inventory);

  // What is made and what it is made of are both items, so recipes and results are looked up in
  // the same table.
  FOLLOW(peifangdata, PeiFangData, recipes, inventory);
  FOLLOW(peifangdata, PeiFangData, resultIDs, inventory);
  FOLLOW(peifangdata, PeiFangData, skillPosTypeID, skillPosTypeData);
  FOLLOW(yaocaidata, YaoCaiData, chanchuID, inventory);
  FOLLOW(zhongzidata, ZhongZiData, outputID, inventory);
  FOLLOW(jianzaodata, JIanZaoData, NextID, jianzaodata);
  FOLLOW(jianzaodata, JIanZaoData, ids, inventory);
  FOLLOW(LingShouDatas, LingShouData, expendIDs, inventory);
  FOLLOW(LingShouDatas, LingShouData, rewardIDs, inventory);
  FOLLOW(SmallWorldDatas, SmallWorldData, ids, inventory);
  FOLLOW(XianFuDatas, XianFuData, fubenID, fubendata);
  // These two tables name each other; a row removed from one of them is noticed through the other.
  FOLLOW(dongTianData, DongTianData, _baseLingYanID, lingYanData);
  FOLLOW(lingYanData, LingYanData, _dongTianId, dongTianData);
  FOLLOW(xianYiData, XianYiData, _shopItemId, shopItemData);
  FOLLOW(xianYiData, XianYiData, _shizhuangID, shizhuangData);
  FOLLOW(dongfuData, DongfuData, inventoryIDs, inventory);
  FOLLOW(dongfuMenuListData, DongfuMenuListData, list, dongfuData);
}

// Nobody can walk across a door or a border, because it takes him to another place.
TEST_F(World, AllOfARuinCanBeReached) {
  // A set, because several ruins may share a floor, which then needs to be examined only once. It
  // also tells later whether a door leads to a known floor.
  std::set<int32_t> floors;
  for (const auto [id, ruin] : tables->yijidata)
    floors.insert(ruin->mapIDs.begin(), ruin->mapIDs.end());
  for (const int32_t id : floors) {
    SCOPED_TRACE(id);
    const auto floor = TileMapDatas::ReadData(id);
    // Must end the test, since what follows reads through the result.
    ASSERT_TRUE(floor);
    // The cells of doors and borders. They can be entered, but the search below does not go on
    // from them.
    std::set<Cell> ways;
    for (const auto [tileID, tile] : tables->tileMapData.at(id))
      if (tile->type == XmTileType::Door || tile->type == XmTileType::Border)
        ways.insert(CellOf(*tile));
    // A search in breadth that uses one vector both as the queue and as the list of what was
    // found. It goes by index because push_back may move the elements, which would invalidate
    // iterators.
    std::vector<Cell> reached{floor->start};
    for (size_t i = 0; i < reached.size(); ++i)
      for (const Cell step : stepWays)
        if (const Cell next = reached[i] + step;
            !ways.contains(reached[i]) && !std::ranges::count(reached, next) &&
            floor->Layer("backGround")->tileInfoList.contains(next))
          reached.push_back(next);
    // Whatever lies on the floor must be on a cell that was found. Something that can be reached
    // only by crossing a door fails here.
    for (const auto [tileID, tile] : tables->tileMapData.at(id)) {
      using enum XmTileType;
      EXPECT_TRUE(std::ranges::count(reached, CellOf(*tile))) << tile->name;
      // The three kinds whose param1 is the id of an item.
      const bool isItem =
          tile->type == Treasure || tile->type == NoMoveTreasure || tile->type == ResourceType;
      const bool isWay = tile->type == Door || tile->type == Border;
      // These lines have the form "not this kind, or its reference is good", so that tiles of
      // other kinds pass. A monster names its fight in param2, while the others use param1.
      EXPECT_TRUE(tile->type != Monster || tables->combatPoint.Find(tile->param2)) << tile->name;
      EXPECT_TRUE(!isItem || tables->inventory.Find(tile->param1)) << tile->name;
      // A way with 0 names no floor and passes. Any other number must be a floor of some ruin.
      EXPECT_TRUE(!isWay || !tile->param1 || floors.contains(tile->param1)) << tile->name;
    }
    // Goes through every layer, not just the background on which the search walked, and asks for a
    // tile to each sprite's name.
    for (const TileMapData& layer : floor->tileMapDataList)
      for (const auto& [cell, sprite] : layer.tileInfoList)
        EXPECT_TRUE(MyTile::Find(sprite)) << sprite;
  }
}

TEST_F(World, AnswersToPeopleLeadOn) {
  // The type of an answer decides in which table its parameter is looked up. Types not named here
  // pass, because this check knows no table for them.
  const auto leads = [](ChosenType type, int32_t to) {
    using enum ChosenType;
    if (type == BaseList) return tables->npcDialogueData.Find(to) != nullptr;
    if (type == TakeInTask || type == FinishTask) return tables->taskData.Find(to) != nullptr;
    if (type == AtkBoss) return tables->bossData.Find(to) != nullptr;
    if (type == TiaoZhanOther) return tables->mapData.Find(to) != nullptr;
    if (type == OnePersonShop || type == OneDuiHuannShop)
      return tables->shopData.Find(to) != nullptr;
    return true;
  };
  // Text, type and parameter of an answer stand at the same index of three lists. The loop runs by
  // the texts, so the other two must be at least as long.
  for (auto [id, said] : tables->npcDialogueData)
    for (size_t i = 0; i < said->text.size(); ++i)
      EXPECT_TRUE(leads(said->type[i], said->param[i])) << id << " " << said->text[i];
}

TEST_F(World, TextsOutsideTheTablesExist) {
  // Begins with the files whose names are fixed and adds those that the tables name. As a set it
  // holds a text shared by several rows once.
  std::set<std::string> files{"gonggaoText", "gongnueText", "MenpaiLog/donghuanjianpai",
                              "MenpaiLog/fanwei101001"};
  // An empty key and "0" both mean that there is no text, so no file is asked for.
  const auto help = [&](const std::string& key) {
    if (!key.empty() && key != "0") files.insert("HelpText/" + key);
  };
  for (auto [id, book] : tables->shubenData) help(book->word);
  for (auto [id, sin] : tables->qizongzuiData) help(sin->helpPath);
  for (auto [id, boss] : tables->bossData) help(boss->desc01);
  // This parameter holds several keys in one string, which are split and added one by one.
  for (std::string_view key : Split(tables->gameparam[3].param1)) help(std::string(key));
  for (auto [id, sect] : tables->menpaiData)
    if (sect->log != "0") files.insert("MenpaiLog/" + sect->log);
  // A file that cannot be read counts as empty and so fails the same check as one that is too
  // short. The limit is in bytes, not in characters.
  for (const std::string& file : files)
    EXPECT_GT(Files::Read("assets/cb/" + file + ".txt").value_or("").size(), 30) << file;
}

// Shops list offers, except these, which list chests.
TEST_F(World, EveryShopHasGoods) {
  // Three such shops are fixed, and each season adds the two that hold its rewards. A new shop of
  // chests outside the seasons must be added here, or its goods are looked up as offers.
  std::set<int32_t> chests{143, 144, 163};
  for (auto [id, season] : tables->zhanlingData)
    chests.insert({season->rewardShopID01, season->rewardShopID02});
  for (auto [id, shop] : tables->shopData) {
    // An empty shop would pass the loop below without a single check, so it is caught here.
    EXPECT_FALSE(shop->shopItemArray.empty()) << id;
    for (int32_t good : shop->shopItemArray)
      EXPECT_TRUE(chests.contains(id) ? tables->getTreasure.Find(good) != nullptr
                                      : tables->shopItemData.Find(good) != nullptr)
          << "shop " << id << " lists " << good;
  }
  // Each chest must also be in the list for init. The opposite direction is not checked.
  for (auto [id, chest] : tables->getTreasure)
    EXPECT_TRUE(tables->getTreasureItemListForInit.contains(id)) << id;
}

TEST_F(World, ElixirsTellWhatTheyRaise) {
  // An item belongs to an elixir when its first value is the id of one. Items without values are
  // sorted out before that value is read.
  for (auto [id, item] : tables->inventory) {
    const DanYaoData* elixir =
        item->values.empty() ? nullptr : tables->danyaoData.Find(item->values[0]);
    // Most items find no elixir and are skipped, as are elixirs of another type than 1.
    if (!elixir || elixir->type != 1) continue;
    // Builds the words as they should stand in the description: the name of the property, a plus
    // sign and the number, for example "+50" after the name. Only the first property of an elixir
    // is compared.
    const std::string gain = ToolManager::BattleProToString(ProType(elixir->proTypes[0])) +
                             fmt::format("+{}", elixir->proNums[0]);
    EXPECT_NE(item->des.find(gain), std::string::npos) << item->name << " " << gain;
  }
}

TEST_F(World, SectsAskForMoreThanALevel) {
  // Gathers the different conditions of all sects; one that several sects share counts once. At
  // least nine kinds must be in use.
  std::set<MenpaiJoinType> asked;
  for (auto [id, sect] : tables->menpaiData)
    asked.insert(sect->joinTypeArray.begin(), sect->joinTypeArray.end());
  EXPECT_GE(asked.size(), 9);
}

// Both ends of a run belong to it: {415, 416} asks for two rows and {445, 445} for one. A run
// whose first number is the greater would ask for nothing.
template <class Table>
void Expect(const char* name, const Table& table, std::initializer_list<std::pair<int, int>> runs) {
  for (const auto& [first, last] : runs)
    for (int id = first; id <= last; ++id) EXPECT_TRUE(table.Find(id)) << name << " " << id;
}

// The runs contain commas, at which the preprocessor splits the arguments. __VA_ARGS__ takes them
// all and puts them back between braces as one list.
#define EXPECT_ROWS(table, ...) Expect(#table, tables->table, {__VA_ARGS__})

// The program asks for these by their numbers.
TEST_F(World, RowsWithFixedNumbersExist) {
  // When the program begins to ask for another fixed number, its run belongs in this test. 101 to
  // 135, for instance, stands for 35 rows without a gap.
  EXPECT_ROWS(characterLocalInfo, {101, 135});
  EXPECT_ROWS(characterCost, {1, 155});
  EXPECT_ROWS(jingJieData, {1, 117});
  // Ids that lie between the runs may be missing from the table without failing here.
  EXPECT_ROWS(inventory, {4, 18}, {19, 25}, {198, 205}, {211, 217}, {221, 224}, {415, 416},
              {439, 443}, {445, 445}, {801, 802}, {1003, 1004}, {1401, 1404}, {1801, 1803},
              {7007, 7007}, {50001, 50001}, {50005, 50010}, {50015, 50015}, {5016135, 5016135},
              {5036135, 5036135}, {5046135, 5046135});
  EXPECT_ROWS(shopData, {101, 105}, {107, 108}, {110, 113}, {115, 116}, {124, 124}, {135, 137},
              {143, 146}, {148, 148}, {151, 151}, {156, 156}, {160, 163});
  EXPECT_ROWS(shopItemData, {1007, 1007}, {2014, 2014}, {4001, 4001}, {4011, 4013}, {4041, 4045},
              {4054, 4056}, {4117, 4117}, {8001, 8015}, {8023, 8024});
  EXPECT_ROWS(getTreasure, {1001, 1001}, {2001, 2001}, {3001, 3001}, {6001, 6007}, {7001, 7030},
              {8001, 8001}, {11001, 11001}, {20001, 20007}, {20101, 20175});
  EXPECT_ROWS(suanguaData, {1001, 1008}, {1011, 1018}, {1021, 1028}, {3001, 3002});
  EXPECT_ROWS(skillShopData, {101, 101}, {201, 203}, {401, 405});
  EXPECT_ROWS(taskData, {2001, 2008}, {3121, 3125}, {4001, 4008});
  EXPECT_ROWS(shiwuShopData, {101, 107});
  EXPECT_ROWS(menpaiData, {1030, 1033});
  EXPECT_ROWS(menpaiJobData, {1101, 1101}, {1601, 1601});
  EXPECT_ROWS(menpaiCheckData, {101, 101});
  EXPECT_ROWS(jianzaodata, {5001, 5001}, {7001, 7001}, {8001, 8001}, {9001, 9001}, {15001, 15001},
              {17001, 17001}, {23001, 23001});
  EXPECT_ROWS(lingPuData, {1003, 1004}, {1007, 1008}, {1016, 1016});
  EXPECT_ROWS(kangliData, {1106, 1107});
  EXPECT_ROWS(huaiyunActionData, {1, 10});
  EXPECT_ROWS(mapData, {101, 105});
  EXPECT_ROWS(worldMapDatas, {2, 6}, {10, 10}, {15, 15});
  EXPECT_ROWS(yijidata, {1001, 1001});
  EXPECT_ROWS(proPoolData, {2001, 2009}, {3003, 3004}, {4001, 4001}, {10001, 10002});
  EXPECT_ROWS(huodongdata, {102, 105}, {107, 107}, {113, 113}, {130, 133}, {135, 135});
  EXPECT_ROWS(huadengDatas, {1001, 1030});
  EXPECT_ROWS(redotPoolDatas, {1, 22});
  EXPECT_ROWS(helpData, {2, 3});
  EXPECT_ROWS(gameparam, {1, 1}, {3, 14}, {16, 21}, {23, 23});
  // As many numbers as there are poems, counted from 1401, must exist in both tables. With ten
  // poems these are 1401 to 1410, so the poems must be numbered without a gap and each needs its
  // row in dongfuData.
  for (int32_t poem = 0; poem < int32_t(tables->shiciData.size()); ++poem)
    EXPECT_TRUE(tables->dongfuData.Find(1401 + poem) && tables->shiciData.Find(1401 + poem));
  // A stage leads to the very next id or, with 0, to none: 5001 may be followed by 5002 but not by
  // 5003.
  for (auto [id, row] : tables->jianzaodata)
    EXPECT_TRUE(row->NextID == 0 || row->NextID == id + 1) << id;
}

// Each treasure must be found in a chest or a fight, because nobody begins with one and no merchant
// sells them.
TEST_F(World, EveryTreasureLiesSomewhere) {
  // Collects the ids of items from both sources and then compares them with the treasures, whose
  // ids are those of items too.
  std::set<int32_t> found;
  for (const auto [id, chest] : tables->getTreasure)
    found.insert(chest->inventoryIDs.begin(), chest->inventoryIDs.end());
  // Goes from the fight through its box and the box's groups to the items. Each lookup may find
  // nothing, in which case that branch is left out. Only dropID is followed, so a treasure that
  // lies just in a box of dropID02 would be reported.
  for (const auto [id, point] : tables->combatPoint)
    if (const DropBox* box = tables->dropbox.Find(point->dropID))
      for (const int32_t group : box->itemInfoArray)
        if (const DropGoodGroup* goods = tables->dropGoodGroup.Find(group))
          found.insert(goods->itemInfoArray_id.begin(), goods->itemInfoArray_id.end());
  // Whole treasures and their parts are both asked for, each under its own id.
  for (const auto [id, treasure] : tables->magicWeapon) EXPECT_TRUE(found.contains(id)) << id;
  for (const auto [id, part] : tables->magicWeaponPart) EXPECT_TRUE(found.contains(id)) << id;
}

// Players go on growing after the ascension: each land of the immortals pays more than the last one
// of the mortals.
TEST_F(World, ImmortalsHaveABetterLife) {
  // The poorest fight decides what a map pays. A map without fights yields INT32_MAX, the value
  // with which the search begins. tables is static, so the lambda needs no capture.
  const auto least = [](const MapData& map) {
    int32_t xiuwei = INT32_MAX;
    for (const int32_t id : map.combatPointIDs)
      xiuwei = std::min(xiuwei, tables->combatPoint[id].realXiuwei);
    return xiuwei;
  };
  // Takes the highest of the mortal maps' lowest values. If these were 40, 90 and 70, the bar
  // would be 90. It has to be complete before the immortal lands are compared, hence the two
  // loops.
  int32_t below = 0;
  for (const auto [id, map] : tables->mapData) {
    if (map->type == MapType::Tavrin) below = std::max(below, least(*map));
  }
  for (const auto [id, castle] : tables->castleData) {
    // Only places of this type in a world whose xianfanFlag is 1 are compared; the others are
    // passed over. The type is tested first, so worldmapID is looked up just for these places.
    if (castle->type != WorldMapType::GuaJiDian ||
        tables->worldMapDatas[castle->worldmapID].xianfanFlag != 1)
      continue;
    // Strictly more is asked for: with a bar of 90, a land whose poorest fight pays 90 fails and
    // one with 91 passes.
    EXPECT_GT(least(tables->mapData[castle->mapID]), below) << castle->name << ' ' << id;
  }
}

// The map lights the road to each place that another one unlocks. Its land shows these roads.
TEST_F(World, TheLandShowsAllRoadsOfTheMap) {
  // Goes through the places that each place unlocks. A place unlocked by several others is simply
  // checked more than once.
  for (const auto [id, place] : tables->castleData)
    for (const int32_t next : place->activeIDs) {
      // The id may name no row, so the pointer is tested before the conditions read it. A road is
      // expected only to places of the mortal world that have their line set and are not hidden.
      const CastleData* end = tables->castleData.Find(next);
      const bool hasRoad =
          end && end->worldmapID == mortalWorld && end->bSetLine == 1 && end->bHide != 1;
      if (!hasRoad) continue;
      // The road is looked up by the name of the place and not by its id, so renaming a place in
      // the table without changing the roads fails here.
      EXPECT_FALSE(PartsOfRoadTo(end->name).empty()) << end->name;
    }
}

}  // namespace
