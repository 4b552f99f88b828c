/*
 * Sends the player's servant to work through the game's own pages and checks what he did, what he
 * reported and when he stopped. EnterWithServant gives the player a servant and opens his page,
 * Allow raises a limit on the settings page, and Order starts a job by the label on its button. A
 * job runs over many frames, so the tests wait for the report page or a message before they read
 * the player's counters. Several tests break a run off, by a lost connection, a stop button or a
 * refusal, and then check that work can go on.
 */
#include "aging.h"
#include "config/item.h"
#include "engine/Files.h"
#include "features/benches/smelting.h"
#include "player/LocalCacheData.h"
#include "player/records/dungeonrecords.h"
#include "protocol/ruins.h"
#include "sandbox/newpieces.h"

using namespace GameServerMessage;

namespace {

// These are path prefixes. They end with a slash, so a child's name can be appended directly.
const std::string page = "Pages/LingPuPanel/", report = "Pages/LingPuInfoPanel/",
                  settings = "Dialogs/LingpuSetPanel/", times = "Details/LingPuTimeTiaoZheng/";

class ServantTest : public AgingTest {
 protected:
  // Enters with a player who has his servant already.
  void EnterWithServant(const std::function<void(Player&)>& change = {}) {
    // The servant is given before change runs, so a test may still overwrite him there.
    Enter(Progress::End, [=](Player& player) {
      player.Of<TocUpdateJiaYuanInfo>().lingpu = LingPuInfo{.lv = 1};
      if (change) change(player);
    });
    MyLauncher::Show("LingPuPanel");
    Wait();
  }
  // Finds the row by the text on its button and taps the button of that same row. False means that
  // the tap failed, not that the servant refused.
  bool Order(const std::string& work) {
    return Tap(RowWith(page + "list", "btn/Text", work) + "btn");
  }
  // Allows the servant to do this the given number of times.
  void Allow(const std::string& what, int count) {
    // A failed ASSERT leaves this helper but not the test that called it, which then goes on with
    // the old limit.
    ASSERT_TRUE(Tap(page + "setBtn"));
    ASSERT_TRUE(Tap(settings + what + "/btn"));
    // Every tap adds one to the number already shown, so count is an increase and not a total.
    for (int i = 0; i < count; ++i) ASSERT_TRUE(Tap(times + "numbers/plusBtn"));
    ASSERT_TRUE(Tap(times + "sureBtn"));
    ASSERT_TRUE(Tap(settings + "sureBtn"));
  }
};

TEST_F(ServantTest, HeFightsAsOftenAsHeMayAndTellsOfIt) {
  // Enters without a servant, because getting him is part of this test: his page opens after the
  // deal is confirmed.
  Enter(Progress::End);
  MyLauncher::Show("JiaYuanPanel");
  Wait();
  ASSERT_TRUE(Tap("Pages/JiaYuanPanel/lingpuBtn"));
  ASSERT_TRUE(Tap("Details/SureDealPanel/Button"));
  ASSERT_TRUE(Until([&] { return IsShown(page); }));
  Wait();
  Allow("fights", 2);
  EXPECT_EQ(player.lingPuInfo->quicFightAutoBuyTimesc, 2);
  ASSERT_TRUE(Order("快速战斗"));
  ASSERT_TRUE(Until([&] { return IsShown(report); }));
  EXPECT_TRUE(Hears("已达到设置快速战斗次数限制"));
  // The first quick fight of a day is free but is counted too: 1 free and 2 bought fights make 3.
  EXPECT_EQ(player.saodangBuyTimes, 3);
  EXPECT_EQ(TextOf(report + "state"), "任务完成");
  // The text after << is evaluated only when the check fails, so front() isn't called on an empty
  // list.
  EXPECT_TRUE(errors.empty()) << errors.front();
}

TEST_F(ServantTest, HeSweepsDungeonsToTheLastEntryAndSmeltsTheSpoils) {
  int64_t treasure = 0;
  EnterWithServant([&](Player& player) {
    const Inventory& kind = tables->inventory[7216060];
    // This unstrengthened piece must survive both smeltings. Its index is kept, since the index is
    // the key under which the item list is searched at the end.
    player.bags->Equips.push_back(MakeEquip(*tables, player, kind));
    treasure = player.bags->Equips.back().index;
    player.bags->Equips.back().strengthLevel = 0;
  });
  Allow("entries", 2);
  // Smelting is a switch without a number, so Allow can't set it. It takes a second visit to the
  // settings.
  ASSERT_TRUE(Tap(page + "setBtn"));
  ASSERT_TRUE(Tap(settings + "smelting"));
  ASSERT_TRUE(Tap(settings + "sureBtn"));
  const auto spare = [&] {  // pieces that the furnace may have
    return std::ranges::count_if(player.inventoryItemlist, [](const auto& piece) {
      return IsSpare(*piece.second) && !IsBetterThanWorn(*piece.second);
    });
  };
  // Read before the sweep. A higher value after it shows that spoils were smelted during the run,
  // before the separate smelting job is ordered below.
  const int64_t smelted = player.lianhuaValue;
  ASSERT_TRUE(Order("单人副本"));
  ASSERT_TRUE(Hears("执行完成"));
  // Both dungeons must be used up, with the bought entries included.
  for (const int dungeon : {1001, 1007}) EXPECT_EQ(player.fubenListData.at(dungeon)->times, 0);
  EXPECT_EQ(player.fubenBuyTimes, 2) << "he buys no more than he may";
  EXPECT_GT(player.lianhuaValue, smelted);

  ASSERT_TRUE(Tap(report + "closeBtn"));
  ASSERT_TRUE(Order("立即炼化"));
  ASSERT_TRUE(Until([&] { return TextOf(report + "state") == "任务完成"; }));
  EXPECT_LE(spare(), 3) << "the party may have found a few more";
  EXPECT_TRUE(player.inventoryItemlist.contains(treasure));
  EXPECT_TRUE(errors.empty()) << errors.front();
}

// One refusal would end the servant's whole run.
TEST_F(ServantTest, HeLeavesOutDungeonsBeyondHisMastersRealm) {
  // The player gets exactly the realm that the tower asks for. The tower must therefore still be
  // swept, while the terrace keeps its entries.
  constexpr int tower = 1006, terrace = 1007;
  EnterWithServant(
      [](Player& player) { player.props->JingjieLevel = tables->fubendata[tower].jingJieLv; });
  ASSERT_TRUE(Order("单人副本"));
  EXPECT_TRUE(Hears("执行完成"));
  EXPECT_EQ(player.fubenListData.at(tower)->times, 0);
  EXPECT_GT(player.fubenListData.at(terrace)->times, 0);
}

// The report of the sweep that was lost with the connection comes later. The other dungeons are
// still to be done.
TEST_F(ServantTest, ALateReportDoesntEndWhatWasBrokenOff) {
  EnterWithServant();
  LoseAnswerTo(RowWith(page + "list", "btn/Text", "单人副本") + "btn");
  EXPECT_TRUE(WasTold("连接中断，灵仆已停手，请重新吩咐"));
  later += 5;
  ASSERT_TRUE(Until([&] { return IsShown(report); }));
  // The late report opens the page, but it mustn't turn the broken-off job into a finished one.
  EXPECT_EQ(TextOf(report + "state"), "任务中断");
  ASSERT_TRUE(Tap(report + "closeBtn"));
  // A different job runs to its end first, which shows that the interruption doesn't cling to
  // later reports. Then the sweep itself is ordered again.
  ASSERT_TRUE(Order("天机之争"));
  ASSERT_TRUE(Until([&] { return IsShown(report); }));
  EXPECT_EQ(TextOf(report + "state"), "任务完成");
  ASSERT_TRUE(Tap(report + "closeBtn"));
  ASSERT_TRUE(Order("单人副本"));
  ASSERT_TRUE(Hears("执行完成"));
  EXPECT_EQ(TextOf(report + "state"), "任务完成");
}

// The report of his fight comes when his master has left this page.
TEST_F(ServantTest, HisFightDoesntBreakOffHisMasters) {
  EnterWithServant();
  ASSERT_TRUE(Fights::OnFigthFubenBtnClick(1001));
  // Taps with the bare pointer, so that the test can leave the page while the request is still
  // unanswered.
  ASSERT_TRUE(stage.pointer.Tap(RowWith(page + "list", "btn/Text", "援助首领") + "btn"));
  ASSERT_TRUE(Until([&] { return model.Awaits<TosFightYuanZhuBoss>(); }));
  ASSERT_TRUE(stage.pointer.Tap("Bars/MenuBtn/PackageBtn"));
  EXPECT_TRUE(Until([&] { return IsShown("Dialogs/ZhanDouJieSuanPanel"); }));
  EXPECT_EQ(Adventure::Manner(), CombatManner::Fuben);
}

TEST_F(ServantTest, WhatHeBuysIsTickedOnce) {
  const std::string device = testing::TempDir() + "servant/";
  std::filesystem::remove_all(device);
  // The folder is emptied and set before the shop's ticks are read, so ticks from an earlier run
  // can't take part.
  Files::SetDataFolder(device);
  LocalCacheData::ReadLingPuShop();
  EnterWithServant();
  const std::string shop = "Pages/LingPuShopPanel/";
  ASSERT_TRUE(Order("自动采买"));
  const auto tick = [&](std::string_view offer) {
    return Tap(RowWith(shop + "list", "nameText", offer) + "Toggle");
  };
  for (const char* offer : {"阅历卷轴", "真龙魔血x50", "渡劫符"}) ASSERT_TRUE(tick(offer));
  const int64_t coin = player.coin;
  const int diamond = player.diamond;
  const auto left = [&](std::string_view offer) {
    return TextOf(RowWith(shop + "list", "nameText", offer) + "count");
  };
  // Starts and stops at once. One offer is then sold out, while the scrolls, although ticked
  // first, still have all 5 left. The second start buys the rest.
  ASSERT_TRUE(stage.pointer.Tap(shop + "BtnGet"));
  EXPECT_TRUE(Tap(shop + "buyBg/BtnStop"));
  EXPECT_EQ(left("真龙魔血x50"), "剩余0次") << "the first purchase was already under way";
  EXPECT_EQ(left("阅历卷轴"), "剩余5次");
  ASSERT_TRUE(Tap(shop + "BtnGet"));
  ASSERT_TRUE(Until([&] { return !IsShown(shop + "buyBg"); }));
  EXPECT_LT(player.coin, coin);
  EXPECT_LT(player.diamond, diamond);
  EXPECT_EQ(left("阅历卷轴"), "剩余0次");
  ASSERT_TRUE(Tap(shop + "closeBtn"));

  // Reads the ticks for a neighbouring account and then for his own again. His own choice has to
  // come back: what he ticked is still to be bought, and what he didn't tick is not.
  for (const int account : {player.platMainID + 1, player.platMainID}) {  // somebody else was here
    player.platMainID = account;
    LocalCacheData::ReadLingPuShop();
  }
  ASSERT_TRUE(Order("自动采买"));
  EXPECT_EQ(TextOf(RowWith(shop + "list", "nameText", "渡劫符") + "Toggle/Text"), "可购买");
  EXPECT_EQ(TextOf(RowWith(shop + "list", "nameText", "聚气丹x10") + "Toggle/Text"), "不可购买");
  EXPECT_TRUE(errors.empty()) << errors.front();
}

TEST_F(ServantTest, ARefusalEndsTheRunAndTheNextOneStarts) {
  constexpr int refusal = 1001;
  // He has no stones, because the first quick fight of a day is free.
  EnterWithServant([](Player& player) { player.props->Diamond = 0; });
  Allow("fights", 1);
  server->refuseWith = refusal;
  ASSERT_TRUE(Order("快速战斗"));
  Wait();
  // The server agrees again before the wait begins, so a retry by the servant himself would
  // succeed and show in the counter.
  server->refuseWith = 0;
  // Lets 200 frames pass. The lambda keeps its own count, and the result of Until doesn't matter
  // here.
  Until([frames = 0]() mutable { return ++frames > 200; });
  EXPECT_EQ(player.saodangBuyTimes, 0) << "he doesn't try again by himself";
  ASSERT_TRUE(Order("快速战斗"));
  EXPECT_TRUE(Until([&] { return player.saodangBuyTimes > 0; }));
}

}  // namespace
