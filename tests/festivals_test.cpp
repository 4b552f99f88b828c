/*
 * Plays the December festivals as a player would, and checks the client's pages, its toasts and
 * its copy of the player's record. The tests of the fixture first call EnterOn, which sets the
 * clock and logs in. They then tap their way to a festival, at the fair through GoToFair, and let
 * time pass until a lantern, a race or a fruit is due. Several lose the connection during an
 * answer, since what was paid for or drawn must neither vanish nor be given twice. Near the end,
 * one test checks a plain calculation, and another sends requests straight to the server, without
 * pages.
 */
#include <numeric>

#include "aging.h"
#include "config/copybooks.h"
#include "core/DateTime.h"
#include "engine/TextField.h"
#include "protocol/bag.h"
#include "protocol/castle.h"
#include "protocol/kinds.h"
#include "protocol/operations.h"
#include "protocol/palace.h"
#include "protocol/treasure.h"
#include "rules/goods.h"
#include "server.h"
#include "ui/PagesAbove.h"
#include "ui/SureDialoguePanel.h"

using namespace GameServerMessage;

namespace {

const std::string home = "Pages/HomePanel/";

// A test with a player in December, when most festivals take place.
class FestivalsTest : public AgingTest {
 protected:
  // Sets the clock before it logs in, so that the login already falls on the festival's day.
  // `change` is handed on to Enter, for tests that need a particular record.
  void EnterOn(int day, int hour, const std::function<void(Player&)>& change = {}) {
    constexpr int chinaTime = 8 * 3600;
    // `later` is the distance from `start` in seconds. The hour is meant in China, eight hours
    // ahead of UTC: EnterOn(3, 10) means 02:00 UTC on December 3.
    later = DateTime{2026, 12, day, hour}.Seconds() - chinaTime - start;
    Enter(Progress::Middle, change);
    MyLauncher::Show("HomePanel");
    Wait();
  }
  // Works from the home page as well as from a map that is still open, and ends when the booth's
  // page is there. A failed ASSERT leaves just this function, not the test that called it.
  void GoToFair(const std::string& booth, const std::string& page) {
    if (!IsShown("Pages/WorldMapPanel")) {
      ASSERT_TRUE(Tap(home + "btncontent/miaohuiBtn"));
      ASSERT_TRUE(Until([&] { return IsShown("Pages/WorldMapPanel/view/map/castles/" + booth); }));
    }
    ASSERT_TRUE(Tap("Pages/WorldMapPanel/view/map/castles/" + booth));
    ASSERT_TRUE(Until([&] { return IsShown(page); }));
  }
};

TEST_F(FestivalsTest, ALanternFloatsWithAWish) {
  EnterOn(3, 10);
  const std::string calendar = "Pages/HuoDongPanel/", river = "Pages/HeDengPanel/",
                    making = "Dialogs/HeDengTanChuangPanel/",
                    question = "Details/ActivityDialogPanel/", wish = "Dialogs/qitajiyuBg/";
  const auto openRiver = [&] {
    Tap(home + "huodongBtn");
    Tap(RowWith(calendar + "list", "Text", "河灯祈福"));
    Tap(calendar + "Button");
    ASSERT_TRUE(Until([&] { return IsShown(river); }));
  };
  openRiver();
  Tap(river + "BtnList/writeBtn");
  EXPECT_TRUE(WasTold("请先制作完河灯"));
  Tap(river + "BtnList/makeBtn");
  // The three parts cost 300,000 coins together. If second taps were charged too, it would be
  // 600,000, far beyond the tolerance of 50,000 below.
  const int64_t coins = player.coin;
  // hedengIndex counts the steps: 2 * part - 1 while a part is being made and 2 * part once it is
  // complete, so 1 to 6 for three parts. Writing the wish makes it 7, and setting the lantern
  // afloat 8.
  for (int part = 1; part <= 3; ++part) {
    Tap(making + "makeBtn");
    stage.pointer.Tap(question + "keys/sureBtn");
    stage.pointer.Tap(question + "keys/sureBtn");  // the second tap costs nothing more
    ASSERT_TRUE(Until([&] { return player.hedengIndex == 2 * part - 1; }));
    // A part isn't ready after 240 seconds, but it is after 61 more, so the button has to appear
    // at about five minutes and without a new tap.
    LetPass(240);
    Wait();
    EXPECT_FALSE(IsShown(making + "completeBtn"));
    LetPass(61);
    ASSERT_TRUE(Until([&] { return IsShown(making + "completeBtn"); }));
    Tap(making + "completeBtn");
    ASSERT_TRUE(Until([&] { return player.hedengIndex == 2 * part; }));
  }
  // The adventure also earns coins meanwhile.
  EXPECT_NEAR(double(player.coin), double(coins - 300'000), 50'000);
  Tap(making + "closeBtn");
  LetPass(24 * 3600);  // the paid lantern waits until he writes the wish
  Tap(river + "BtnList/writeBtn");
  stage.Root().At("Dialogs/JiYuPanel/InputField").Get<TextField>()->Set("愿山高水长");
  // The client never hears that the wish was accepted, so it has to learn of step 7 after it has
  // logged in again.
  LoseAnswerTo("Dialogs/JiYuPanel/sureBtn");
  ASSERT_TRUE(Until([&] { return player.hedengIndex == 7; }));
  MyLauncher::Show("TianZunHongBaoPanel");
  Panel::UpdateAll();
  Wait();
  EXPECT_EQ(PagesAbove::Top()->Name(), "TianZunHongBaoPanel")
      << "the reply doesn't bring the river in front of it";
  MyUiManger::CloseBtnClick("TianZunHongBaoPanel");
  Tap(river + "BtnList/throwBtn");
  Tap(question + "keys/sureBtn");
  ASSERT_TRUE(Until([&] { return player.hedengIndex == 8; }));
  EXPECT_TRUE(WasTold("祈福成功！"));
  Tap(river + "myhedeng/myHeDeng/Button");
  EXPECT_EQ(TextOf(wish + "desc"), "愿山高水长");
  Tap(wish + "closeBtn");

  // The server has saved the wish, and also sends those of other players.
  Tap(river + "backBtn");
  openRiver();
  Tap(river + "myhedeng/myHeDeng/Button");
  EXPECT_EQ(TextOf(wish + "desc"), "愿山高水长");
  Tap(wish + "closeBtn");
  const std::string other = TextOf(river + "river/lantern/Text");
  Tap(river + "river/lantern/Button");
  EXPECT_EQ(TextOf(wish + "playerName"), other);
}

TEST_F(FestivalsTest, TheStreetIsLitLanternByLantern) {
  EnterOn(3, 10);
  const std::string street = "Pages/ShangHuaDengPanel/";
  GoToFair("702", street);
  const std::vector<std::string> lanterns = RowsOf(street + "list");
  ASSERT_EQ(lanterns.size(), 9u);
  // Taps at places 0, 2, 4, 6 and 8 light this street of nine. The last one is held back, so
  // lantern 8 must still be dark and the button for the next stage hidden.
  for (const size_t place : {0, 2, 4, 6}) Tap(lanterns[place]);
  Panel::UpdateAll();  // as after a lost connection
  Wait();
  EXPECT_FALSE(IsShown(lanterns[8] + "/select"));
  EXPECT_FALSE(IsShown(street + "keys/#shopBtn"));
  // When all lanterns are lit, the player needs a ticket to claim the reward.
  const int tickets = player.ComputeInventoryNum(Goods::fairTicket);
  // Changes the number of tickets in the server's record, by taking for a negative count and
  // giving otherwise. The Wait afterwards lets the client hear of it before the test goes on.
  const auto change = [&](int count) {
    server->WithPlayer(player.actorID, [=](Visit& his) {
      if (count < 0) return his.Take(Goods::fairTicket, -count);
      his.Give({{.id = Goods::fairTicket, .count = count}});
    });
    Wait();
  };
  change(-tickets);
  Tap(lanterns[8]);
  EXPECT_TRUE(WasTold("庙会门票不足,无法提交领奖"));
  // The refused reward must not cost him his solution: the lanterns are still lit after the page
  // is drawn anew.
  Panel::UpdateAll();
  Wait();
  EXPECT_TRUE(IsShown(lanterns[8] + "/select"));
  Tap(street + "closeBtn");  // The tickets are sold elsewhere, and he takes more than a minute.
  ::Wait(*server, 40, 2);
  change(tickets);
  // Coming back with tickets is enough to get the reward. No lantern is tapped again.
  GoToFair("702", street);
  ASSERT_TRUE(Until([&] { return IsShown(street + "keys/#shopBtn"); }));
  EXPECT_EQ(TextOf(street + "#guankanValue"), "关卡进度：1/30关卡");
  // The reward alone leaves him at stage 1. This button takes him to stage 2, where the lanterns
  // are dark again.
  Tap(street + "keys/#shopBtn");
  EXPECT_EQ(TextOf(street + "#guankanValue"), "关卡进度：第2/30关卡");
  EXPECT_FALSE(IsShown(lanterns[0] + "/select"));
  stage.keyPressed.Fire('k');  // a shortcut that hands the street in as it is
  ASSERT_TRUE(Until([&] { return IsShown(street + "keys/#shopBtn"); }));
  Tap(street + "keys/#shopBtn");
  // After a lost connection, the server tells the player of a reward again. He is further by then.
  server->WithPlayer(player.actorID, [](Visit& his) {
    his.Push(TocMiaoHuiOP{.type = SolveStage, .bSuccess = true});
  });
  Wait();
  EXPECT_FALSE(IsShown(street + "keys/#shopBtn"));
}

TEST_F(FestivalsTest, WhoeverGrabsALanternMayComeBackToItsRiddle) {
  EnterOn(3, 10);
  const std::string riddles = "Pages/QiangDengMiPanel/", riddle = "Dialogs/CaiDengMiPanel/",
                    ranking = "Pages/DengMiPaiHangPanel/";
  GoToFair("703", riddles);
  const std::vector<std::string> lanterns = RowsOf(riddles + "list");
  const int stones = player.diamond;
  Tap(lanterns.at(0));
  ASSERT_TRUE(Until([&] { return IsShown(riddle); }));
  Tap(riddle + "closeBtn");
  Tap(lanterns.at(2));
  EXPECT_TRUE(WasTold("您抢到的1号灯谜，尚未解密"));
  // Grabbing costs 100 stones. The exchange checks that price and at once leaves the client with
  // 99, too few for another grab, so the next tap shows that returning to his own riddle needs no
  // stones.
  EXPECT_EQ(std::exchange(player.diamond, 99), stones - 100);  // it was his last hundred
  Tap(lanterns.at(0));
  EXPECT_TRUE(IsShown(riddle));
  player.diamond = stones - 100;

  // Tries one answer after the other. A wrong one also closes the dialog, so the lantern is tapped
  // again before the next try.
  for (size_t answer = 0; answer < 4 && !WasTold("解谜成功"); ++answer) {
    if (!IsShown(riddle)) Tap(lanterns.at(0));  // the last answer was wrong
    ASSERT_TRUE(Until([&] { return IsShown(riddle); }));
    Tap(RowsOf(riddle + "list").at(answer));
    Tap(riddle + "GameObject/#BtnTiJiao");
    ASSERT_TRUE(Until([&] { return !IsShown(riddle); }));
  }
  // The count is 1 however many wrong answers came before the right one.
  EXPECT_EQ(player.DengMiTimes, 1);
  Tap(riddles + "GameObject/#paihangbangBtn");
  ASSERT_TRUE(Until([&] { return IsShown(ranking); }));
  EXPECT_TRUE(TextOf(ranking + "myPaimingTextBg/Text").starts_with("我的排名："));
  // The second text would say that he isn't on the list. One solved riddle must be enough for a
  // rank.
  EXPECT_NE(TextOf(ranking + "myPaimingTextBg/Text"), "我的排名：榜上无名");
}

TEST_F(FestivalsTest, WhatWasDrawnUnheardIsToldLater) {
  EnterOn(3, 10);
  const std::string riddle = "Dialogs/CaiDengMiPanel/";
  GoToFair("703", "Pages/QiangDengMiPanel/");
  Tap(RowsOf("Pages/QiangDengMiPanel/list").at(0));
  ASSERT_TRUE(Until([&] { return IsShown(riddle); }));
  MyUiManger::CloseBtnClick("QiangDengMiPanel");  // this page would send requests all the time
  Wait();
  // No answer was picked on purpose, so the test can't know whether it is right and accepts either
  // toast below.
  LoseAnswerTo(riddle + "GameObject/#BtnTiJiao");
  LetPass(3);  // the toast waits until the game's screen is back
  Wait();
  EXPECT_FALSE(IsShown(riddle)) << "he has answered it";
  EXPECT_TRUE(WasTold("解谜成功") || WasTold("解谜失败"));

  MyLauncher::Show("TianZunHongBaoPanel");
  Wait();
  // Without this, an 'x' in an earlier toast could pass for the prize, which is told in the form
  // "x20".
  toasts.clear();
  LoseAnswerTo(RowsOf("Pages/TianZunHongBaoPanel/list").at(0));
  LetPass(3);
  Wait();
  EXPECT_TRUE(std::ranges::any_of(
      toasts, [](const std::string& toast) { return toast.find('x') != toast.npos; }));
}

TEST_F(FestivalsTest, TheFastestBullWins) {
  EnterOn(3, 11);
  const std::string view = "Pages/JinNiuSaiPaoFuBen/", choice = "Dialogs/JinNiuSaiPaoPanel/";
  // Under this key the record holds the number of the backed bull, 2 for the second row of the
  // list. After the race it becomes 100, whichever bull has won.
  constexpr PropCouple backed{95};
  GoToFair("701", view);
  Tap(view + "GameObject/#canyuBtn");
  Tap(RowsOf(choice + "list").at(1));
  Tap(choice + "#BtnTiJiao");
  ASSERT_TRUE(Until([&] { return player.ValueOf(backed) == 2; }));
  Tap(view + "closeBtn");

  // The start of the race doesn't take away a question that is open.
  SureDialoguePanel::Show("退出", "确定退出游戏吗？", "zhuxiao");
  const std::vector<float> lastRace = player.jinNiuTime;
  // From 11:00, 75 minutes lead to 12:15, when a race begins. New times in jinNiuTime show that
  // the client has heard of it.
  LetPass(75 * 60);
  ASSERT_TRUE(Until([&] { return player.jinNiuTime != lastRace; }));
  ASSERT_TRUE(SureDialoguePanel::Asks("zhuxiao"));
  // The question about the race has been waiting behind the open one, and comes up as soon as that
  // is answered.
  Tap("Questions/SureDialoguePanel/keys/cancleBtn");
  ASSERT_TRUE(Until([&] { return SureDialoguePanel::Asks("JinNiuSaiPao"); }));
  Tap("Questions/SureDialoguePanel/keys/sureBtn");
  ASSERT_TRUE(IsShown(view));
  EXPECT_EQ(TextOf(view + "#TextStartTime"), "比赛进行中");
  // jinNiuTime holds ten times for each bull, one bull after the other. Bull 2 has the entries 10
  // to 19, and their sum is the time for its whole run.
  const auto timeOf = [&](int bull) {
    const auto first = player.jinNiuTime.begin() + 10 * (bull - 1);
    return std::accumulate(first, first + 10, 0.0f);
  };
  // The smallest sum wins. If two were equal, std::min would return the bull with the lower
  // number.
  const int winner = std::min({1, 2, 3}, [&](int a, int b) { return timeOf(a) < timeOf(b); });
  const auto isOver = [&] { return IsShown(view + "chongboBtn"); };
  EXPECT_FALSE(isOver());
  ASSERT_TRUE(Until(isOver));
  EXPECT_TRUE(WasTold(fmt::format("恭喜金牛{}号获得胜利", winner)));
  LetPass(90);
  EXPECT_TRUE(Until([&] { return player.ValueOf(backed) == 100; }));
}

TEST_F(FestivalsTest, WhoeverWaitsAtTheTrackSeesTheStart) {
  EnterOn(3, 12);
  const std::string view = "Pages/JinNiuSaiPaoFuBen/", replay = view + "chongboBtn";
  GoToFair("701", view);
  Tap(view + "closeBtn");
  LetPass(15 * 60);
  Wait();
  EXPECT_FALSE(IsShown(view)) << "he has left, so the race doesn't open the page";

  // Races begin three hours apart. This leads from 12:15 to 15:05, when the last race can be
  // replayed, and ten minutes more lead to the next start at 15:15, which takes the button away.
  LetPass(2 * 3600 + 50 * 60);
  GoToFair("701", view);
  ASSERT_TRUE(IsShown(replay));
  LetPass(10 * 60);
  EXPECT_TRUE(Until([&] { return !IsShown(replay); }));

  // A player whose connection was lost when the race began sees it afterwards. While the bulls run,
  // there is no button for the replay.
  LetPass(2 * 3600 + 50 * 60);
  ASSERT_TRUE(Until([&] { return IsShown(replay); }));
  // It was 18:05, so this makes it 18:15:30, half a minute into the race that begins at 18:15. The
  // new login then has to find the race already running.
  later += 10 * 60 + 30;
  Enter(Progress::Middle);
  EXPECT_FALSE(IsShown(replay));
}

TEST_F(FestivalsTest, AWishRipensOnTheTree) {
  constexpr int pills = 25;  // the pills that the wish brings, and fights don't
  EnterOn(3, 10, [](Player& player) {
    // Puts the wishes 1 to 8 into the places 0 to 7, so that each toggle stands for a known wish
    // and the eighth brings the pills that are counted below.
    auto& tree = player.Of<TocGetXuYuanShuMainInfo>();
    for (int32_t id = 1; id <= 8; ++id) tree.infos.at(size_t(id) - 1) = {.id = id};
  });
  const std::string key = "Pages/QiyuPanel/menuBtnBg/list/Viewport/Content/Button12",
                    moon = "Pages/QiyuPanel/menuBtnBg/list/Viewport/Content/Button10",
                    tree = "Pages/QiyuPanel/content/XuYuanShuPanel/",
                    store = "Dialogs/XuYuanShuCangKuPanel/";
  Tap(home + "treasureBtn");
  Tap(key);
  ASSERT_TRUE(Until([&] { return IsShown(tree); }));
  Tap(tree + "#xuyuanBtn");
  Tap("Dialogs/XuYuanPanel/keys/#xuyuanBtn");
  EXPECT_TRUE(WasTold("请勾选主要愿望"));
  for (const char* toggle : {"#Toggle04", "#Toggle08"})  // only the last toggle counts
    Tap(std::string("Dialogs/XuYuanPanel/GameObject/") + toggle);
  Tap("Dialogs/XuYuanPanel/keys/#xuyuanBtn");
  ASSERT_TRUE(Until([&] { return !IsShown(tree + "#xuyuanBtn"); }));
  EXPECT_EQ(TextOf(tree + "GameObject/#blessing"), "祝福次数：0");

  LetPass(5 * 60);
  // He looks at another tab and comes back, and then the tree must show the blessing it got in
  // these five minutes.
  Tap(moon);
  Tap(key);
  EXPECT_TRUE(Until([&] { return TextOf(tree + "GameObject/#blessing") == "祝福次数：1"; }));
  LetPass(3600);
  ASSERT_TRUE(Until([&] { return IsShown(tree + "tree/fruit8"); }));
  // The fruit is picked on the server, but the client misses the answer. After the new login, the
  // fruit must be gone and the toast must still come.
  LoseAnswerTo(tree + "tree/fruit8/Button");
  ASSERT_TRUE(Until([&] { return !IsShown(tree + "tree/fruit8"); }));
  LetPass(3);
  Wait();
  EXPECT_TRUE(std::ranges::any_of(
      toasts, [](const std::string& toast) { return toast.ends_with("已放入心愿仓库"); }));
  Tap(tree + "keys/#xinyuanBtn");
  Tap(store + "tabs/#putongBtn");
  EXPECT_EQ(TextOf(store + "noneText"), "此类暂无道具，请看另一类");
  Tap(store + "tabs/#xiyouBtn");
  ASSERT_EQ(RowsOf(store + "list").size(), 1u);
  // Counted before the claim, whose answer is lost. Exactly 20 more shows that the pills were
  // neither lost nor handed out a second time.
  const int owned = player.ComputeInventoryNum(pills);
  LoseAnswerTo(store + "keys/#lingquBtn");
  LetPass(3);
  EXPECT_TRUE(Hears("获得进化丹x20"));
  Tap(tree + "keys/#xinyuanBtn");
  EXPECT_TRUE(Until([&] { return RowsOf(store + "list").empty(); }));
  EXPECT_EQ(player.ComputeInventoryNum(pills), owned + 20);

  Tap(store + "Bg/#closeBtn");
  Tap(tree + "#xuyuanBtn");
  Tap("Dialogs/XuYuanPanel/GameObject/#Toggle01");
  // The tick must outlast the redrawing. Otherwise the button would just ask him to tick a wish,
  // and nothing would be planted.
  Panel::UpdateAll();
  Wait();
  LoseAnswerTo("Dialogs/XuYuanPanel/keys/#xuyuanBtn");
  EXPECT_TRUE(Until([&] { return !IsShown(tree + "#xuyuanBtn"); }))
      << "the server has planted the wish although its answer was lost";

  // Others wish for something else each day.
  const std::string wishes = "Dialogs/XuYuanShuWishListPanel/list";
  Tap(tree + "keys/#listBtn");
  const std::string before = TextOf(RowsOf(wishes).back() + "/desc");
  LetPass(24 * 3600);
  Wait();
  EXPECT_NE(TextOf(RowsOf(wishes).back() + "/desc"), before);
}

// The rate is the highest entry that the points have reached, and at least the first: 25 points
// give 20. Full rounds of 30 add 30 each, so 50 points are one round and 20 more, which gives 30 +
// 20. A round that is just complete adds nothing for the next one: 30 points give 30, not 40.
TEST(Copybooks, BeyondItsLastLevelAPageBeginsAnew) {
  const TianShuQiTanData page{.zitieProRateArr = {10, 20, 30}};
  for (const auto& [points, rate] :
       {std::pair{0, 10}, {9, 10}, {25, 20}, {30, 30}, {50, 30 + 20}, {60, 30 + 30}})
    EXPECT_EQ(CopybookRate(page, points), rate) << points;
}

using FestivalsServer = ServerTest;

TEST_F(FestivalsServer, NothingAtTheFairIsLostToItsClock) {
  // No time zone is subtracted here, so this is UTC and 22:39:30 in China. The server reads `now`
  // by reference, and adding to it moves the server's clock.
  time_t now = DateTime{2026, 12, 3, 14, 39, 30}.Seconds();
  server.now = [&] { return now; };
  const int32_t actorID = Find<TocEnterGame>(Enter(1, Progress::Middle))->Info->ActorID;
  // Returns a copy of the reply. The request must be answered by a TocMiaoHuiOP, since the result
  // of Find is dereferenced unchecked; a refusal is looked for without this helper.
  const auto ask = [&](FairRequest what, std::vector<int32_t> params) {
    return *Find<TocMiaoHuiOP>(Answers(TosMiaoHuiOP{.type = what, .params = std::move(params)}));
  };
  // The player can still answer his riddle after new lanterns have been hung up.
  const int32_t riddle = ask(GrabRiddle, {0}).dengmis.at(0).id;
  now += 60;
  // The right answer, from 1 to 4, follows from the riddle's id: for 6 it is 6 % 4 + 1 = 3. The 0
  // before it is the lantern's place.
  EXPECT_TRUE(ask(AnswerRiddle, {0, riddle % 4 + 1}).bRight);

  // At this hour bets are for tomorrow's race. The new day at six doesn't cancel them.
  EXPECT_TRUE(ask(BackBull, {2}).bSuccess);
  // This makes it 06:40:30 in China, past the change of day. A bet on bull 3 must still be
  // refused, and the one on bull 2 must stand.
  now += 8 * 3600;
  EXPECT_TRUE(Find<TocErrCode>(Answers(TosMiaoHuiOP{.type = BackBull, .params = {3}})));
  server.WithPlayer(actorID, [](Visit& visit) { EXPECT_EQ(visit.ValueOf(BullRace::pair), 2); });
}

}  // namespace
