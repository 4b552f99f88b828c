/*
 * Turns an older game's save into a role and moves old accounts and points through the client's
 * pages. The first test feeds JSON to the reader and compares the role it returns. The others fill
 * in a form, tap its button and watch for a toast, with a web server standing beside the client.
 * That server is stepped by hand between frames, so a test that needs its answer has to wait
 * through Hears.
 */
#include <nlohmann/json.hpp>

#include "aging.h"
#include "engine/TextField.h"
#include "http/oldsaves.h"
#include "protocol/arts.h"
#include "sandbox/web/WebServer.h"

using namespace GameServerMessage;
using json = nlohmann::json;

namespace {

// The save of an older game, as its service writes it.
TEST_F(GameTest, AnOldSaveBecomesARole) {
  // The save names no actor, so the ActorID 70 expected below comes from here.
  player.userID = 7;
  player.actorID = 70;
  const json save = {
      {"playername", "老友"},
      {"coin", "5000000000"},  // more than 32 bits
      {"level", 12},
      {"isTodayQiandao", "1"},
      {"characterData",
       {{{"id", "101"}, {"lv", "40"}, {"jinhuaLv", "2"}, {"exp", "12.9"}, {"suodingArray", "1# 2"}},
        {{"id", "102"}, {"lv", "nonsense"}},
        {{"id", "103"}, {"exp", "2E+07"}}}},
      {"equipInCharacterItemData",
       {{{"index", "10107"}, {"inventoryID", "4011001"}, {"isDressed", "1"}},
        {{"index", "10100"}, {"inventoryID", "4011001"}},
        {{"index", "99907"}, {"inventoryID", "4011001"}}}},
      {"inventoryItemDataList",
       {{{"index", "1"},
         {"inventoryID", "4011001"},
         {"isDressed", "0"},
         {"currentCuilianTimes", 3}},
        {{"index", "2"}, {"inventoryID", "4011001"}, {"isDressed", "1"}}}},
      {"daojuItemList", ""},
      {"getTreasureItemList", {{{"id", "1001"}, {"isFinished", "1"}}}},
      {"shizhuangActive", "1"},
      {"taskItemDic", {{{"id", "1001"}, {"param1", "2"}, {"step", "5"}}}}};
  const TosSetActorInfo role = OldSaves::ReadOldSave(save);
  EXPECT_EQ(role.playerInfos->ActorID, 70);
  EXPECT_EQ(role.playerInfos->ActorName, "老友");
  EXPECT_EQ(role.playerInfos->Coin, 5'000'000'000);
  EXPECT_EQ(role.playerInfos->ActorLevel, 12);
  EXPECT_TRUE(role.playerInfos->IsTodayQiandao);

  // Of three characters, 102 is dropped for its unreadable level, so 103 moves up to position 1.
  ASSERT_EQ(role.charInfos.size(), 2u) << "a damaged character is left out, and nothing else";
  const CharTotalData& hero = role.charInfos[0];
  EXPECT_EQ(hero.mainData->lvMax, 70);
  // A fraction is cut off, not rounded: "12.9" gives 12. Exponents count too, so "2E+07" gives
  // 20,000,000 and not 2.
  EXPECT_EQ(hero.mainData->exp, 12);
  EXPECT_EQ(role.charInfos[1].mainData->exp, 20'000'000);
  EXPECT_EQ(hero.mainData->suodingArray, (std::vector<int32_t>{1, 2}));
  // Of the three entries only 10107 reaches character 101; 10100 and 99907 don't.
  ASSERT_EQ(hero.equips.size(), 1u);
  EXPECT_EQ(hero.equips[0].index, 10107);

  ASSERT_EQ(role.packageInfos->Equips.size(), 1u) << "what is worn isn't in the bag";
  EXPECT_EQ(role.packageInfos->Equips[0].cuilianTimes, 3);
  EXPECT_TRUE(role.packageInfos->Items.empty());
  EXPECT_TRUE(role.boxInfos.at(0).bFlag);
  EXPECT_EQ(role.shizhuangInfos.at(0).id, 101);
  // The value comes from step, 5, and not from param1, 2.
  EXPECT_EQ(role.taskInfos.at(0).value, 5);
}

class TransferTest : public AgingTest {
 protected:
  TransferTest() : web(testing::TempDir() + "aging", 0) {
    NetManager::host = web.http.Address();
    service.CheckUrl();
    OldSaves::transferPort = web.http.Port();
    Varne::GlobleIPConfig::s_LoginServer = "127.0.0.1";
  }
  // The port outlives the fixture, so it is put back for the tests that follow in the same
  // process.
  ~TransferTest() override { OldSaves::transferPort = 77; }

  // Lets server and client take turns until the toast appears, for at most 2000 frames of 0.01 s,
  // or 20 s of game time.
  bool Hears(std::string_view toast) {
    for (int frame = 0; frame < 2000 && !WasTold(toast); ++frame) {
      web.http.Step();
      stage.Frame(0.01f);
    }
    return WasTold(toast);
  }
  void Type(const std::string& path, const std::string& text) {
    stage.Root().At(path).Get<TextField>()->Set(text);
  }

  WebServer web;
};

TEST_F(TransferTest, AnOldAccountBringsItsSaveAlong) {
  const std::string form = "Pages/LaoHaoZhuanYiPanel/", own = service.testHostName;
  MyLauncher::Show("LaoHaoZhuanYiPanel");
  Settle();
  Type(form + "actorIDInput", " laoyou01 ");
  // Five characters are refused by the client itself: the toast is expected before the server is
  // stepped. Six characters get past that check and reach the server.
  Type(form + "nameInput", "12345");
  stage.pointer.Tap(form + "Button");
  EXPECT_TRUE(WasTold("密码长度必须大于6位"));
  Type(form + "nameInput", "654321");
  stage.pointer.Tap(form + "Button");
  EXPECT_TRUE(Hears("账号密码错误！"));
  EXPECT_EQ(service.testHostName, own) << "the client stays in its own area";
  Type(form + "nameInput", "123456");
  stage.pointer.Tap(form + "Button");
  EXPECT_TRUE(Hears("转移成功，游戏将退出，请重新登陆！"));
}

TEST_F(TransferTest, PointsComeAlongInTheFirstThreeDays) {
  const std::string form = "Pages/SorvaneZhuanyi/";
  // The area opened exactly 259,200 seconds ago, so the countdown shows zero, yet the transfer
  // still goes through.
  constexpr int now = 1'700'000'000, open = 3 * 24 * 3600;
  main.SetGameServerTime(now);
  Varne::GlobleIPConfig::currentServerData.id = 1003;
  player.serverstarttime = now - open;
  MyLauncher::Show("SorvaneZhuanyi");
  Settle();
  EXPECT_EQ(TextOf(form + "timeText"), "剩余转移倒计时：0天0小时0分");
  Type(form + "nameInput", " 确认转移 ");
  stage.pointer.Tap(form + "Button");
  Settle();
  SceneObject* field = stage.Find("SureDealPanel");
  ASSERT_TRUE(field);
  field->At("InputField").Get<TextField>()->Set("确认");
  stage.pointer.Tap(field->Path() + "/Button");
  EXPECT_TRUE(Hears("获得转移积分120"));
  Settle(2);  // the overlay goes a moment later
  // One second more is too late. The page stays open, so the limit must be checked again at the
  // tap.
  player.serverstarttime = now - open - 1;
  stage.pointer.Tap(form + "Button");
  EXPECT_TRUE(WasTold("已超过赞助转移时间！"));
}

}  // namespace
