/*
 * Plays the item pages through the client, then asks the server about items by message, and at
 * last compares the tables and word lists with the drawings on disk. The client tests open an
 * item's sheet, tap a button and run frames until the player's record shows the effect. The
 * ItemsServer tests send requests through Answers and change or read the saved player through
 * server.WithPlayer, with no page between. The Drawings tests need neither player nor server.
 * Pictures and assets are named by relative paths, so the tests have to run in the folder that
 * holds assets.
 */
#include <filesystem>
#include <pugixml.hpp>

#include "config/counted.h"
#include "config/cultivationrows.h"
#include "config/elixir.h"
#include "config/item.h"
#include "config/monster.h"
#include "config/ruinsrows.h"
#include "config/taskrows.h"
#include "config/worldmap.h"
#include "core/DateTime.h"
#include "engine/Assets.h"
#include "engine/TextField.h"
#include "features/combat/FightSounds.h"
#include "features/combat/Fights.h"
#include "features/items/PackageInventoryInfo.h"
#include "features/items/SellItemPanel.h"
#include "ingame.h"
#include "look.h"
#include "player/CharacterData.h"
#include "player/itemtexts.h"
#include "player/records/dress.h"
#include "protocol/bag.h"
#include "protocol/dungeon.h"
#include "protocol/operations.h"
#include "protocol/partner.h"
#include "protocol/ruins.h"
#include "protocol/task.h"
#include "sandbox/cultivation/titles.h"
#include "sandbox/pairs.h"
#include "sandbox/quests/tasks.h"
#include "server.h"
#include "theme/Brush.h"
#include "theme/Drawing.h"
#include "theme/NameList.h"
#include "theme/Spells.h"

using namespace GameServerMessage;

namespace {

// Both end in a slash, so that a test only appends the name of a button.
const std::string bag = "Pages/InventoryUI/", sheet = "Dialogs/PackageInventoryInfo/Bg/Info/";

using ItemsTest = InGameTest;

// Swallows a stack pill by pill while the server refuses, stays silent, answers late and then
// answers as it should. After each tap the button must come free again, and the count must grow
// only if an answer came.
TEST_F(ItemsTest, AnItemIsUsedUntilTheLast) {
  const std::string use = sheet + "btnList/useBtn";
  const float health = player.character01->battleProperty._hpMax;
  // The adventure goes on, and may add to the stack: the player's record tells what he swallowed.
  const Shared<InventoryItem> pills = player.GetInventoryInfo(1101, 0);
  // There is no record before the first pill of a kind, which counts as none swallowed.
  const auto swallowed = [&] {
    const auto record = player.listDanYaoInfo.find(pills->invetory->id);
    return record == player.listDanYaoInfo.end() ? 0 : record->second->count;
  };
  std::vector<Answer> answers{Answer::Refused, Answer::Missing, Answer::Late};
  // Three troubled answers are followed by 47 good ones. The limit ends the loop even if fights
  // keep adding pills to the stack.
  answers.resize(50, Answer::Given);
  for (const Answer answer : answers) {
    if (!player.daojuItemList.contains(pills->index)) break;
    // True in the first round, and again after the late answer, since Tap closes the sheet and
    // leaves the page before that answer comes.
    if (!IsShown(use)) {
      ASSERT_TRUE(Tap("Bars/MenuBtn/PackageBtn"));
      ASSERT_TRUE(Tap(bag + "ScorollPanel/inventoryBtn"));
      PackageInventoryInfo::Instance().Show(pills);  // its cell moves when a fight brings more
      ExpectReadable(stage.Root().At("Dialogs/PackageInventoryInfo"));
      stage.SavePicture("out/item.png");
    }
    const int before = swallowed();
    Tap(use, answer);
    // When the answer is missing, the button comes free only once the client stops waiting for it.
    // The longer frames of 0.1 seconds bring that moment sooner.
    const auto isFree = [&] { return !model.Awaits<TosUsePackageItem>(); };
    ASSERT_TRUE(Until(isFree, 0.1f)) << "the button stays locked";
    // Relies on the order of the enum: Refused and Missing lie below Late and give 0, Late and
    // Given give 1. One tap may therefore never count for two pills.
    EXPECT_EQ(swallowed() - before, answer >= Answer::Late);
    // The sheet stays open for the next pill. It is gone if the player has left it or if that was
    // the last one.
    EXPECT_EQ(IsShown(use), answer != Answer::Late && player.daojuItemList.contains(pills->index));
  }
  // The late answer gives one pill, so at least four of the good ones must have worked too.
  EXPECT_GE(swallowed(), 5);
  EXPECT_GT(player.character01->battleProperty._hpMax, health);
}

// Sells part of a stack through the dialog and checks the price in the message that the player
// sees.
TEST_F(ItemsTest, AsManyAreSoldAsWereChosen) {
  const Shared<InventoryItem> stack = player.daojuItemList.begin()->second;
  const std::string dialog = "Dialogs/SellItemPanel/";
  SellItemPanel::Sell(stack);
  Settle();
  ExpectReadable(stage.Root().At("Dialogs/SellItemPanel"));
  for (int more = 0; more < 2; ++more) ASSERT_TRUE(Tap(dialog + "#addBtn"));
  stage.SavePicture("out/sell.png");
  ASSERT_TRUE(Tap(dialog + "keys/#sureBtn"));
  // The dialog begins with one piece and two taps add two more, so three are paid for: at a price
  // of 10 the message is "金币+30".
  EXPECT_TRUE(
      Until([&] { return WasTold(fmt::format("金币+{}", 3 * stack->invetory->salePrice)); }));
}

// A player far into the game, whose bags hold the cards, pills and books that these tests fetch by
// their id.
class RichItemsTest : public InGameTest {
 protected:
  RichItemsTest() : InGameTest(Progress::End) {}
};

// Checks that the button of a card or book is dimmed while using it would do nothing, and lights
// up once the player's state allows it.
TEST_F(RichItemsTest, ACardRestsWhileItCanDoNothing) {
  // Shows the item with this id from either bag and tells whether the button has its full opacity.
  // The item has to be in one of the two bags. Each call shows the sheet anew, so it reflects
  // changes made to the player just before.
  const auto isReady = [&](int id, const char* key = "sellBtn") {
    for (const auto* bag : {&player.daojuItemList, &player.skillItemList})
      for (const auto& [index, it] : *bag)
        if (it->invetory->id == id) PackageInventoryInfo::Instance().Show(it);
    Settle(1.2f);  // what changes here by itself is seen within a second
    return stage.Root().At(sheet + "btnList/" + key).Alpha() == 1;
  };
  const int heartPill = 12, dayCard = 526;
  EXPECT_TRUE(isReady(heartPill));
  // The client's record is changed directly, without the server, as only the look of the button is
  // tested.
  player.character01->learnedSkillList.clear();
  EXPECT_FALSE(isReady(heartPill)) << "there is nothing to forget";

  EXPECT_FALSE(isReady(dayCard)) << "he has done none of today's tasks";
  // Finishes the daily tasks alone; the other tasks keep their step, for the card depends only on
  // today's.
  for (const auto& [id, item] : player.taskItemDic)
    if (item->task->type == TaskType::Dayly) item->step = VQTASKSTATUS_REWARD;
  EXPECT_TRUE(isReady(dayCard));

  const int book = 2105;
  EXPECT_TRUE(isReady(book, "useBtn"));
  // The same book was ready a moment ago, so the level alone makes the difference.
  player.jingjieLevel = 1;
  EXPECT_FALSE(isReady(book, "useBtn")) << "the book needs a higher realm";
}

// Uses cards for a name, a sex and a title, then puts a costume on and takes it off. Each change
// must show in the player's record, and the dialogs must close after success.
TEST_F(RichItemsTest, ACardChangesWhoHeIs) {
  // Opens the card's sheet and taps sellBtn, which is the button that uses a card, whatever its
  // name says.
  const auto useCard = [&](int id) {
    PackageInventoryInfo::Instance().Show(player.GetInventoryInfo(id, 0));
    Settle();
    EXPECT_TRUE(Tap(sheet + "btnList/sellBtn"));
  };
  const int nameCard = 11, sexCard = 16, titleCard = 1431;
  useCard(nameCard);
  const std::string rename = "Dialogs/ChangeName/";
  // An empty name and one of seven characters must be refused; the third is good.
  for (const char* name : {"", "七个字的长名字", "林远"}) {
    stage.Root().At(rename + "InputField").Get<TextField>()->Set(name);
    if (player.playerName == "云舟") stage.SavePicture("out/name.png");
    ASSERT_TRUE(Tap(rename + "Button"));
    Wait();
    // Both sides are false for the refused names, as the old name stays and so does the dialog.
    // Both are true for the last, so a dialog that closes without a new name fails too.
    EXPECT_EQ(player.playerName == "林远", !IsShown("Dialogs/ChangeName")) << name;
  }
  // The name is held twice, by the player and by his character, and both have to follow.
  EXPECT_EQ(player.character01->name, "林远") << "on all his pages";

  useCard(sexCard);
  // Read while the dialog is open, before its button sends the request; the card alone changes
  // nothing yet.
  const int sex = player.sexIndex;
  ExpectReadable(stage.Root().At("Dialogs/ChangeSex"));
  stage.SavePicture("out/sex.png");
  ASSERT_TRUE(Tap("Dialogs/ChangeSex/Button"));
  EXPECT_TRUE(Until([&] { return player.sexIndex != sex && !IsShown("Dialogs/ChangeSex"); }));

  useCard(titleCard);
  EXPECT_TRUE(Until([&] { return !player.chenghaoItem.empty(); }));

  MyLauncher::Show("ChangeShizhuangPanel");
  Settle();
  const std::string costumes = "Dialogs/ChangeShizhuangPanel/";
  ASSERT_TRUE(Tap(costumes + "randomBtn"));
  // Looks the costume up at each call, since the record may change with every answer. at() throws
  // if the player doesn't own costume 1001.
  const auto isWorn = [&] { return player.shizhuangItem.at(1001)->isDressd; };
  ASSERT_TRUE(Tap(costumes + "chuandaiBtn"));
  EXPECT_TRUE(Until(isWorn));
  Wait();
  // The same button takes the costume off again, so the first change has to be complete before
  // this tap.
  ASSERT_TRUE(Tap(costumes + "chuandaiBtn"));
  EXPECT_TRUE(Until([&] { return !isWorn(); }));
}

TEST_F(RichItemsTest, TeaPillsAndACharmDoWhatTheySay) {
  constexpr int tea = 524, pill = 1101, charm = 97, cliff = 101;
  // A failed ASSERT_TRUE leaves only this lambda, not the test, so the item's id is added to the
  // message to tell which step went wrong.
  const auto press = [&](int item, const char* key) {
    PackageInventoryInfo::Instance().Show(player.GetInventoryInfo(item, 0));
    Settle();
    ASSERT_TRUE(Tap(sheet + "btnList/" + key)) << item;
  };
  const int64_t insight = player.jingjieCurrentXiuwei;
  press(tea, "sellBtn");
  // At least the insight of one InsightAt for his level has to come. More is fine, because the
  // adventure goes on meanwhile.
  EXPECT_TRUE(Until(
      [&] { return player.jingjieCurrentXiuwei >= insight + InsightAt(player.jingjieLevel); }));

  const int pills = player.ComputeInventoryNum(pill);
  // With a single pill, "all" could not be told from "one".
  ASSERT_GT(pills, 1);
  press(pill, "allBtn");
  EXPECT_TRUE(Until([&] {
    const auto swallowed = player.listDanYaoInfo.find(pill);
    // He may have swallowed some of this kind before, so the record can exceed the size of the
    // stack.
    return swallowed != player.listDanYaoInfo.end() && swallowed->second->count >= pills;
  }));

  // The charm takes him to the cliff. He then goes back to 0, so that the second use starts from
  // the same place as the first.
  press(charm, "sellBtn");
  EXPECT_TRUE(Until([&] { return player.chuansongMapID == cliff; }));
  model.CTosChangeChuanSongMap(0);
  EXPECT_TRUE(Until([&] { return player.chuansongMapID == 0; }));
  ASSERT_TRUE(Fights::OnFigthFubenBtnClick(/*fubenID=*/1001));
  press(charm, "sellBtn");
  // Until would be content at once, as the place is 0 already. Some time has to pass in which a
  // wrong change could arrive.
  Wait();
  EXPECT_EQ(player.chuansongMapID, 0) << "the charm doesn't break off a fight in a dungeon";
}

TEST_F(RichItemsTest, AnItemToReadTellsItsLimitsAndItsSource) {
  struct Case {
    int id;
    const char* text;
  };
  // Each item is paired with words that its page must contain: a limit for the first, a source for
  // the other two.
  for (const auto& [id, text] :
       {Case{1101, "无上限"}, Case{545, "寻宝罗盘"}, Case{1401, "战魂兑换"}}) {
    ToolManager::ShowInventoryCfg(id);
    Settle();
    const SceneObject& page = stage.Root().At("Dialogs/ChakanDaoJuInfoPanel");
    ExpectReadable(page);
    bool isThere = false;
    // Searches each text below the page, so the test holds wherever on the page the words stand.
    for (const Text* line : page.AllBelow<Text>())
      isThere |= line->Get().find(text) != std::string::npos;
    EXPECT_TRUE(isThere) << text;
  }
}

using ItemsServer = ServerTest;

// Tries one piece of each stack of a new player. The server must either confirm the use and send
// the changed bag, or do neither.
TEST_F(ItemsServer, WhatHasNoUseStaysInTheBag) {
  const auto login = Enter(1, Progress::Beginner);
  int useless = 0;
  for (const PackageItemInfo& item : Find<TocPackageAll>(login)->Items) {
    const auto told =
        Answers(TosUsePackageItem{.type = VQPACKAGETYPE_ITEM, .index = item.index, .count = 1});
    const bool isUsed = Find<TocUsePackageItem>(told) != nullptr;
    EXPECT_EQ(Find<TocUpdatePackageMul>(told) != nullptr, isUsed) << item.configID;
    // Counts the refusals, since the loop would prove nothing about useless items if the bag held
    // none.
    useless += !isUsed;
  }
  EXPECT_GT(useless, 0) << "medicine is for fights";
}

// Every item that can be used has an effect on a player to whom it can happen: here he has a wife,
// a retreat that goes on, wounds in a ruin, and a day on which he has done much already.
TEST_F(ItemsServer, NothingIsUsedInVain) {
  // These items open a page, which sends a request of its own.
  constexpr InfoType withPages[] = {InfoType::ChangeName,    InfoType::ChangeSex,
                                    InfoType::ChongzhiSkill, InfoType::Chenghao,
                                    InfoType::Shizhuang,     InfoType::DongfuShuji,
                                    InfoType::ChuanSongFu,   InfoType::DaoChangGaiMingCard};
  // The server's time is read from this variable by reference, so adding to it later moves the
  // server's clock.
  time_t clock = DateTime{2026, 12, 24, 4}.Seconds();
  server.now = [&] { return clock; };
  const int32_t actorID = Find<TocEnterGame>(Enter(1, Progress::Husband))->Info->ActorID;
  clock += 2 * 3600;  // the beast of the season has fled

  // Enters each relic for one player. The keys that the entrance costs are given first, or the
  // request would be refused.
  for (const auto [id, castle] : tables.castleData) {
    if (castle->type != WorldMapType::SoloRelic) continue;
    std::vector<ItemInfo> keys;
    for (const auto& [key, count] : Counted(castle->ids, castle->nums))
      keys.push_back({.id = key, .count = count});
    server.WithPlayer(actorID, [&](Visit& visit) { visit.Give(keys); });
    Answers(TosEnterYiJi{.yijiId = castle->param1});
  }
  // Any ruin will do, so the first row is taken. A team has to be founded before it can start, and
  // the start needs the teamID from the answer.
  const int32_t ruin = (*tables.yiJiTanXianDatas.begin()).first;
  const auto founded = Answers(TosCreateMultipleInstanceTeam{
      .fubenID = ruin, .name = "同行", .fubenTypeFlag = TeamFor::Ruins});
  Answers(TosMultipleInstanceTeamOp{
      .teamID = Find<TocSelfMultipleInstanceTeamInfo>(founded)->info->teamID,
      .fubenID = ruin,
      .iParam = int32_t(RuinsOp::Start),
      .fubenTypeFlag = TeamFor::Ruins});
  // Now his record is set so that the items find something to change: counters above zero, emptied
  // lists, a retreat that has begun and finished daily tasks.
  server.WithPlayer(actorID, [&](Visit& visit) {
    Player& player = visit.player;
    player.props->LeftDushiTimes = player.props->ZhuanpanIndex = player.props->MingshengValue = 3;
    player.props->JingjieLevel = 100;  // which the best pills ask for
    player.chars.at(0).mainData->tianjiHp *= 3;
    for (const int32_t art : {Paired::xiandaoshu, Paired::fenshenshu}) player.SetValue(art, 0);
    player.Of<TocUpdateJiaYuanInfo>().jiajuIDs.clear();
    player.Of<TocUpdateJiaYuanInfo>().peifangids.clear();
    player.Of<TocUpdateDongFuCanWuInfo>() = {.id = 136, .startTime = int32_t(clock)};
    for (TaskInfo& task : player.Of<Tasks>().all)
      if (tables.taskData[task.taskID].type == TaskType::Dayly) task.status = VQTASKSTATUS_REWARD;
  });

  // All items are tried on the same player one after another, so the effects of the earlier ones
  // stay with him.
  for (const auto [id, kind] : tables.inventory) {
    const bool isUsable =
        kind->InventoryType == InventoryType::Card || kind->InventoryType == InventoryType::Drag;
    if (!isUsable || std::ranges::count(withPages, kind->infoTypes.at(0))) continue;
    SCOPED_TRACE(fmt::format("{} {}", id, kind->name));
    // Gives the piece an index of its own, apart from those in the bag: item 524 gets 900000524.
    const PackageItemInfo held{.index = 900'000'000 + id, .configID = id, .count = 1};
    std::string before, after;
    server.WithPlayer(actorID, [&](Visit& visit) {
      // Other pieces of the kind are removed first, so the server can only take this one.
      std::erase_if(visit.player.bags->Items,
                    [&](const auto& item) { return item.configID == held.configID; });
      // The record is written down before the piece is added. Otherwise its mere disappearance
      // would count as an effect.
      before = visit.player.ToFile();
      visit.player.bags->Items.push_back(held);
    });
    const auto told = Answers(TosUsePackageItem{
        .type = VQPACKAGETYPE_ITEM, .index = held.index, .configID = id, .count = 1});
    bool isSpent = false;
    server.WithPlayer(actorID, [&](Visit& visit) {
      // erase_if returns how many it removed: 0 means that the server has taken the piece. One
      // that was left is removed here, so that the records before and after are both without it.
      isSpent = !std::erase_if(visit.player.bags->Items,
                               [&](const auto& item) { return item.index == held.index; });
      after = visit.player.ToFile();
    });
    EXPECT_TRUE(Find<TocUsePackageItem>(told) && isSpent);
    EXPECT_TRUE(before != after) << "it is gone for nothing";
  }
}

// The three sales add up in the same visit, so their order matters. At a price of 7 they bring
// 69,993, then 7 for the ten-thousandth piece, then 14 for the next.
TEST_F(ItemsServer, WhoHasSoldTenThousandPiecesIsPaidTwiceAsMuch) {
  const int32_t actorID = Find<TocEnterGame>(Enter(1, Progress::Beginner))->Info->ActorID;
  server.WithPlayer(actorID, [&](Visit& visit) {
    const Inventory& sword = tables.inventory[4011010];
    EXPECT_EQ(PaidFor(visit, sword, 9'999), 9'999 * sword.salePrice);
    EXPECT_EQ(PaidFor(visit, sword, 1), sword.salePrice);
    EXPECT_EQ(PaidFor(visit, sword, 1), 2 * sword.salePrice);
  });
}

// One message has no room for thousands of pieces, so the server sends several.
TEST_F(ItemsServer, WhatThousandsOfChestsBringIsTold) {
  const int32_t actorID = Find<TocEnterGame>(Enter(1, Progress::Beginner))->Info->ActorID;
  constexpr int32_t chest = 4004, many = 3000, sword = 4012030;
  int64_t index = 0;
  server.WithPlayer(actorID, [&](Visit& his) {
    his.Give({{.id = chest, .count = many}});
    // Give has just put the chests at the end of the bag; their index is needed to use them.
    index = his.player.bags->Items.back().index;
  });
  // Opens all 3000 chests with one request, which must still be confirmed.
  EXPECT_TRUE(Find<TocUsePackageItem>(Answers(TosUsePackageItem{
      .type = VQPACKAGETYPE_ITEM, .index = index, .configID = chest, .count = many})));

  size_t owned = 0, told = 0;
  server.WithPlayer(actorID, [&](Visit& his) {
    his.Give({{.id = sword, .count = many}});
    owned = his.player.bags->Equips.size();
  });
  // What is answered here is dropped, so that the count below begins with the new login.
  Answers(TosHeartBeat{});
  for (const Received& each : Answers(TosEnterGame{.UserID = 1, .mtKey = "", .sKey = ""})) {
    // The sub tells the type of the message, which makes the cast right. The pieces are added up
    // over the full bag and the updates that follow it.
    if (each.sub == envelopeOf<TocPackageAll>.sub)
      told += static_cast<const TocPackageAll*>(each.message.get())->Equips.size();
    if (each.sub == envelopeOf<TocUpdatePackageMul>.sub)
      told += static_cast<const TocUpdatePackageMul*>(each.message.get())->Equips.size();
  }
  // Equality finds both pieces that were left out and pieces that were told twice.
  EXPECT_EQ(told, owned);
}

// In "黑风狼王" both 王 and 狼王 stand at the end, and the longer wins. In "狼牙山鬼王" 狼 stands at the front
// and doesn't count. A number such as x20 after the name is passed over.
TEST(Drawings, TheLongestWordAtTheEndOfANameDecides) {
  const NameList list = ReadNameList("# Beasts\n狼 wolf\n王 crown # any king\n狼王 alpha\n");
  constexpr std::pair<const char*, const char*> drawings[] = {
      {"雪狼", "wolf"}, {"黑风狼王", "alpha"}, {"狼牙山鬼王", "crown"}, {"雪狼x20", "wolf"}};
  for (const auto& [name, drawing] : drawings) EXPECT_EQ(FindName(list, name)->front(), drawing);
  EXPECT_FALSE(FindName(list, "狼牙"));
}

// Takes the path below drawings without its ending, as the lists and the href of a drawing give
// it.
bool IsDrawing(const std::string& name) {
  return Assets::Read("drawings/" + name + ".svg").has_value();
}

TEST(Drawings, EveryWordOfTheListsHasItsDrawing) {
  // value() throws if a list is missing, so a lost list can't pass as an empty one.
  const auto read = [](const std::string& list) {
    return ReadNameList(Assets::Read("drawings/" + list + ".txt").value());
  };
  // In these lists the first entry after the word is a file in the folder named like the list.
  for (const std::string list :
       {"foes", "items", "places", "benches", "halls", "palace", "roundels", "skills", "tasks",
        "shelves", "carvings", "books", "lanterns"})
    for (const auto& [word, line] : read(list))
      EXPECT_TRUE(IsDrawing(list + "/" + line[0])) << word;
  for (const auto& [word, line] : read("tasks")) {
    if (line[0] != "menu") continue;  // "menu scene=cave" shows the drawing menu/cave
    // Takes what follows the equals sign: "scene=cave" gives "cave".
    EXPECT_TRUE(IsDrawing("menu/" + line.at(1).substr(line[1].find('=') + 1))) << word;
  }
  for (const auto& [word, line] : read("sights"))
    EXPECT_TRUE(IsDrawing("sights/land/" + line[0])) << word;
  for (const auto& [word, line] : read("menu"))
    EXPECT_TRUE(Assets::Read("scrolls/" + line[0] + ".jpg")) << word;
  for (const auto& [word, line] : read("vistas"))
    EXPECT_TRUE(Assets::Read("vistas/" + line[0] + ".jpg")) << word;
  // A word may have several emblems here, and they all lie in one folder, whichever list names
  // them.
  for (const std::string list : {"item", "skill", "effect", "task"})
    for (const auto& [word, icons] : read("emblems/" + list))
      for (const std::string& icon : icons) EXPECT_TRUE(IsDrawing("emblems/" + icon)) << word;
}

// What no list knows is painted as a medal with the first character of its name, or not at all.
TEST_F(ItemsServer, WhatTheTablesNameHasItsDrawing) {
  const auto read = [](const std::string& list) {
    return ReadNameList(Assets::Read("drawings/" + list + ".txt").value());
  };
  // Only asks whether a list knows the name. For items, foes and places, the test above checks
  // that the drawing exists.
  const auto expectDrawings = [&](const char* list, const auto& table) {
    const NameList drawings = read(list);
    for (const auto [id, row] : table) EXPECT_TRUE(FindName(drawings, row->name)) << row->name;
  };
  expectDrawings("items", tables.inventory);
  expectDrawings("foes", tables.monster);
  expectDrawings("honours", tables.chenghaoData);
  const NameList places = read("places");
  for (const auto [id, castle] : tables.castleData) {
    if (castle->type != WorldMapType::SoloRelic) continue;
    EXPECT_TRUE(FindName(places, castle->name)) << castle->name << ", seen before the visit";
  }
}

// Without a sound of its own, a skill would be silent.
TEST(Drawings, EverySkillInAFightHasASound) {
  // Goes from the skill to its drawing and from there to the sound, so a drawing that
  // ComposeFightSound doesn't know fails here.
  for (const auto& [skill, line] : ReadNameList(Assets::Read("drawings/spells.txt").value()))
    EXPECT_TRUE(ComposeFightSound(DrawingOfSpell(skill))) << skill;
  EXPECT_TRUE(ComposeFightSound(DrawingOfSpell("a skill without a line")));
}

// His eyebrows are in a drawing within a drawing, five levels deep.
TEST(Drawings, SomebodyOnASkillHasAFace) {
  // Paints the icon with eyebrows of this colour and adds up the red of its pixels. Nothing else
  // differs between two calls, so the sums differ only if the colour reaches the innermost
  // drawing.
  const auto redOf = [](const char* eyebrows) {
    Bitmap icon(100, 100);
    Brush brush(icon, /*pixelsPerUnit=*/1);
    EXPECT_TRUE(PaintDrawing(brush, "skills/flute", brush.Whole(), {{"brow", eyebrows}}));
    int red = 0;
    for (const Color& pixel : icon.pixels) red += pixel.r;
    return red;
  };
  EXPECT_GT(redOf("#ff0000"), redOf("#000000"));
}

// The client paints a broken file only as far as it can read it, and says nothing.
TEST(Drawings, NoFileIsBroken) {
  for (const char* folder : {"assets/drawings", "assets/backdrops"})
    for (const auto& file : std::filesystem::recursive_directory_iterator(folder)) {
      if (file.path().extension() != ".svg" && file.path().extension() != ".xml") continue;
      pugi::xml_document document;
      const auto read = document.load_file(file.path().c_str());
      EXPECT_TRUE(read) << file.path() << ": " << read.description() << " at byte " << read.offset;
      // A drawing can use others by name, and each has to exist as well.
      for (const auto& part : document.select_nodes("//use/@href")) {
        const std::string name = part.attribute().value();
        // A name with a brace is completed only when it is painted, so there is no file to look
        // for yet.
        const bool isChosenLater = name.find('{') != name.npos;
        EXPECT_TRUE(isChosenLater || IsDrawing(name)) << file.path() << " lacks " << name;
      }
    }
}

}  // namespace
