/*
 * Plays the game's gifts and rewards from both ends. WelfareTest drives the pages with taps and
 * compares what the screen shows with the player's state, while WelfareServer sends messages
 * straight to a server whose clock it sets and reads the answers. A test of the screen enters with
 * a prepared player, opens a page by its key in the menu, taps, and then waits with Until, because
 * the outcome need not be there right after the tap. Many expectations rest on prices and ids
 * written as plain numbers, so changed game data shows up here.
 */
#include "protocol/welfare.h"

#include "aging.h"
#include "config/guide.h"
#include "config/vip.h"
#include "core/DateTime.h"
#include "engine/Device.h"
#include "features/guide/YinDaoDramaManagers.h"
#include "features/guide/YinDaoManager.h"
#include "features/items/PackageInventoryInfo.h"
#include "player/CharacterData.h"
#include "player/LocalCacheData.h"
#include "player/records/artsrecords.h"
#include "protocol/bag.h"
#include "protocol/dungeon.h"
#include "protocol/task.h"
#include "sdk/GameSDKListener.h"
#include "server.h"
#include "ui/RedDotConfig.h"
#include "ui/RedDotRegister.h"

using namespace GameServerMessage;

namespace {

// The paths end with a slash so that a widget's name can follow directly. keys is no path by
// itself: it is the part that both menus share and goes between page and button, as in hub + keys
// + "Button02".
const std::string home = "Pages/HomePanel/", hub = "Pages/LibaoPanel/",
                  newcomers = "Pages/NewMengXinPanel/", keys = "menuBtnBg/list/Viewport/Content/";

// The fixture adds steps and lookups but no state of its own, so a test can mix these helpers with
// direct access to the player and the stage.
class WelfareTest : public AgingTest {
 protected:
  // The order matters: the dots are initialised after the player has entered and before the home
  // page is shown. The change is handed on to Enter, so that a test can alter the player there;
  // without one nothing is changed.
  void EnterHome(Progress progress, const std::function<void(Player&)>& change = {}) {
    Enter(progress, change);
    RedDotConfig::Init();
    MyLauncher::Show("HomePanel");
    Wait();
  }
  // Goes through the home page only when the panel is not open yet, so that a test can turn from
  // one page to the next. A failed ASSERT leaves just this helper: the calling test goes on, and
  // its next checks fail as well.
  void OpenPage(const std::string& key) {
    if (!IsShown(hub)) Tap(home + "libaoBtn");
    ASSERT_TRUE(Tap(hub + keys + key));
  }
  // Returns the path of the list's row that has this title.
  std::string RowOf(const std::string& list, const std::string& title) {
    // The first active row in the order of the children wins, and the title may be part of a
    // longer text. If there is none, the text returned is no path but names the missing title,
    // which then appears where the lookup fails.
    for (const SceneObject* row : stage.Root().At(list).Children())
      for (const Text* text : row->AllBelow<Text>())
        if (row->IsActive() && text->Get().find(title) != std::string::npos) return row->Path();
    return "no row " + title;
  }
  // A dot is a child object that Find yields as a pointer, so the answer tells whether it exists,
  // not whether it is active.
  bool HasDot(const std::string& path) { return stage.Root().At(path).Find("RedDotItemUI"); }
};

// Signs in on two successive days and expects the streak to grow from one to two.
TEST_F(WelfareTest, EveryDayHasItsSignature) {
  EnterHome(Progress::Middle);
  const std::string page = "Dialogs/QianDaoPanel/";
  // Closes the dialog at the end, so that the button on the home page can be tapped again the next
  // day. The text is streamed after the wait, so a failure prints what stood there when time ran
  // out.
  const auto sign = [&](const std::string& streak) {
    Tap(home + "qiandaoBtn");
    ASSERT_TRUE(Tap(page + "Button"));
    EXPECT_TRUE(Until([&] { return TextOf(page + "Image/Text") == streak; }))
        << TextOf(page + "Image/Text");
    Tap(page + "closeBtn");
  };
  sign("当前连续签到天数：1天");
  // Read after the first signing in. The rise by one that is expected below must therefore come
  // from the new day, not from the signature.
  const int days = player.leijidengluDays;
  LetPass(24 * 3600);
  // Signing again makes sense only when the mark of the day has been dropped, hence the ASSERT
  // before the second signature.
  ASSERT_TRUE(Until([&] { return !player.isTodayQiandao; }));
  EXPECT_EQ(player.leijidengluDays, days + 1);
  sign("当前连续签到天数：2天");
}

// Takes one chest through its whole life: refused at level 4, due at level 5, claimed and marked.
// The row's path is looked up once and used to the end, so the row must keep its place in the list
// throughout.
TEST_F(WelfareTest, ALevelBringsAChest) {
  constexpr int chest = 1001, pills = 1101;
  EnterHome(Progress::Beginner, [](Player& player) { player.chars.at(0).mainData->lv = 4; });
  // IsDue works out the rule at once, whereas the set in RedDotConfig follows later. That is why
  // the set is awaited with Until further down.
  EXPECT_FALSE(RedDotRegister::IsDue(4));
  OpenPage("Button02");
  const std::string list = hub + "content/shop02/list", row = RowOf(list, "5级礼包");
  Tap(row + "/GetBtn");
  EXPECT_TRUE(WasTold("条件未达成，无法领取"));

  // The player goes on fighting until his level is high enough.
  ASSERT_TRUE(Until([&] { return player.character01->lv >= 5; }, 0.3f));
  // First the dot must enter the set, then Wait gives the widgets time to show it. The dot is
  // expected on the way to the chest too: on the home page's button and on the menu's key.
  ASSERT_TRUE(Until([&] { return RedDotConfig::Contains(4); }));
  Wait();
  EXPECT_TRUE(HasDot(home + "libaoBtn"));
  EXPECT_TRUE(HasDot(hub + keys + "Button02"));
  // Counted just before the tap, so that pills gained while fighting are not taken for the chest's
  // five.
  const int owned = player.ComputeInventoryNum(pills);
  Tap(row + "/GetBtn");
  // The finished mark shows that the claim went through; the pills are compared after it, since
  // before it they may not have come.
  EXPECT_TRUE(Until([&] { return player.getTreasureItemList().at(chest)->isFinished; }));
  EXPECT_EQ(player.ComputeInventoryNum(pills), owned + 5);
  EXPECT_TRUE(IsShown(row + "/hadGetText"));
  EXPECT_FALSE(IsShown(row + "/GetBtn"));
  ASSERT_TRUE(Until([&] { return !RedDotConfig::Contains(4); }));
  EXPECT_FALSE(HasDot(hub + keys + "Button02"));
}

// Both lists are longer than what fits in sight. They must open scrolled to the place where
// something can be claimed.
TEST_F(WelfareTest, AListOpensWhereSomethingWaits) {
  EnterHome(Progress::Beginner, [](Player& player) {
    player.props->MaxMapID = 1004;
    player.props->JingjieLevel = 72;
  });
  // Marks the fifteen chests from 6001 to 6015 as claimed, since 6016 is excluded. It must happen
  // before the page is opened, because the place to which the list opens depends on it.
  for (const auto& [id, chest] : player.getTreasureItemList())
    if (6001 <= id && id < 6016) chest->isFinished = true;
  // To be in sight, a text must have its centre inside the list's own rectangle; a row that is
  // scrolled out does not count, though it exists. Unlike RowOf, the title must match exactly.
  const auto isInSight = [this](const std::string& list, std::string_view title) {
    const SceneObject& rows = stage.Root().At(list);
    return std::ranges::any_of(rows.AllBelow<Text>(), [&](const Text* text) {
      return text->Get() == title &&
             rows.ScreenRect().Contains(text->Object().ScreenRect().Center());
    });
  };
  OpenPage("Button02");
  EXPECT_TRUE(isInSight(hub + "content/shop02/list", "走过荒村"));
  Tap(hub + "backBtn");
  Tap(home + "mengxinBtn");
  Tap(newcomers + keys + "stateBtn");
  EXPECT_TRUE(isInSight(newcomers + "jingjiePanel/list", "渡劫九层"));
}

// Follows one turn of the wheel from two hurried taps to the next price. With 1500 at the start
// and a price of 288, the bar reads 1212 until the wheel stops.
TEST_F(WelfareTest, TwoTapsTurnTheWheelOnce) {
  EnterHome(Progress::Middle, [](Player& player) { player.props->Diamond = 1500; });
  LocalCacheData::zhuanpanShifouChongzhi = true;  // the device still shows what another has won
  OpenPage("Button06");
  const std::string wheel = hub + "content/LingShiZhuanpanPanel/";
  EXPECT_EQ(TextOf(wheel + "sureBtn/Text"), "288");
  // Both taps go straight to the pointer with no wait between them, so that the second comes while
  // the first is still unanswered.
  stage.pointer.Tap(wheel + "sureBtn");
  stage.pointer.Tap(wheel + "sureBtn");
  // An index above zero tells that the answer has come. The wheel still turns then, so this third
  // tap must be refused with a message.
  ASSERT_TRUE(Until([&] { return player.zhuanpanIndex > 0; }));
  Tap(wheel + "sureBtn");
  EXPECT_TRUE(WasTold("当前正在转动，不可操作"));
  const std::string bar = "Bars/MainTitlePanel/TitlePanel/diamondBg/Text";
  EXPECT_EQ(TextOf(bar), "1212") << "the bar shows the prize only when the wheel has stopped";
  ASSERT_TRUE(Until([&] { return IsShown(wheel + "chongzhiBtn"); }));
  // Three taps have been made by now, yet the wheel has turned once.
  EXPECT_EQ(player.zhuanpanIndex, 1);
  EXPECT_EQ(TextOf(bar), std::to_string(player.diamond));
  // Takes the price back out of the difference: with a prize of 300 the player owns 1500 - 288 +
  // 300 = 1512, and 1512 - 1500 + 288 gives 300 again.
  const int prize = player.diamond - 1500 + 288;
  // The six drums carry one digit each, from Image01 to Image06, with leading zeros: 300 is shown
  // as 000300.
  std::string digits;
  for (int drum = 1; drum <= 6; ++drum)
    digits += TextOf(fmt::format("{}zhuanpanBg/Image{:02}/Text", wheel, drum));
  EXPECT_EQ(digits, fmt::format("{:06}", prize));
  EXPECT_TRUE(WasTold(fmt::format("恭喜你获得了 {}灵石", prize)));

  // The prize stays until the player is ready for the next turn, which costs more than he has.
  Tap(wheel + "chongzhiBtn");
  EXPECT_EQ(TextOf(wheel + "sureBtn/Text"), "888");
  // One less than the price of 888, the closest case that must be refused.
  player.diamond = 887;
  Tap(wheel + "sureBtn");
  EXPECT_TRUE(WasTold("灵石不足，无法操作"));
}

// The device doesn't know which of its players has won the last prize.
TEST_F(WelfareTest, TheWheelShowsAPlayerOnlyHisOwnPrize) {
  // The two prizes must differ, as the page tells them apart by the number alone. Being constexpr,
  // own can be used in the lambda below without a capture.
  constexpr int own = 300, ofAnother = 555;
  EnterHome(Progress::Middle, [](Player& player) {
    player.props->ZhuanpanIndex = 1;
    player.props->FinalZhuanpanNum = own;
  });
  LocalCacheData::zhuanpanShifouChongzhi = true;
  OpenPage("Button06");
  // The page stays open while the cached prize changes beneath it, so UpdateAll is needed to make
  // the panels look again. With 555 the button stays hidden; with 300, which equals
  // FinalZhuanpanNum, it appears.
  for (const int prize : {ofAnother, own}) {
    LocalCacheData::finalZhuanpanNum = prize;
    Panel::UpdateAll();
    Wait();
    EXPECT_EQ(IsShown(hub + "content/LingShiZhuanpanPanel/chongzhiBtn"), prize == own);
  }
}

// The answer of the wheel was lost. When it comes again the player looks at another page.
TEST_F(WelfareTest, AWheelThatTurnedUnheardTellsItsPrize) {
  constexpr int diamonds = 1500, price = 288;
  EnterHome(Progress::Middle, [](Player& player) { player.props->Diamond = diamonds; });
  OpenPage("Button06");
  // The player's diamonds already hold price and prize although the answer was lost, which is why
  // the prize can be worked out from them below.
  LoseAnswerTo(hub + "content/LingShiZhuanpanPanel/sureBtn");
  OpenPage("Button01");
  // Moves the time on, so that the answer is repeated while Button01's page is open.
  later += 5;
  const int prize = player.diamond - diamonds + price;
  EXPECT_TRUE(Until([&] { return WasTold(fmt::format("恭喜你获得了 {}灵石", prize)); }));
}

// The player turns the wheel again before the lost answer is repeated. He must be told both prizes.
TEST_F(WelfareTest, AWheelThatTurnedUnheardLeavesTheNextPrizeAlone) {
  // 3000 pays for both turns, which cost 288 + 888 = 1176 together, even if the first wins little.
  constexpr int diamonds = 3000, price = 288, nextPrice = 888;
  EnterHome(Progress::Middle, [](Player& player) { player.props->Diamond = diamonds; });
  OpenPage("Button06");
  const std::string wheel = hub + "content/LingShiZhuanpanPanel/";
  LoseAnswerTo(wheel + "sureBtn");
  const int first = player.diamond - diamonds + price;
  ASSERT_TRUE(stage.pointer.Tap(wheel + "sureBtn"));
  ASSERT_TRUE(Until([&] { return player.zhuanpanIndex == 2; }));
  // The difference holds both prices and both prizes. If the prizes are 300 and 500, the player
  // ends with 3000 - 288 + 300 - 888 + 500 = 2624, and 2624 - 3000 + 1176 - 300 gives 500.
  const int second = player.diamond - diamonds + price + nextPrice - first;
  later += 5;
  for (const int prize : {first, second})
    EXPECT_TRUE(Until([&] { return WasTold(fmt::format("恭喜你获得了 {}灵石", prize)); })) << prize;
  // The repeated answer belongs to the first turn and must not put its prize on the drums, which
  // show the second.
  std::string digits;
  for (int drum = 1; drum <= 6; ++drum)
    digits += TextOf(fmt::format("{}zhuanpanBg/Image{:02}/Text", wheel, drum));
  EXPECT_EQ(digits, fmt::format("{:06}", second));
}

// Four rewards can be claimed, with three days between one and the next. The test claims the
// first, fails to claim the second too early, and claims it when the time has come.
TEST_F(WelfareTest, WhoCameLateCatchesUpEveryThreeDays) {
  later = 400'000'000;  // other tests take place before these plans began
  EnterHome(Progress::Middle);
  Tap(home + "mengxinBtn");
  ASSERT_TRUE(Tap(newcomers + keys + "houJinBtn"));
  const std::string tips = newcomers + "houjinjihua/tipsText",
                    key = newcomers + "houjinjihua/Button";
  EXPECT_NE(TextOf(tips).find("领取进度 0/4\n可领取"), std::string::npos) << TextOf(tips);
  const int diamond = player.diamond;
  Tap(key);
  ASSERT_TRUE(Until([&] { return player.houJinRewardTimes == 1; }));
  EXPECT_EQ(player.diamond, diamond + 6000);
  EXPECT_TRUE(WasTold("领取成功！"));
  EXPECT_NE(TextOf(tips).find("领取进度 1/4"), std::string::npos) << TextOf(tips);
  // Thirty seconds later, three days have shrunk to 2 days, 23 hours, 59 minutes and 30 seconds,
  // shown without the seconds. Turning to another page and back has the text written anew.
  LetPass(30);
  for (const char* page : {"doubleBtn", "houJinBtn"}) Tap(newcomers + keys + page);
  EXPECT_NE(TextOf(tips).find("下次领取时间 2天23时59分"), std::string::npos) << TextOf(tips);
  Tap(key);
  EXPECT_EQ(player.houJinRewardTimes, 1);
  LetPass(3 * 24 * 3600);
  Tap(key);
  EXPECT_TRUE(Until([&] { return player.houJinRewardTimes == 2; }));
}

// A card on the adventure's screen tells of the reward, and the guide points at it.
TEST_F(WelfareTest, TheFirstClearedMapIsRewarded) {
  // 7001 is the chest for the first map; the card is expected to go on to 7002 once it is claimed.
  // 26 is the step of the guide that must be marked as done.
  constexpr int guide = 26, firstReward = 7001;
  later = 400'000'000;
  // Set before entering, so that a choice kept on the device cannot hide the card.
  LocalCacheData::hideTuiTuReward = false;
  Enter(Progress::Beginner, [](Player& player) { player.props->MaxMapID = 1002; });
  YinDaoDramaManagers::_instance->EnterYinDao();
  const std::string line = "Details/YinDaoDramaPanel",
                    card = "Ground/CombatPanel/XuanFuTongGuanPanel/",
                    list = "Pages/TongGuanRwardPanel/";
  // Ends after three waits in a row without a line. A line that is shown is tapped away and sets
  // quiet to -1, which the loop's step turns into 0, so the count begins again.
  for (int quiet = 0; quiet < 3; ++quiet) {  // all that his elder brother has to say
    Wait();
    if (IsShown(line)) quiet = -1, stage.pointer.Tap(line + "/nextBtn");
  }
  EXPECT_EQ(TextOf(card + "bg/iconBg/#rewardTips"), "可领取");
  ASSERT_TRUE(Tap(card + "#Button"));
  // Asks the guide for the button it points at and presses the middle of it on the screen, not its
  // path. The press thus reaches whatever lies there, as the player's finger would.
  const SceneObject* claim = YinDaoManager::ButtonOf(int(YinDaoBtnName::ShaoXiaRewardBtn));
  ASSERT_TRUE(claim);
  stage.pointer.Press(claim->ScreenRect().Center());
  stage.pointer.Release();
  EXPECT_TRUE(Until([&] { return player.getTreasureItemList().at(firstReward)->isFinished; }));
  EXPECT_TRUE(Until([&] { return player.stepBtrue().at(guide)->bTrue; }));
  Wait();
  // The card now describes the next chest, but without the hint, because that one cannot be
  // claimed yet.
  EXPECT_EQ(TextOf(card + "bg/iconBg/#rewardTips"), "");
  EXPECT_NE(TextOf(card + "bg/#nameText").find(tables->getTreasure[firstReward + 1].desc),
            std::string::npos);
}

// The player can claim a pack once for each full sum that he has recharged.
TEST_F(WelfareTest, RechargesEarnPacks) {
  // The sum is set on the props and again on the player after entering; the two must be kept
  // equal. 4500 stands for 450 yuan, which holds the first pack's 200 twice and the second pack's
  // 500 not at all.
  EnterHome(Progress::End, [](Player& player) { player.props->Chongzhizuanshi = 4500; });
  player.chongzhizuanshi = 4500;
  OpenPage("Button20");
  const std::string first = hub + "content/shouchongPanel/shouchongBtn";
  Tap(first);
  EXPECT_TRUE(Until([&] { return TextOf(first + "/Text") == "已领取"; }));
  EXPECT_TRUE(IsShown(first)) << "its page closes with the panel, not before";

  OpenPage("Button18");
  const std::string page = hub + "content/WuxianLeiChongPanel/";
  EXPECT_EQ(TextOf(page + "timeText"), "当前领取次数：0/2");
  // Two taps claim two packs, and the count runs from 0/2 to 2/2. The third is refused, as the
  // remaining 50 yuan fill no further sum.
  Tap(page + "Button");
  Tap(page + "Button");
  EXPECT_TRUE(Until([&] { return TextOf(page + "timeText") == "当前领取次数：2/2"; }));
  Tap(page + "Button");
  EXPECT_TRUE(WasTold("条件未达成，无法领取"));
  EXPECT_EQ(player.lingqu200times, 2);
  // The second pack counts by itself: 450 yuan are short of 500, so even the number of claims
  // allowed is zero.
  Tap(page + "chosenList/Scroll View/Viewport/Content/Button02");
  EXPECT_EQ(TextOf(page + "timeText"), "当前领取次数：0/0");
  EXPECT_EQ(TextOf(page + "title01"), "无限礼包Ⅱ");
  EXPECT_EQ(TextOf(page + "desc"),
            "1、每充值500元即可领取一次礼包。\n2、每领满20次即可额外获得百年入梦卡x10。\n\n"
            "礼包内容：\n灵石x2500，金钱x1亿，乾元x10，洗髓x30，归劫x10，材料宝箱x5。");
}

// What lies in the packs is of use: a dream of five years goes on with the retreat by five hours.
TEST_F(WelfareTest, ADreamCardShortensTheRetreat) {
  constexpr int card = 581, poem = 1401, hour = 3600;
  EnterHome(Progress::End);
  // Looks the card up in the bag anew for each use and opens its dialog. The button is called
  // sellBtn, but for this card it is the one that uses it.
  const auto use = [&] {
    for (const auto& [index, item] : PlayerBags::Bag(player.daojuItemList))
      if (item->invetory->id == card) PackageInventoryInfo::Instance().Show(item);
    Wait();
    ASSERT_TRUE(Tap("Dialogs/PackageInventoryInfo/Bg/Info/btnList/sellBtn"));
  };
  const int cards = player.ComputeInventoryNum(card);
  // Without a retreat the card must be refused and kept.
  use();
  EXPECT_TRUE(WasTold("当前尚未闭关，无法入梦！"));
  EXPECT_EQ(player.ComputeInventoryNum(card), cards);
  // Begins a retreat with the poem at place 0, the same place whose addTime is read below. The
  // card adds 5 * 3600 = 18000 seconds there and is then spent.
  model.CTosDongFuCanWu(poem, 0);
  Wait();
  use();
  EXPECT_TRUE(Until([&] { return player.dongFuCanWuInfo->infos.at(0).addTime == 5 * hour; }));
  EXPECT_EQ(player.ComputeInventoryNum(card), cards - 1);
}

// As on the desktop, there is no store through which the player could share.
TEST_F(WelfareTest, WhatCannotBeSharedIsCopiedAndRewarded) {
  Enter(Progress::Middle);
  // The listener is put into the scene by hand, before the panel whose button is tapped.
  stage.Root().Make("sdk").Add<GameSDKListener>();
  MyLauncher::Show("MeiriFenxiangPanel");
  Wait();
  LoseAnswerTo("Pages/MeiriFenxiangPanel/GameObject/qqBtn");  // he has left the game for it
  later += 5;
  // The reward is told although the first answer was lost, and the text left for pasting carries
  // the player's name.
  EXPECT_TRUE(Until([&] { return WasTold("获得每日分享奖励！"); }));
  EXPECT_NE(Device::CopiedText().find(player.playerName), std::string::npos);
}

// Opens no page: it sets the player's fields directly and asks the rules of the dots. The time is
// fixed, so that differences of whole days are exact.
TEST_F(WelfareTest, DotsFollowWhatIsDue) {
  main.SetGameServerTime(1700000000);
  const int now = main.GetCurrentTime();
  // The third and the fourth gift share a dot: it goes out with the last of them.
  player.chongzhizuanshi = 25000;
  // 25000 stands for 2500 yuan, which allows the gift for 1000 twice and the one for 2000 once.
  // After one claim of the former something is left, after two the latter is still open, and after
  // that nothing is due.
  player.wuxianlingqu1000times = 1;
  EXPECT_TRUE(RedDotRegister::IsDue(21));
  player.wuxianlingqu1000times = 2;
  EXPECT_TRUE(RedDotRegister::IsDue(21));
  player.wuxianlingqu2000times = 1;
  EXPECT_FALSE(RedDotRegister::IsDue(21));

  // For a player who joined 95 days after the server opened, there are four plans.
  constexpr int day = 86400;
  // 100 days minus 5 days gives the 95 at which he joined. With four plans, four claims leave
  // nothing due, whatever the time.
  player.serverstarttime = now - 100 * day;
  player.chushengTime = now - 5 * day;
  player.houJinRewardTimes = 4;
  EXPECT_FALSE(RedDotRegister::IsDue(15));
  player.houJinRewardTimes = 3;
  // Two days after the last claim is too early; exactly three days is enough, so the limit itself
  // counts as due.
  player.houJinRewardShiJian = now - 2 * day;
  EXPECT_FALSE(RedDotRegister::IsDue(15));
  player.houJinRewardShiJian = now - 3 * day;
  EXPECT_TRUE(RedDotRegister::IsDue(15));
  EXPECT_TRUE(RedDotRegister::IsDue(11)) << "the way to the plans";
}

using WelfareServer = ServerTest;

// Speaks to the server without any screen. The server reads the clock through a reference to now,
// so adding to now is all it takes to move the time.
TEST_F(WelfareServer, SigningInIsForOnceADayAndRunsOn) {
  time_t now = 1700000000;
  server.now = [&now] { return now; };
  Enter(1, Progress::Beginner);
  struct Day {
    int daysLater, streak, total;
  };
  // The first day begins at once. The last one comes two days after the one before, so a day is
  // missed: the streak falls back to 1 while the total still rises to 4.
  for (const auto [later, streak, total] :
       {Day{0, 1, 1}, Day{1, 2, 2}, Day{1, 3, 3}, Day{2, 1, 4}}) {
    // The days pass one by one, with a heartbeat on each, so that the server gets to see every
    // change of day, even the one on which nobody signs in.
    for (int day = 0; day < later; ++day) {
      now += 24 * 3600;
      Answers(TosHeartBeat{});
    }
    // Kept in a variable because the props found in it are read by reference on the next lines.
    const auto signedIn = Answers(TosQianDao{});
    const ActorProps& props = *Find<TocUpdateProps>(signedIn)->props;
    EXPECT_EQ(std::pair(props.LianxuqiandaoDays, props.LeijiqiandaoDays), std::pair(streak, total));
    // The reward grows with the streak: 2, 3 and 4 pieces on the first three days, and 2 again
    // after the gap.
    EXPECT_EQ(Find<TocQianDao>(signedIn)->itemRewards.at(0).count, 1 + streak);
    EXPECT_TRUE(Find<TocErrCode>(Answers(TosQianDao{}))) << "once a day";
  }
}

// He recharged 600 yuan in December, 30 of them on the last day of the season, which ends with the
// year.
TEST_F(WelfareServer, WhatWasEarnedAndNotClaimedIsSent) {
  // Eight in the evening at UTC+8 is noon in UTC, hence the eight hours taken off. The three steps
  // of a day below lead to the evenings of 31 December, 1 January and 2 January, so month and year
  // end during the second.
  time_t now = DateTime{2026, 12, 30, 20}.Seconds() - 8 * 3600;
  server.now = [&] { return now; };
  const int32_t actorID = Find<TocEnterGame>(Enter(1, Progress::Beginner))->Info->ActorID;
  enum { ThisMonth = 55, MonthPacks = 86, PassLevel = 88 };
  server.WithPlayer(actorID, [](Visit& visit) {
    visit.player.props->ChongzhizuanshiDaily = 300;
    visit.player.props->LeijidengluDays = 107;  // the gift for seven is shown for the last time
    for (const auto& [pair, value] : {std::pair{ThisMonth, 6000}, {MonthPacks, 1}, {PassLevel, 2}})
      visit.player.SetValue(pair, value);
  });
  constexpr int32_t sixYuan = 4001, firstOfPass = 30001;
  // These two are claimed in time and must therefore be missing from the mails.
  for (const int32_t chest : {sixYuan, firstOfPass}) Answers(TosOpBox{.id = chest});
  std::map<std::string, std::map<int32_t, int32_t>> mails;
  // insert tells whether an index is new. Without that, a mail listed on three days would be
  // counted three times.
  std::set<int32_t> known;  // the mailbox is told anew each day
  for (int days = 0; days < 3; ++days) {
    now += 24 * 3600;
    // The cast below is valid only for this kind of message, so the number of the message is
    // compared first.
    for (const Received& each : Answers(TosHeartBeat{}))
      if (each.sub == envelopeOf<TocActorMailData>.sub)
        for (const MailInfo& mail : static_cast<const TocActorMailData*>(each.message.get())->infos)
          if (known.insert(mail.index).second)
            for (const ItemInfo& item : mail.items) mails[mail.title][item.id] += item.count;
  }
  // Items are summed by title and id. A title for which no mail came yields an empty map here, so
  // the check fails with both sides printed.
  EXPECT_EQ(mails["月度礼包"],
            (std::map<int32_t, int32_t>{{5, 20}, {6, 10'000}, {25, 100}, {216, 10}, {217, 40}}));
  EXPECT_EQ(mails["未领之礼"],
            (std::map<int32_t, int32_t>{{5, 11}, {25, 40}, {201, 20}, {205, 37}, {30113, 6}}))
      << "for thirty yuan, the second level of the pass, and seven days in the game";
}

}  // namespace
