/*
 * Plays purchases, gifts and the return of recharged sums by taps on the client's pages, against a
 * game server and a local web server with the payment service. The fixture gives the player the
 * identity of an account there, Enter joins the two servers, and Until steps the web server while
 * a test waits, so an order can be sent, answered and delivered within one wait. Time moves when a
 * test raises later or calls LetPass. Many tests break the connection or a web route at a chosen
 * moment, then check that the goods arrive once and that the player is told.
 */
#include "features/offers/offers.h"

#include "aging.h"
#include "config/shop.h"
#include "config/vip.h"
#include "core/Notifier.h"
#include "engine/TextField.h"
#include "features/offers/payment.h"
#include "player/CharacterData.h"
#include "player/PlayerChange.h"
#include "protocol/arts.h"
#include "protocol/ids.h"
#include "protocol/task.h"
#include "sandbox/pairs.h"
#include "sandbox/quests/tasks.h"
#include "sandbox/web/WebServer.h"
#include "ui/BuyPanel.h"
#include "ui/SureDialoguePanel.h"

using namespace GameServerMessage;

namespace {

// OpenPage appends a two-digit number to these, so page "03" is opened by the key
// ".../Content/Button03". What a page shows lies below hub + "content/".
const std::string hub = "Pages/LibaoPanel/", keys = "menuBtnBg/list/Viewport/Content/Button";

// A player whose account the payment service knows, too.
class OffersTest : public AgingTest {
 protected:
  // The accounts are kept in a folder below TempDir, which gtest takes from TEST_TMPDIR if that is
  // set. A test that restarts the service has to name the same folder again.
  OffersTest() : web(testing::TempDir() + "aging", 0) {
    // The address is known once the web server has been built, so the client gets it here, ahead
    // of CheckUrl and of the first order.
    NetManager::host = web.http.Address();
    service.CheckUrl();
    Account& account = web.accounts.Create("buyer", "123456");
    account.key = "1";
    constexpr int playersPerAccount = 100;
    // An account with uid 7 gets the player id 700, the first of its block of a hundred.
    player.userID = account.uid * playersPerAccount;
    player.mtKey = "mt1";
    player.sKey = "s1";
    player.bShiMing = true;
    later = 400'000'000;  // a time within a season of the battle pass
  }
  // Hides the base's Enter. The join is repeated at each entry because a test may have dropped the
  // former server, as beginAnew does, and the web server must work with the one that runs now.
  void Enter(Progress progress, const std::function<void(Player&)>& change = {}) {
    AgingTest::Enter(progress, change);
    web.Join(*server);
  }
  // Hides the base's Until to step the web server before each look at the condition. An order, its
  // answer and the goods that depend on both can so follow one another while a test waits.
  bool Until(const std::function<bool()>& reached, float secondsPerFrame = 0.05f) {
    return AgingTest::Until(
        [&] {
          web.http.Step();
          return reached();
        },
        secondsPerFrame);
  }
  // The number keeps its leading zero, as the names of the buttons do. A failed assertion in here
  // ends this helper but not the test that called it.
  void OpenPage(const std::string& number) {
    MyLauncher::Show("LibaoPanel");
    Wait();
    ASSERT_TRUE(Tap(hub + keys + number));
  }
  // True while the cover for an awaited answer lies over the screen. Tests wait until it is gone
  // as well as for the goods, since a payment isn't over for the player before that.
  bool IsCovered() { return IsShown("Questions/WaitServerDataRet"); }
  // Taps the first offer of the top-up list.
  void BuyFirstStones() {
    SceneObject* first = nullptr;
    // The list may hold inactive rows, so its first child isn't necessarily the first offer that a
    // player sees.
    for (SceneObject* row : stage.Root().At("Pages/ChongzhiPanel/list").Children())
      if (row->IsActive() && !first) first = row;
    ASSERT_TRUE(first);
    stage.pointer.Press(first->ScreenRect().Center());
    stage.pointer.Release();
  }

  // Members of a derived class are destroyed before the base, so this one goes before the game
  // server to which Enter has joined it.
  WebServer web;
};

// The order of the steps matters: refused and cancelled attempts come first and must leave no
// trace, because the sums and days checked later count from zero.
TEST_F(OffersTest, AMonthlyCardIsBoughtAndClaimed) {
  Enter(Progress::Middle);
  OpenPage("03");
  const std::string card = hub + "content/YueKaPanel/";
  EXPECT_TRUE(IsShown(card + "mask"));

  // The refusal has to come at once: the toast is looked for directly after the tap, and the cover
  // of a pending payment must not be up.
  const auto isRefused = [&](PlayerYearState age, int stonesThisMonth, const char* toast) {
    player.ZhenShiYear = age;
    player.MonthChongZhiValue = stonesThisMonth;
    return Tap(card + "jihuoBtn") && WasTold(toast) && !IsCovered();
  };
  EXPECT_TRUE(isRefused(PlayerYearState::No8, 0, "未满八周岁的用户不能付费"));
  // At ten stones to the yuan the limit of 200 yuan is 2000 stones. The card counts for 300, so
  // 1710 + 300 = 2010 is just too much.
  EXPECT_TRUE(isRefused(PlayerYearState::No16, 1710, "未成年人每月累计充值不超过200元"));
  player.ZhenShiYear = PlayerYearState::OK;

  // A player who changes his mind, or whose payment is refused, may try again.
  for (const auto& [answer, toast] : {std::pair{"-2", "支付已取消"}, {"-1", "支付失败"}}) {
    web.accounts.payAnswer = answer;
    ASSERT_TRUE(Tap(card + "jihuoBtn"));
    // The init capture makes toast a variable of the lambda's own, as not every compiler lets a
    // lambda capture a structured binding.
    EXPECT_TRUE(Until([&, toast = toast] { return WasTold(toast) && !IsCovered(); }));
    EXPECT_EQ(player.yuekaLeftDays, 0);
  }
  // With this answer the payment goes through. The same key must work as if the two failed
  // attempts hadn't happened.
  web.accounts.payAnswer = "0";
  ASSERT_TRUE(Tap(card + "jihuoBtn"));
  ASSERT_TRUE(Until([&] { return player.yuekaLeftDays == 30 && !IsCovered(); }));
  Wait();
  EXPECT_TRUE(WasTold("月卡特权充值成功"));
  EXPECT_FALSE(IsShown(card + "mask"));
  // A single card's 300, in the total and in the sum of the day: the cancelled and the failed
  // attempt aren't counted.
  EXPECT_EQ(player.chongzhizuanshi, 300);
  EXPECT_EQ(player.chongzhizuanshiDayly, 300);

  // Now that the card is active, the same key claims the day's reward instead of buying.
  const int diamond = player.diamond;
  ASSERT_TRUE(Tap(card + "jihuoBtn"));
  EXPECT_TRUE(Until([&] { return player.diamond > diamond; }));
  // The amount isn't written down here. The page must promise just what the player received, so
  // the test holds for another reward too, as long as text and reward agree.
  EXPECT_NE(TextOf(card + "card/tequan").find(fmt::format("灵石x{}，", player.diamond - diamond)),
            std::string::npos)
      << "what its page promises";
  Wait();
  EXPECT_TRUE(IsShown(card + "lingquBg"));
  EXPECT_FALSE(IsShown(card + "jihuoBtn")) << "once a day";
  LetPass(24 * 3600);
  EXPECT_TRUE(Until([&] { return IsShown(card + "jihuoBtn"); }));
  EXPECT_EQ(player.yuekaLeftDays, 29);

  // He leaves before the clock moves on, so these three days pass without him: 29 - 3 = 26.
  net.StopServerConnect();
  later += 3 * 24 * 3600;
  ASSERT_TRUE(EnterGame(*server));
  EXPECT_EQ(player.yuekaLeftDays, 26) << "they go by while he is away";
  // Five days of the card have begun: the first, one more in the game and three away from it. The
  // reward of the first was claimed, which leaves 4.
  EXPECT_EQ(player.yuekaLeftRewardTimes, 4);
}

// The player buys a month of the card with points from another server, and exchanges surplus days
// for one more reward.
TEST_F(OffersTest, SurplusDaysBecomeRewards) {
  Enter(Progress::End, [](Player& player) { player.props->YuekaLeftDays = 420; });
  // Read after the login and before the purchase. From 420 days the purchase leads to 450 and the
  // exchange to 390, that is days - 30, so an exchange takes 60 days.
  const int days = player.yuekaLeftDays, claims = player.yuekaLeftRewardTimes;
  OpenPage("03");
  const std::string exchange = hub + "content/YueKaPanel/jihuoTipsText/duihuanBtn";
  // The key is missing at this point and there after the purchase, so the limit for an exchange
  // lies between the two numbers of days.
  EXPECT_FALSE(IsShown(exchange));
  OpenPage("09");
  // The card is expected in the last row of the list. An offer added behind it would be bought in
  // its place.
  ASSERT_TRUE(Tap(RowsOf(hub + "content/ZanZhuZhuanyiPanel/list").back()));
  Tap("Details/BuyPanel/sureBtn");
  ASSERT_TRUE(Until([&] { return player.yuekaLeftDays == days + 30; }));
  EXPECT_TRUE(WasTold("月卡特权购买成功"));
  OpenPage("03");
  ASSERT_TRUE(Tap(exchange));
  ASSERT_TRUE(Tap("Questions/SureDialoguePanel/keys/sureBtn"));
  EXPECT_TRUE(Until([&] { return player.yuekaLeftDays == days - 30; }));
  // One of the two rewards comes from the exchange, the other from the month that was bought.
  EXPECT_EQ(player.yuekaLeftRewardTimes, claims + 2);
}

TEST_F(OffersTest, TheWeekendMarketOpensOnSaturdayAndClosesOnMonday) {
  Enter(Progress::Middle);
  MyLauncher::Show("LibaoPanel");
  Wait();
  EXPECT_FALSE(IsShown(hub + keys + "17")) << "it is Friday";
  LetPass(24 * 3600);
  OpenPage("17");
  ASSERT_TRUE(Tap(RowsOf(hub + "content/ZhouMoLiBaoPanel/list").front()));
  const int diamond = player.diamond;
  Tap("Details/BuyPanel/sureBtn");
  EXPECT_TRUE(Until([&] { return player.diamond == diamond - 300; }));
  // Saturday and two days make Monday. The page is still open then and has to vanish without a
  // tap.
  LetPass(2 * 24 * 3600);
  EXPECT_TRUE(Until([&] { return !IsShown(hub + "content/ZhouMoLiBaoPanel"); }));
}

// The player had bought two packs of last year's event. He gets their compensation one by one.
TEST_F(OffersTest, FormerPacksAreMadeUpFor) {
  Enter(Progress::End);
  OpenPage("13");
  const std::string key = hub + "content/HuoDongZhuanXiangPanel/buchangBtn";
  for (const int tier : {1, 2}) {
    // Read anew in each round, as the packs differ: the first tap brings 1000 and the second 2000,
    // 3000 together.
    const int diamond = player.diamond;
    ASSERT_TRUE(Tap(key)) << tier;
    EXPECT_TRUE(Until([&] { return player.diamond == diamond + 1000 * tier; })) << tier;
  }
  Wait();
  EXPECT_FALSE(IsShown(key));
}

TEST_F(OffersTest, TheFirstStonesOfAKindComeDoubled) {
  Enter(Progress::Middle);
  const int diamond = player.diamond;
  ASSERT_TRUE(Tap("Bars/MainTitlePanel/TitlePanel/diamondBg/Button"));
  // Takes the balance to be reached, not the gain, so both purchases are reckoned from the same
  // starting value.
  const auto buy = [&](int expected) {
    BuyFirstStones();
    EXPECT_TRUE(Until([&] { return player.diamond == expected && !IsCovered(); }))
        << player.diamond;
  };
  buy(diamond + 60 + 60);
  EXPECT_TRUE(Until([&] { return WasTold("灵石+120"); }));
  // The 120 are from the first purchase. The second brings 60 and a bonus of a tenth, 6, which
  // makes the 66 of the toast.
  buy(diamond + 120 + 60 + 6);
  EXPECT_TRUE(Until([&] { return WasTold("灵石+66"); }));
}

TEST_F(OffersTest, MembershipBringsPowerAndADailyGift) {
  // With 330 points the player is so close to level 3 that the smallest offer is enough to reach
  // it.
  Enter(Progress::Middle, [](Player& player) { player.props->VipExp = 330; });
  const int64_t power = player.character01->GetOverAllPower();
  MyLauncher::Show("ChongzhiPanel");
  Wait();
  ASSERT_TRUE(Tap(RowsOf("Pages/ChongzhiPanel/list").front()));  // for six yuan
  ASSERT_TRUE(Until([&] { return player.vipLevel == 3 && !IsCovered(); }));
  EXPECT_GT(player.character01->GetOverAllPower(), power);
  // Read after the purchase, or the stones just bought would be taken for the daily gift.
  const int diamond = player.diamond;
  LetPass(24 * 3600);
  EXPECT_TRUE(Until([&] { return player.diamond == diamond + 200; }));
  player.EnterGameDeal();  // shows the toast that waits for the game's screen
  EXPECT_TRUE(WasTold("铜符每日奖励"));

  // The connection breaks just when the next day begins.
  toasts.clear();
  later += 24 * 3600;
  LoseAnswer();
  LetPass(3);
  // Two days' gifts of 200 since the balance was read. The second was granted although the answer
  // that told of it got lost.
  EXPECT_EQ(player.diamond, diamond + 400);
  player.EnterGameDeal();
  // Counted rather than looked up with WasTold: the news must neither be lost with the connection
  // nor come again after it is restored.
  EXPECT_EQ(std::ranges::count(toasts, "铜符每日奖励"), 1);
}

// What a player has recharged isn't lost when his account begins anew, however often.
TEST_F(OffersTest, ANewRoleInheritsWhatWasRecharged) {
  Enter(Progress::Middle, [](Player& player) {
    player.props->Chongzhizuanshi = 4000;
    player.props->ZhuanYiJiFen = 50;
  });
  // Ends the account's present life and logs in to a new server, so what the player gets back must
  // have been kept outside the old one.
  const auto beginAnew = [&] {
    model.CTosQingHaoChongLai();
    // Sent before the reset is answered. It must not bring up the toast of a failed operation,
    // although the role it was meant for is gone.
    model.CTosQianDao();  // a request that is already on its way
    ASSERT_TRUE(Until([&] { return !model.Awaits<TosQingHaoChongLai>(); }));
    Wait();
    EXPECT_FALSE(WasTold("操作失败，请稍后再试"));
    server.reset();
    player.isEnterGame = false;  // the client has quit
    Enter(Progress::Middle);
  };
  beginAnew();
  OpenPage("08");
  const std::string page = hub + "content/QinghaoChonglaiChongzhiPanel/";
  ASSERT_TRUE(Until([&] { return IsShown(page); }));
  EXPECT_NE(TextOf(page + "tipsBg/Text").find("可领取充值项目和转移积分"), std::string::npos);
  const int diamond = player.diamond;
  ASSERT_TRUE(Tap(page + "lingquBtn"));
  // The whole recharged sum comes back as stones, and the points for transfers come back beside
  // it.
  EXPECT_TRUE(Until([&] { return player.diamond == diamond + 4000; })) << player.diamond;
  EXPECT_EQ(player.zhuanyiedu, 50);
  EXPECT_TRUE(Until([&] { return WasTold("灵石+4000"); }));
  EXPECT_TRUE(
      Until([&] { return TextOf(page + "tipsBg/Text").find("冷却时间") != std::string::npos; }));
  // The extra minute takes the rest below five hours: of an eight-hour wait 4 hours and 59 minutes
  // remain, shown as 4 hours.
  LetPass(3 * 3600 + 60);
  EXPECT_TRUE(
      Until([&] { return TextOf(page + "tipsBg/Text").find("4小时") != std::string::npos; }));

  beginAnew();
  const int newDiamond = player.diamond;
  // The claim is sent twice in a row, but the balance is expected at one payout. That there is one
  // at all shows that the first claim, before this second new beginning, hasn't used up the
  // inheritance.
  for (int i = 0; i < 2; ++i) model.CTosLingQuQingHaoLingShi();
  EXPECT_TRUE(Until([&] { return player.diamond == newDiamond + 4000; })) << player.diamond;
}

// One tap sends several requests, of which only the first is due. The server may refuse the others,
// or the connection may end before they are answered.
TEST_F(OffersTest, AnInheritanceIsToldOfAlsoWhenTheRestIsRefused) {
  Enter(Progress::End);
  int claims = 0;
  bool endsSoon = false;
  // Lets the first claim of a round through to the server's own handler and picks out those after
  // it. The counter must go back to 0 before another round.
  const auto isRest = [&](const TosLingQuQingHaoLingShi&) {
    // Set as soon as a claim is looked at, so in the second round the server falls silent during
    // the tap and not before it.
    server->isSilent = endsSoon;
    return claims++ > 0;
  };
  // Takes over the claims that isRest picks out. The thrown refusal answers them as if the bag
  // were full.
  server->On(isRest, true, [](Visit&, const TosLingQuQingHaoLingShi&, TocLingQuQingHaoLingShi&) {
    throw Refusal{QuorinProto::RET_PACKAGE_FULL};
  });
  OpenPage("08");
  const std::string claim = hub + "content/QinghaoChonglaiChongzhiPanel/lingquBtn";
  ASSERT_TRUE(Tap(claim));
  EXPECT_TRUE(WasTold("灵石+300"));

  // Long enough for the next inheritance to fall due, so that the second tap has something to
  // claim.
  LetPass(8 * 3600);
  toasts.clear();
  claims = 0;
  endsSoon = true;
  ASSERT_TRUE(Tap(claim));
  MyUiManger::CloseBtnClick("LibaoPanel");
  // The silence must end before the login, which needs answers itself.
  server->isSilent = false;
  Enter(Progress::End);
  EXPECT_TRUE(WasTold("灵石+300"));
}

// The server has carried out the claim, but the client hasn't heard of it. After the reconnection
// the page must show the waiting time instead of the offer.
TEST_F(OffersTest, AnInheritanceThatWasClaimedUnheardIsNotOfferedAgain) {
  Enter(Progress::End);
  OpenPage("08");
  const std::string page = hub + "content/QinghaoChonglaiChongzhiPanel/";
  LoseAnswerTo(page + "lingquBtn");
  EXPECT_TRUE(Until([&] {
    return TextOf(page + "tipsBg/Text").find("冷却时间") != std::string::npos;
  })) << TextOf(page + "tipsBg/Text");
}

// The connection broke after the player had paid: the next login brings the goods, and only once.
TEST_F(OffersTest, WhatWasPaidArrivesAfterTheNextLogin) {
  Enter(Progress::Middle);
  OpenPage("03");
  // This cuts the connection to the game server alone. The order still reaches the web service, so
  // the player has paid and can't get his goods yet.
  server->cutAfter = 0;
  Tap(hub + "content/YueKaPanel/jihuoBtn");
  ASSERT_TRUE(Until([&] { return web.http.asked["/dios/pay/order"] == 1; }));
  Wait();
  server->cutAfter.reset();
  main.OnConnectedToServer();
  EXPECT_TRUE(Until([&] { return player.yuekaLeftDays == 30; }));
  main.OnConnectedToServer();
  // That nothing more comes can't be waited for, so a second delivery gets five waits in which it
  // would show.
  for (int i = 0; i < 5; ++i) Wait();
  EXPECT_EQ(player.yuekaLeftDays, 30);
}

// The card is there, but the answer that says so was lost with the connection.
TEST_F(OffersTest, WhatCameUnheardIsToldOf) {
  Enter(Progress::Middle);
  OpenPage("03");
  ASSERT_TRUE(Until([] { return Adventure::_instance->Now() == Adventure::Stage::Searching; }));
  stage.pointer.Tap(hub + "content/YueKaPanel/jihuoBtn");
  ASSERT_TRUE(Until([&] { return web.http.asked["/dios/pay/order"] == 1; }));
  LoseAnswer();
  // The days are there as soon as the connection is back. What follows is about the toast, which
  // has to come as well.
  EXPECT_EQ(player.yuekaLeftDays, 30);
  later += 5;
  EXPECT_TRUE(Until([&] { return WasTold("先前付款的月卡已到账"); }));
}

TEST_F(OffersTest, WhatCameUnheardIsToldOfBeforeASlowServerRepliesAgain) {
  Enter(Progress::Middle);
  ASSERT_TRUE(Tap("Bars/MainTitlePanel/TitlePanel/diamondBg/Button"));
  ASSERT_TRUE(Until([] { return Adventure::_instance->Now() == Adventure::Stage::Searching; }));
  BuyFirstStones();
  ASSERT_TRUE(Until([&] { return web.http.asked["/dios/pay/order"] == 1; }));
  // The observer moves the clock at the very moment the purchases are announced, so whatever the
  // server sends next comes five seconds later.
  Notifier::Reg(PlayerChange::Purchases, {&stage.Root(), [this] { later += 5; }});
  LoseAnswer();
  EXPECT_TRUE(Until([&] { return WasTold("恭喜您，充值 一捧灵石 成功！"); }));
}

// The server has accepted the code and its answer is lost. The test doesn't tap again, so the
// toast must come from what the client learns afterwards.
TEST_F(OffersTest, WhatACodeBroughtUnheardIsToldOf) {
  Enter(Progress::Middle);
  MyLauncher::Show("CdkeyPanel");
  stage.Root().At("Dialogs/CdkeyPanel/InputField").Get<TextField>()->Set("xianyuan");
  LoseAnswerTo("Dialogs/CdkeyPanel/Button");
  later += 5;
  EXPECT_TRUE(Until([&] { return WasTold("兑换成功！"); }));
}

// The service took the player's order, but no answer came, however often he asked. Then the game
// and the service are restarted.
TEST_F(OffersTest, APaymentWithoutAnswerIsNeitherLostNorPaidTwice) {
  Enter(Progress::Middle);
  OpenPage("03");
  const std::string route = "/dios/pay/", card = hub + "content/YueKaPanel/";
  // Both routes stall: the client can neither place the order with certainty nor find out what
  // became of it.
  for (const char* lost : {"order", "check"})
    web.http.faults[route + lost] = HttpServer::Fault::Stalls;
  for (int attempt = 1; attempt <= 2; ++attempt) {
    // Without this the second attempt would be satisfied by the toast of the first.
    toasts.clear();
    // The toast frees the screen, but the payment may still be under way behind it. The next tap
    // waits for its end.
    ASSERT_TRUE(Until([&] { return !Payment::IsUnderWay(); }));
    ASSERT_TRUE(Tap(card + "jihuoBtn"));
    ASSERT_TRUE(Until([&] { return WasTold("支付服务暂无回应，若已付款，商品稍后自动送达"); }));
    EXPECT_FALSE(IsCovered());
  }
  EXPECT_EQ(player.yuekaLeftDays, 0);

  ASSERT_TRUE(Until([&] { return !Payment::IsUnderWay(); }));
  web.http.faults.clear();
  // A new service on the same folder has nothing of what the old one held in memory, so the order
  // is found again only if it was stored there.
  web.accounts = AccountService(testing::TempDir() + "aging", 0);
  RegisterPayment();
  for (int login = 1; login <= 2; ++login) {
    main.OnConnectedToServer();
    ASSERT_TRUE(Until([&] { return player.yuekaLeftDays == 30 && !IsCovered(); })) << login;
    for (int i = 0; i < 5; ++i) Wait();
    // 300 is one card. Two attempts and two logins must not add up to more.
    EXPECT_EQ(player.chongzhizuanshi, 300) << login;
  }
  EXPECT_TRUE(WasTold("先前付款的月卡已到账"));
}

// If the dialog stayed open, the player could pay for the same thing once more.
TEST_F(OffersTest, ACounterWithoutAnAnswerCloses) {
  constexpr int coinPack = 1007;
  Enter(Progress::Middle);
  const int diamond = player.diamond;
  BuyPanel::Show(tables->shopItemData[coinPack]);
  LoseAnswerTo("Details/BuyPanel/sureBtn");
  EXPECT_FALSE(IsShown("Details/BuyPanel"));
  // The stones are gone, so the purchase did take place. Without this line a request that failed
  // altogether would pass the test too.
  EXPECT_LT(player.diamond, diamond);
}

// An order that never arrived isn't paid later without the player's knowledge.
TEST_F(OffersTest, WhatTheServiceNeverHeardOfIsNotPaid) {
  Enter(Progress::Middle);
  OpenPage("03");
  const std::string key = hub + "content/YueKaPanel/jihuoBtn";
  // Only the order's route fails. The client can still ask after the order and learn that the
  // service doesn't know it, which is why it may be cancelled here.
  web.http.faults["/dios/pay/order"] = HttpServer::Fault::Cut;
  ASSERT_TRUE(Tap(key));
  ASSERT_TRUE(Until([&] { return WasTold("先前未确认的订单并未付款，已为道友取消"); }));
  web.http.faults.clear();
  // With the fault gone, a client that quietly sent the order again would be found out during
  // these waits.
  for (int i = 0; i < 5; ++i) Wait();
  EXPECT_EQ(player.chongzhizuanshi, 0);
  ASSERT_TRUE(Tap(key));
  EXPECT_TRUE(Until([&] { return player.yuekaLeftDays == 30; }));
}

TEST_F(OffersTest, APassTaskRaisesThePassAndItsRewardsAreClaimedAtOnce) {
  constexpr int fights = 7001;
  Enter(Progress::Middle, [](Player& player) {
    player.SetValue(Paired::zhanLingId, 5);  // the number of this season
    player.SetValue(Paired::zhanLingLv, 2);
    // Everything is one step short: the next fight takes the task from 49 to 50, and its reward
    // lifts the pass from 449 points at level 2 to level 3.
    player.SetValue(Paired::zhanLingExp, 449);
    for (TaskInfo& task : player.Of<Tasks>().all)
      if (task.taskID == fights) task.value = 49;
  });
  // The task claims its reward by itself.
  ASSERT_TRUE(Until([&] { return player.zhanLingLv >= 3; }, 0.3f));
  MyLauncher::BaseCreatorShow("ZhanLingRewardPanel");
  Wait();
  const std::string page = "Pages/ZhanLingRewardPanel/";
  const auto isClaimed = [&](int chest) {
    return player.getTreasureItemList().at(chest)->isFinished;
  };
  // The server refuses because it takes the player's bag for full. Nothing covers the page after
  // that.
  server->refuseWith = 1013;
  ASSERT_TRUE(Tap(page + "listBg/#yijiangetBtn"));
  EXPECT_TRUE(Until([&] { return !IsCovered(); }));
  EXPECT_FALSE(isClaimed(30001));
  // 0 ends the refusals, so the same tap succeeds now.
  server->refuseWith = 0;
  server->PushToAll(TocUpdatePropCoupleInfo{.infos = {{.proType = 90, .proNum = 1}}});
  Wait();
  ASSERT_TRUE(Tap(page + "listBg/#yijiangetBtn"));
  EXPECT_TRUE(Until([&] { return isClaimed(30001) && !IsCovered(); }));
  EXPECT_FALSE(isClaimed(31001)) << "he hasn't paid for it";

  // The connection breaks during the first of two answers. Afterwards the page still shows the
  // present state.
  server->PushToAll(TocUpdatePropCoupleInfo{.infos = {{.proType = 90, .proNum = 0}}});
  Wait();
  // The same path is read before and after the claim. Its text has to turn into "未完成", which shows
  // that the page was redrawn although an answer is missing.
  const std::string second = RowsOf(page + "list").at(1) + "/GetBtn/Text";
  EXPECT_NE(TextOf(second), "未完成");
  server->cutAfter = 1;
  ASSERT_TRUE(Tap(page + "listBg/#yijiangetBtn"));
  ASSERT_TRUE(Until([] { return SureDialoguePanel::Asks("duanwangChoanglian"); }));
  // The question about the lost connection is put away without an answer, and the test connects by
  // itself in the next line.
  SureDialoguePanel::Instance().Hide();
  main.OnConnectedToServer();
  ASSERT_TRUE(Until([&] { return isClaimed(30002); }));
  Wait();
  EXPECT_EQ(TextOf(second), "未完成");
}

TEST_F(OffersTest, ThreeLotsADay) {
  Enter(Progress::Middle, [](Player& player) {
    // A single item 529 is left. It pays for the first lot, so the second and third cost money.
    for (PackageItemInfo& stack : player.bags->Items)
      if (stack.configID == 529) stack.count = 1;
  });
  OpenPage("07");
  const std::string page = hub + "content/GuanyingLingqianPanel/";
  EXPECT_EQ(TextOf(page + "Button/Text"), "观音签x1");
  for (int lot = 1; lot <= 3; ++lot) {
    ASSERT_TRUE(Tap(page + "Button"));
    ASSERT_TRUE(Until([&] { return player.todayChouqianTimes == lot && !IsCovered(); })) << lot;
    Wait();
    // The sums add up: nothing for the first lot, 30 for the second and another 60 for the third.
    EXPECT_EQ(player.chongzhizuanshi, lot == 1   ? 0
                                      : lot == 2 ? 30
                                                 : 90)
        << "the first lot is paid with an item, not with money";
  }
  EXPECT_EQ(TextOf(page + "tipsBg/Text"), "道友请明日再来");
  EXPECT_FALSE(IsShown(page + "Button"));
  EXPECT_TRUE(WasTold("抽签成功"));

  ASSERT_TRUE(EnterGame(*server));
  Wait();
  int own = 0;
  for (const std::string& line : RowsOf(page + "infoBg/Scroll View/Viewport/Content"))
    own += TextOf(line).starts_with(player.playerName);
  EXPECT_EQ(own, 3) << "among those of the others";
}

// The connection broke after the player had paid for the second lot, and he is back only on the
// next day.
TEST_F(OffersTest, APaidLotIsDrawnAfterItsDay) {
  Enter(Progress::Middle, [](Player& player) {
    for (PackageItemInfo& stack : player.bags->Items)
      if (stack.configID == 529) stack.count = 1;
  });
  OpenPage("07");
  const std::string key = hub + "content/GuanyingLingqianPanel/Button";
  ASSERT_TRUE(Tap(key));
  ASSERT_TRUE(Until([&] { return player.todayChouqianTimes == 1 && !IsCovered(); }));
  Wait();
  server->cutAfter = 0;
  ASSERT_TRUE(Tap(key));
  ASSERT_TRUE(Until([&] { return web.http.asked["/dios/pay/order"] == 1; }));
  Wait();
  server->cutAfter.reset();
  later += 24 * 3600;
  // Read before he connects again, as the lot's stones may come with the login itself.
  const int diamond = player.diamond;
  main.OnConnectedToServer();
  // A lower bound, so it doesn't matter what else the login brings.
  EXPECT_TRUE(Until([&] { return player.diamond >= diamond + 200; }));
  EXPECT_EQ(player.todayChouqianTimes, 0) << "all of today's lots are still available";
}

}  // namespace
