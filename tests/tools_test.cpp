/*
 * Plays a game master who sends a gift, counts the players and bans one, then checks that nobody
 * else can give such orders, that a test version begins a new log at each start, and that the test
 * scene loads. The fixture enters two accounts one after the other with a single client, so the
 * second entry ends the first connection. What the master did is checked by entering again as the
 * other player.
 */
#include <algorithm>

#include "aging.h"
#include "engine/TextField.h"
#include "engine/TouchArea.h"
#include "newdevice.h"
#include "player/records/MailData.h"
#include "protocol/bag.h"
#include "protocol/fight.h"
#include "protocol/welfare.h"
#include "tools/TestModel.h"

using namespace GameServerMessage;

namespace {

constexpr int master = 7, somebody = 8;

// Two players of one server, one of whom is a game master.
class GameMaster : public AgingTest {
 protected:
  GameMaster() {
    // He enters first, so his character exists before the master sends the gift and the ban. The
    // master enters last and is the one left online.
    EnterAs(somebody);
    server->isMaster = [](int userID) { return userID == master; };
    EnterAs(master);
  }

  void EnterAs(int userID) {
    net.StopServerConnect();
    player.ClearData();
    player.userID = userID;
    Enter(Progress::Beginner);
  }
  // Fills in one tool of the panel and presses its button.
  void Do(const std::string& menu, const std::string& tool,
          std::initializer_list<std::pair<const char*, const char*>> texts) {
    // A failed ASSERT leaves only this function. The test that called it goes on.
    ASSERT_TRUE(Tap("Dialogs/GMpanel/menuBtnList/" + menu)) << menu;
    for (const auto& [field, text] : texts)
      stage.Root().At("Dialogs/GMpanel/" + tool + "/" + field).Get<TextField>()->Set(text);
    ASSERT_TRUE(Tap("Dialogs/GMpanel/" + tool + "/Button")) << tool;
  }
};

TEST_F(GameMaster, SendsGiftsCountsPlayersAndBansOne) {
  MyLauncher::Show("MenuPanel");
  Wait();
  ASSERT_TRUE(Tap("Dialogs/MenuPanel/btnList/duihuanBtn"));
  ASSERT_TRUE(IsShown("Dialogs/GMpanel"));

  ASSERT_TRUE(Tap("Dialogs/GMpanel/menuBtnList/yunyingMenu/btn01"));
  ASSERT_TRUE(Tap("Dialogs/GMpanel/mailPanel/typeChoose"));
  // The choice for all players is the last one in the list. Its text is checked before it is
  // tapped.
  SceneObject& forAll = *stage.Root().At("Details/OptionsPanel/list").Children().back();
  EXPECT_EQ(forAll.AllBelow<Text>().front()->Get(), "全服邮件");
  forAll.Get<TouchArea>()->tapped.Fire();
  Wait();
  const std::pair<const char*, const char*> title = {"nameInput", "开服贺礼"},
                                            text = {"descInptut", "愿诸位道友仙途坦荡。"};
  struct Case {
    const char *rewards, *time, *toast;
  };
  // A reward needs an item and a number, and a # needs another reward behind it, so 1101 and
  // 1101+1# are refused. The last case has spaces and a third number and still goes out. Its 90100
  // seconds are 86400 + 3600 + 60 + 40, so the list shows 1 day, 1 hour and 1 minute, with 40
  // seconds to spare.
  for (const auto& [rewards, time, toast] : {Case{"1101", "60", "奖励格式错误！"},
                                             {"1101+1#", "60", "奖励格式错误！"},
                                             {"1101+2", "soon", "时间只能是数字！"},
                                             {" 1101+2+9# 25 + 5 ", "90100", "邮件发送成功"}}) {
    toasts.clear();
    Do("yunyingMenu/btn01", "mailPanel",
       {title, text, {"rewardInput", rewards}, {"timeInput", time}});
    EXPECT_EQ(std::ranges::count(toasts, std::string(toast)), 1) << rewards;
  }

  Do("yunyingMenu/btn02", "mailChaxunPanel", {});
  EXPECT_NE(
      TextOf("Dialogs/GMpanel/mailChaxunPanel/list/row(Clone)/title").find("1天1小时1分后过期"),
      std::string::npos);
  Do("dataMenu/btn03", "zaixianPanel", {});
  EXPECT_EQ(TextOf("Dialogs/GMpanel/zaixianPanel/Text"), "当前在线的玩家数量为：\n1 人");

  Do("dataMenu/btn02", "fenghaoPanel", {{"actorIDInput", "8"}, {"timeInput", "3600"}});
  EXPECT_TRUE(WasTold("操作成功"));
  // The banned player is told why, and finds the gift when he may come back.
  net.StopServerConnect();
  // This login ends at the notice, so it can't use EnterAs, which goes on into the game.
  player.ClearData();
  player.userID = somebody;
  main.OnConnectedToServer();
  const std::string notice = "Alerts/TipsTanKuangPanel";
  ASSERT_TRUE(Until([&] { return IsShown(notice); }));
  EXPECT_NE(TextOf(notice + "/Text").find("封停处理，解封时间："), std::string::npos);
  ASSERT_TRUE(Tap(notice + "/sureBtn"));
  // The whole ban passes. The gift still has 90100 - 3600 = 86500 seconds left.
  later += 3600;
  EnterAs(somebody);
  const auto& mails = player.mailData;
  const auto gift =
      std::ranges::find(mails, "开服贺礼", [](auto& each) { return each.second->title; });
  ASSERT_NE(gift, mails.end());
  EXPECT_EQ(gift->second->inventoryIDs, (std::vector{1101, 25}));
  EXPECT_EQ(gift->second->inventoryNums, (std::vector{2, 5}));
}

TEST_F(GameMaster, NobodyElseIsObeyed) {
  EnterAs(somebody);
  toasts.clear();
  // The orders go out through the model and not through the panel, so it is the server that has to
  // refuse each of the four.
  model.CTosGM(somebody, VQGMOPTYPE_QUERYONLINE, {});
  Wait();
  model.CTosGetServerMail();
  Wait();
  model.CTosDelServerMail(1);
  Wait();
  player.SendMail("礼", "礼", "25+1", true, 60, {});
  Wait();
  EXPECT_EQ(std::ranges::count(toasts, "没有操作权限"), 4);
  EXPECT_EQ(player.mailData.size(), 3u) << "what every beginner has";
}

// The first start of a test version, with its own log.
TEST_F(Login, ATestVersionKeepsTheLogOfItsLastRun) {
  const auto log = [] { return Files::Read(Files::DataFolder() + "outLog.txt").value_or(""); };
  // This is set before the restart, so that the start already finds it.
  NetManager::isTestVersion = true;
  Restart();
  ASSERT_TRUE(Sees("Notices/debug"));
  Log::Warning("the first run warns");
  EXPECT_EQ(log().find("the first run"), std::string::npos)
      << "the line is written together with the next one";
  Log::Error("the first run fails");
  const std::string first = log();
  EXPECT_LT(first.find("Warning----->"), first.find("Error----->"));
  Restart();
  ASSERT_TRUE(Sees("Notices/debug"));
  Log::Info("the second run");
  EXPECT_NE(log().find("the second run"), std::string::npos);
  EXPECT_EQ(log().find("the first run"), std::string::npos);
  NetManager::isTestVersion = false;
  Restart();
  // The condition is never true, so this only lets the time pass in which the notice could appear.
  Until([] { return false; }, 1);
  EXPECT_FALSE(IsShown("Notices/debug"));
}

TEST_F(GameMaster, TheTestSceneSendsNothingByItself) {
  stage.scenes.Load("test");
  Wait();
  TestModel::Instance->CTosFight(3);
  EXPECT_FALSE(model.Awaits<TosEnterGame>());
  EXPECT_FALSE(TestModel::Instance->DoMessage({.sub = 9998}));
  ASSERT_TRUE(stage.Find("ClickTest"));
}

}  // namespace
