/*
 * These tests check how the game of one account is kept: it is written to files, read back after
 * another login, and changed by the bags, rewards, towers, bosses and the turn of the day. Each
 * test logs in through the fixture, changes the store in memory, and looks at the toasts, at the
 * logged errors, or at what a second login reads. The fixture gives the store an empty folder,
 * which the accounts of a test share, so that they differ by the prefix of their files. A test
 * that checks what was saved has to call SaveData before it logs in again. Expected toasts are
 * compared word for word, so a test takes away the older ones first.
 */
#include <filesystem>
#include <nlohmann/json.hpp>

#include "config/boss.h"
#include "config/monster.h"
#include "config/taskrows.h"
#include "game.h"
#include "http/NetRequest.h"
#include "player/CharacterData.h"
#include "player/LocalCacheData.h"
#include "player/records/dungeonrecords.h"
#include "spare/localdb/DropInventory.h"
#include "spare/localdb/PlayerInfoManager.h"
#include "spare/localdb/localplaces.h"

namespace {

// A fixture for tests of the store. The account's id picks the save, and all files of a test lie
// in one folder below the temporary folder of gtest.
class Store : public GameTest {
 protected:
  // Empties the folder first, since files of an earlier run would otherwise be read as saves. Both
  // the file layer and the service then get the same path: the tests read through one and the
  // store saves through the other.
  Store() {
    std::filesystem::remove_all(folder);
    Files::SetDataFolder(folder);
    service.android_path = folder;
  }

  // The id has to be set before Instance is called, as the store is looked up for the account that
  // is current then. Settling afterwards lets frames pass before the test looks at the result.
  PlayerInfoManager& LogIn(const std::string& account) {
    service._id = account;
    PlayerInfoManager& store = PlayerInfoManager::Instance();
    Settle();
    return store;
  }
  // Logs in as after a second start of the program.
  PlayerInfoManager& Again(const std::string& account) {
    // Without this, a login with the same account could find the values that are still in memory,
    // and the test would prove nothing about the files. References to the old store are dead from
    // here on.
    PlayerInfoManager::_instance->Object().DestroyNow();
    return LogIn(account);
  }
  // Unpacks and parses the save of an account. The ordered kind of JSON keeps the keys in the
  // order of the file, so a changed record can be written back with the rest as it was. A save
  // that doesn't exist has no value to parse, which ends the test.
  nlohmann::ordered_json Record(const std::string& account) {
    return nlohmann::ordered_json::parse(
        UnpackBody(Files::Read(folder + account + "allDataLocalInfo.txt").value()));
  }
  // Hands over the toasts since the last call and leaves none behind. Called as a statement, it
  // just drops the older ones, so that the next comparison sees what the step in between has told.
  std::vector<std::string> Toasts() { return std::exchange(toasts, {}); }

  const std::string folder = testing::TempDir() + "store/";
};

// The names stand in the order of the bag, so a comparison checks the order too. Each item needs
// its row of the table, because the name is read from there.
std::vector<std::string> Names(const std::vector<Shared<InventoryItem>>& bag) {
  std::vector<std::string> names;
  for (const auto& item : bag) names.push_back(item->invetory->name);
  return names;
}

// The sword is gear and goes to inventoryItemlist, one entry for each piece. The pill and the jade
// are stacked in daojuItemList.
constexpr int sword = 4011001, pill = 25, jade = 105;

// Plays two accounts in one folder and goes back to the first, which has to find its bag, heroes,
// coins and task as they were saved, with nothing from the second.
TEST_F(Store, EachAccountFindsItsOwnGameAgain) {
  // Set before the first save, so that the file holds false. Further down the value in memory is
  // made true, and reading the file has to turn it back.
  LocalCacheData::isQuanPing02 = false;
  PlayerInfoManager& first = LogIn("first");
  EXPECT_EQ(errors, std::vector<std::string>()) << "all tables and seeds are sound";
  EXPECT_EQ(Toasts(), std::vector<std::string>()) << "no toast is shown when the save is made";
  ASSERT_TRUE(first.character01);
  const PlayerInfoManager& all = first;
  // The fold is true when each table that is passed has at least one row, so a single empty table
  // fails the check.
  const auto isFilled = [](const auto&... tables) { return ((tables.size() > 0) && ...); };
  EXPECT_TRUE(isFilled(all.passiveSkillData, all.monster, all.dropbox, all.dropGoodGroup,
                       all.combatPoint, all.mapData, all.inventory, all.magicWeapon,
                       all.magicWeaponPart, all.magicWeaponUpgradeData, all.powerData,
                       all.upGradeData, all.proPoolData, all.bossData, all.xiayiData, all.qiShuData,
                       all.qiShuUpGradeData, all.characterLocalInfo, all.tianfuPosData));
  EXPECT_TRUE(isFilled(all.dialogData, all.strongData, all.dramaData, all.npcDramaData,
                       all.characterCost, all.characterJinhuaCost, all.chenghaoData, all.fubendata,
                       all.challengeData, all.challengeServerData, all.xiuweiData, all.jingJieData,
                       all.equipSuitData, all.cdkeyData, all.vipData, all.getTreasure));
  EXPECT_TRUE(isFilled(all.questionAnswer, all.suanguaData, all.shopItemData, all.shopData,
                       all.qianmingLvData, all.dongfuData, all.dongfuMenuListData, all.shiciData,
                       all.buffData, all.skillData, all.abilityData, all.skillPosTypeData,
                       all.taskData, all.menpaiData, all.jindiData, all.menpaiCheckData,
                       all.shentongUpgradeData));

  // The order matters: the jade comes before the pill here, and the names are compared in that
  // order after the second login. The two swords are added one by one and have to come back as two
  // entries.
  for (auto [id, count] : {std::pair(jade, 7), {pill, 3}, {sword, 1}, {sword, 1}})
    EXPECT_TRUE(first.AddInventoryToKnapsack(id, count));
  const int treasure = (*first.magicWeapon.begin()).first;
  EXPECT_TRUE(first.AddInventoryToKnapsack(treasure, 1));
  EXPECT_TRUE(first.ActiveCharacter(102));
  // The sum is larger than 32 bits can hold (about 4.29 billion), so a narrower type anywhere on
  // the way to the file and back would show. The check below expects 1000 more, which the account
  // had before.
  first.ChangeCoin(5'000'000'000, false);
  first.taskItemDic[120001]->param1 = 4;
  // These are copies, not references, since they have to outlast the login of the other account.
  const auto properties = first.inventoryItemlist[0]->extraProIDs;
  const auto starts = first.magicWeaponItemList[0]->magicWeaponItem->startProArray;
  EXPECT_TRUE(first.SaveData(0));

  PlayerInfoManager& second = LogIn("second");
  EXPECT_TRUE(second.daojuItemList.empty());
  // One hero is what a new game has. Two would mean that hero 102 of the first account had come
  // along.
  EXPECT_EQ(second.characterData.size(), 1u);
  EXPECT_TRUE(second.SaveData(0));

  PlayerInfoManager& again = LogIn("first");
  EXPECT_EQ(Names(again.daojuItemList), (std::vector<std::string>{"碎灵玉", "进化丹"}));
  EXPECT_EQ(again.daojuItemList[0]->count, 7);
  ASSERT_EQ(again.inventoryItemlist.size(), 2u);
  // An empty list comes back as a list with a single 0, while {7, 9} would come back unchanged.
  // Whether the sword has such properties may differ, so both cases are allowed for.
  EXPECT_EQ(again.inventoryItemlist[0]->extraProIDs,
            properties.empty() ? std::vector{0} : properties);
  EXPECT_EQ(again.magicWeaponItemList[0]->magicWeaponItem->startProArray, starts);
  EXPECT_TRUE(again.characterData.contains(102));
  EXPECT_EQ(again.coin, 5'000'001'000);
  EXPECT_EQ(again.taskItemDic[120001]->param1, 4);
  EXPECT_EQ(errors, std::vector<std::string>());

  LocalCacheData::isQuanPing02 = true;
  LocalCacheData::ReadAccountInfo();
  EXPECT_FALSE(LocalCacheData::isQuanPing02) << "the settings of the device stay";
  LocalCacheData::isQuanPing02 = true;

  // An account that is deleted leaves nothing, and takes nothing from others.
  again.DeleteChongzhiLocalData();
  EXPECT_FALSE(Files::Read(folder + "firstallDataLocalInfo.txt"));
  EXPECT_TRUE(Files::Read(folder + "secondallDataLocalInfo.txt"));
  // The file of the device is shared by the accounts, so nothing of a game may be left in it.
  EXPECT_EQ(Files::Read(folder + "accountInfo.txt").value().find("taskItemDic"), std::string::npos);
  // With its save gone, the account starts a new game, and hero 102 is no longer there.
  EXPECT_EQ(Again("first").characterData.size(), 1u);
}

// Puts an item, a task and a hero into a save by hand that the tables don't have. Loading has to
// get along with them, and saving again must not lose them.
TEST_F(Store, WhatNoTableKnowsIsStillThere) {
  PlayerInfoManager& store = LogIn("keeper");
  store.AddInventoryToKnapsack(pill, 3);
  ASSERT_TRUE(store.SaveData(0));
  auto file = Record("keeper");
  auto& record = file["data"];
  // The numbers are written as strings, like the others in the save. The item goes to the end of
  // the list, where the last check looks for it.
  record["daojuItemList"].push_back({{"index", "9"}, {"count", "2"}, {"inventoryID", "987654"}});
  record["taskItemDic"]["119202"] = {
      {"id", "119202"}, {"taskId", "119202"}, {"param1", "8"}, {"step", "1"}};
  auto& heroes = record["characterData"];
  heroes["987"] = heroes["101"];
  // The id has to fit the key of the copied hero. Place 2 is the one that character02 would show
  // if the hero were allowed to fight.
  heroes["987"].update({{"id", "987"}, {"pos", "2"}});
  Files::Write(folder + "keeperallDataLocalInfo.txt", PackBody(file.dump()));

  PlayerInfoManager& again = Again("keeper");
  // The unknown item is left out of the bag in memory, though the save still has it, as the end of
  // the test shows.
  EXPECT_EQ(Names(again.daojuItemList), std::vector<std::string>{"进化丹"});
  EXPECT_EQ(again.taskItemDic.at(119301)->param1, 8)
      << "this task has another id in today's tables";
  EXPECT_FALSE(again.character02) << "a hero that the tables don't know doesn't fight";
  ASSERT_TRUE(again.SaveData(0));
  EXPECT_TRUE(Record("keeper")["data"]["characterData"].contains("987"));
  EXPECT_EQ(Record("keeper")["data"]["daojuItemList"].back()["inventoryID"], "987654");

  Toasts();
  // Below /dev/null no file can be made, because it isn't a folder. So the save has to fail,
  // return false and tell the player.
  service.android_path = "/dev/null/";
  EXPECT_FALSE(again.SaveData(1));
  EXPECT_EQ(Toasts(), std::vector<std::string>{"保存数据出错了"});
}

// Writes bags, worn gear, the player and the heroes as plain files and reads them back, each time
// after the values in memory are gone or changed.
TEST_F(Store, PartsOfItStandInPlainFiles) {
  PlayerInfoManager& store = LogIn("scribe");
  for (int i : {0, 1}) EXPECT_TRUE(store.AddInventoryToKnapsack(sword, 1)) << i;
  const auto properties = store.inventoryItemlist[1]->extraProValues;
  EXPECT_TRUE(store.SaveInventoryItemListData(folder + "bag.txt"));
  // Emptied first, so that the two swords that are counted next can come from the file alone.
  store.inventoryItemlist.clear();
  store.ReadInventoryItemList("bag");
  ASSERT_EQ(store.inventoryItemlist.size(), 2u);
  // The index counts from 1, so the second sword has 2.
  EXPECT_EQ(store.inventoryItemlist[1]->index, 2);
  EXPECT_EQ(store.inventoryItemlist[1]->extraProValues,
            properties.empty() ? std::vector{0} : properties);

  // Gear that is worn is saved in the same way in both formats.
  const std::string worn =
      "index\tinventoryID\tisDressed\textraProIDs\textraProValues\tstrengthLevel\tstrengthMax\t"
      "holes\tholeIDs\n10101\t4011001\t1\t0\t0\t30\t40\t1\t0\n";
  // The row goes from the plain file into memory, from there into the save, and after another
  // login into a second plain file, which has to equal this text byte for byte.
  Files::Write(folder + "worn.txt", worn);
  store.ReadEquipCharacterItemData("worn");
  EXPECT_TRUE(store.SaveData(0));
  EXPECT_TRUE(Again("scribe").SaveEquipInCharacterItemData(folder + "again.txt"));
  EXPECT_EQ(Files::Read(folder + "again.txt"), worn);

  // These files are made from those that ship with the client, and from then on only they count.
  PlayerInfoManager& later = *PlayerInfoManager::_instance;
  // Again has destroyed the object that `store` refers to, so the current one is fetched here.
  for (const char* name : {"playerData", "characterData", "fubenListData", "localSettings"})
    later.ReadServerData(name);
  later.coin = 5'000'000'000;
  later.characterData.at(101)->lv = 9;
  EXPECT_TRUE(later.SavePlayerData(folder + "playerData.txt"));
  EXPECT_TRUE(later.SaveCharacterData(folder + "characterData.txt"));
  // Cleared after saving, so that the right sum can't be a leftover.
  later.coin = 0;
  later.ReadServerData("playerData");
  later.ReadServerData("characterData");
  EXPECT_EQ(later.coin, 5'000'000'000);
  EXPECT_EQ(later.characterData.at(101)->lv, 9);
  EXPECT_EQ(errors, std::vector<std::string>());
}

// Checks that a cost is paid in full or not at all, and that a reward stops where the bag is full.
TEST_F(Store, BagsGiveWhatTheyHave) {
  PlayerInfoManager& store = LogIn("trader");
  store.AddInventoryToKnapsack(pill, 4);
  EXPECT_FALSE(store.InventoryCost(pill, 10));
  // A copy of its own, not a second pointer to the same stack. The bag now holds 4 + 4 = 8 pills,
  // and 8 - 6 = 2 are left below, which also shows that the refused cost took nothing.
  store.daojuItemList.push_back(std::make_shared<InventoryItem>(*store.daojuItemList[0]));
  EXPECT_TRUE(store.InventoryCost(pill, 6)) << "from two stacks";
  EXPECT_EQ(store.ComputeInventoryNum(pill, store.daojuItemList), 2);

  // There is room for one piece of gear. The first entry of the reward fills it, the second brings
  // neither a sword nor a toast, and the pills still come because they lie in another bag.
  store.inventoryNumMax = 1;
  Toasts();
  store.AddReward({sword, sword, pill}, {5, 1, 2});
  EXPECT_EQ(Toasts(), (std::vector<std::string>{"获得 青竹剑x1", "获得 进化丹x2"}))
      << "the second sword has no room";
}

// Goes through the rest of the store in one long game: a quest, cards, treasure maps, a tower,
// bosses and a new day. Later parts use the bags as the earlier ones have left them.
TEST_F(Store, ADayOfTheStore) {
  PlayerInfoManager& store = LogIn("player");
  Toasts();

  // A quest's reward.
  Task quest{.id = 1, .coin = 50, .inventoryIDs = {sword, pill}, .inventoryNums = {1, 2}};
  // With no room for gear, the sword of the reward is missing from the toasts, yet the coins and
  // pills arrive and the task moves from step 2 to 3.
  store.inventoryNumMax = 0;
  TaskItem item{.id = 1, .taskId = 1, .task = &quest, .step = 2};
  item.RewardTask();
  EXPECT_EQ(item.step, 3);
  EXPECT_EQ(Toasts(), (std::vector<std::string>{"金钱+50", "获得 进化丹 x2"}));
  // Room is needed again for the gear that the treasure maps bring.
  store.inventoryNumMax = 48;

  // Uses a card. Asking for more cards than there are uses only those.
  Inventory card{.id = 5, .InventoryType = InventoryType::Card};
  // The two lists belong together by position: 100 coins and 5 diamonds for each card.
  card.infoTypes = {InfoType::Coin, InfoType::Diamond};
  card.values = {100, 5};
  auto cards = std::make_shared<InventoryItem>();
  cards->invetory = &card;
  cards->count = 2;
  store.daojuItemList.push_back(cards);
  const int64_t coins = store.coin;
  // Nine are asked for and two are there, so the player gets 2 * 100 coins and 2 * 5 diamonds.
  store.InventoryUse(cards, 9);
  EXPECT_EQ(store.coin, coins + 200);
  EXPECT_EQ(store.diamond, 10);
  EXPECT_EQ(store.ComputeInventoryNum(5, store.daojuItemList), 0);

  // Treasure maps: each opens a drop box.
  for (auto [id, box] : store.dropbox)
    for (const auto& found : DropInventory::DropIt(id, true)) EXPECT_GT(found->count, 0);
  // Adds up the counts over the four bags, so that it doesn't matter which of them a find goes to.
  const auto owned = [&] {
    int64_t sum = 0;
    for (const auto* bag : {&store.inventoryItemlist, &store.baoshiItemList, &store.daojuItemList,
                            &store.magicWeaponItemList})
      for (const auto& item : *bag) sum += item->count;
    return sum;
  };
  constexpr int treasureMap = 15, maps = 200;
  store.AddInventoryToKnapsack(treasureMap, maps);
  const int64_t before = owned();
  Toasts();
  // The maps were added last, so they are the last stack of the bag.
  store.InventoryUse(store.daojuItemList.back(), maps);
  int64_t told = 0;
  // The count follows the last x of a toast: "获得 进化丹x2" gives 2.
  for (const std::string& toast : Toasts()) told += std::stoi(toast.substr(toast.rfind('x') + 1));
  EXPECT_GT(told, 0);
  // The finds that were told come in and the 200 maps go out, so nothing is lost or added without
  // a toast.
  EXPECT_EQ(owned() - before, told - maps);

  // A tower: three enemies wait on each floor.
  store.hpPos01 = store.hpPos02 = store.hpPos03 = 1;
  EXPECT_FALSE(store.ChangeChallengeCurrentFloor(201, 1));
  // All three were at 1, so the smallest one shows whether each was filled up again for the next
  // floor.
  EXPECT_GT(std::min({store.hpPos01, store.hpPos02, store.hpPos03}), 1);
  EXPECT_EQ(store.challengeServerData[201]->historyFloor, 1);
  EXPECT_TRUE(store.ChangeChallengeCurrentFloor(201, store.challengeData[201].floorMax));

  // On the last map there is no next one, and after an overlord falls the next one comes.
  store.mapID = 1031;
  store.ClearMapToChangeMapID(true);
  EXPECT_EQ(Toasts().back(), "当前已经是最后地图！");
  for (const auto& [id, boss] : store.bossItem) {
    if (boss->bossData->type != BossType::Zhuzai) continue;
    const int before = store.currentZhuzaiId;
    // Two blows follow, with 0 and -3. The second strikes a boss that has already fallen and must
    // not move the id on once more.
    boss->leftHp = 5;
    store.ChanggeBossHp(id, 0);
    store.ChanggeBossHp(id, -3);
    EXPECT_EQ(store.currentZhuzaiId, before + 1);
    break;
  }

  store.isTodayQiandao = 1;
  store.vipLv = 3;
  Toasts();
  store.ShuaxinDataPerDay();
  EXPECT_EQ(Toasts(), (std::vector<std::string>{"铜符每日奖励：获得 灵石袋x2",
                                                "铜符每日奖励：获得 通灵券x10"}));
  EXPECT_EQ(store.isTodayQiandao, 0);
  EXPECT_EQ(store.leijidengluDays, 1);
  EXPECT_EQ(errors, std::vector<std::string>());
}

}  // namespace
