/*
 * Plays the game's contests from end to end: the client and a GameServer run side by side, and the
 * tests tap through the pages and read the outcome from the player's data, the toasts and the
 * screen. The fixture writes a player file, starts the server on it and enters the game. SetTime()
 * then moves the server's clock, which decides what phase a contest is in. The tap helpers wait
 * afterwards for the reply, so tests that need a request still unanswered use stage.pointer
 * directly. The last two tests question the server without these pages.
 */
#include <fstream>

#include "app/features.h"
#include "engine/TextField.h"
#include "entered.h"
#include "features/combat/Adventure.h"
#include "features/combat/CombatUI.h"
#include "features/contests/week.h"
#include "features/items/PackageInventoryInfo.h"
#include "features/social/chats.h"
#include "game.h"
#include "look.h"
#include "newfolder.h"
#include "noon.h"
#include "player/CharacterData.h"
#include "protocol/castle.h"
#include "protocol/contest.h"
#include "protocol/operations.h"
#include "protocol/palace.h"
#include "protocol/treasure.h"
#include "sandbox/newplayers.h"
#include "sandbox/pairs.h"
#include "sandbox/social/others.h"
#include "server.h"

using namespace GameServerMessage;

namespace {

constexpr int hour = 3600, day = 24 * hour;

// Tests of the contests, with a veteran on a server whose clock the test sets.
class ContestsTest : public GameTest {
 protected:
  // The order matters: the player file has to be in the folder before the server is created on it,
  // and the clock is set before the player enters. Toasts from the entrance are dropped so that
  // they can't satisfy a later WasTold().
  ContestsTest() {
    RegisterFeatures();
    Player known =
        NewPlayer(*tables, {.userID = 7, .Head = 1, .Name = "云舟", .BaoGui = 1, .ChuSheng = 1},
                  Progress::End, 1);
    // The stream is a temporary, so it is flushed and closed at the end of this statement, before
    // the server is created.
    std::ofstream(folder + "/7.player", std::ios::binary) << known.ToFile();
    server.emplace(folder, *tables);
    server->now = FromNoon;
    EXPECT_TRUE(EnterGame(*server));
    Wait();
    if (IsShown("Dialogs/GonggaoPanel")) Tap("Dialogs/GonggaoPanel/sureBtn");
    toasts.clear();
  }
  // Both calls reset static state, which would otherwise carry over into the next test.
  ~ContestsTest() override {
    MyUiManger::ClearDic();
    Main::m_bMainUpdateFlag = false;
  }

  bool Until(const std::function<bool()>& reached, float secondsPerFrame = 0.05f) {
    return ::Until(*server, reached, secondsPerFrame);
  }
  void Wait() { ::Wait(*server, 40, 0.05f); }
  // Sets the server's clock to the given number of hours after six on a Monday morning in China.
  void SetTime(double hours) {
    // China is eight hours ahead of UTC, so six o'clock there is 22:00 UTC on Sunday. The tests
    // count from this moment: 15.5 is Monday 21:30, and 5 * 24 + 8.5 is Saturday 14:30.
    const time_t monday = DateTime{2026, 12, 28, 6}.Seconds() - 8 * hour;
    const time_t now = monday + time_t(hours * hour);
    // Captures the time by value, as the function outlives this call. The server's clock then
    // stands still until it is set again, however long the test waits.
    server->now = [now] { return now; };
    server->Step();  // a new day begins
    model.CTosHeartBeat();
    // The client has its own idea of the time, so the test goes on once both clocks agree. A
    // failure here leaves SetTime() but not the test that called it.
    ASSERT_TRUE(Until([&] { return main.GetGameServerTime() == now; }));
    Wait();
  }
  // Waits after the tap, which gives the reply time to arrive. Steps that must come before the
  // reply, such as LoseAnswer(), need stage.pointer.Tap() instead.
  bool Tap(const std::string& path) {
    const bool reached = stage.pointer.Tap(path);
    Wait();
    return reached;
  }
  // Taps the visible row with this index, counted from 0, or the widget at `path` in it.
  bool TapRow(const std::string& list, size_t index, const std::string& path = "") {
    for (SceneObject* row : stage.Root().At(list).Children()) {
      // Hidden rows are skipped before the index is touched, so they don't count. With index 1,
      // the first visible row lowers it to 0 and the second one is used.
      if (!row->IsActive() || index-- > 0) continue;
      SceneObject* button = path.empty() ? row : row->Find(path);
      if (!button || !button->IsActiveInTree()) return false;
      // Fires the tap on the widget itself instead of through the pointer, so a row is found by
      // its index and not by where it lies on the screen.
      button->Get<TouchArea>()->tapped.Fire();
      Wait();
      return true;
    }
    return false;
  }
  // Returns the first button of the list's first row.
  SceneObject& ButtonOf(const std::string& list) {
    for (SceneObject* row : stage.Root().At(list).Children())
      if (row->IsActive()) return row->At("who/PlayerLine/keys/key1");
    throw std::out_of_range(list + " is empty");
  }
  void Write(const std::string& path, const std::string& text) {
    stage.Root().At(path).Get<TextField>()->Set(text);
  }
  std::string TextOf(const std::string& path) { return stage.Root().At(path).Get<Text>()->Get(); }
  // Opens an entry of the social page.
  bool Open(int entry) {
    Tap("Bars/MenuBtn/HomeBtn");
    MyLauncher::Show("DoufaPanel");
    return Tap(fmt::format(
        "Pages/DoufaPanel/menuPanel/DramaScrollView/Viewport/Content/DramaBtn{:02}", entry));
  }
  // Returns the stack of what the player has earned. It isn't bound, unlike what he began with.
  Shared<InventoryItem> Earned(int kind) { return player.GetInventoryInfo(kind, 1); }
  int Owned(int kind) { return Earned(kind) ? Earned(kind)->count : 0; }
  // Buys one piece of a shop's first offer.
  bool BuyFrom(const std::string& list) {
    return TapRow(list, 0) && Tap("Details/BuyPanel/sureBtn");
  }
  bool Use(int kind) {
    PackageInventoryInfo::Instance().Show(Earned(kind));
    return Tap("Dialogs/PackageInventoryInfo/Bg/Info/btnList/useBtn");
  }
  // Lets the fight on the screen go on to its end.
  bool FightOn() {
    // Manner() is also Normal before a fight has begun, so the caller must make sure that it has
    // started, or this returns at once. The frames are ten times as long as usual, as fights take
    // long.
    return Until([] { return Adventure::Manner() == CombatManner::Normal; }, 0.5f);
  }
  void Look(const std::string& panel, const std::string& picture) {
    ExpectReadable(stage.Root().At(panel));
    stage.SavePicture("out/" + picture + ".png");
  }

  // Declared before the server, so it exists earlier and is destroyed later. The server is
  // optional because the player file has to be written first, and because emplace() lets a test
  // restart it.
  const std::string folder = NewFolder("contests");
  std::optional<GameServer> server;
};

const std::string pages = "Pages/", ladder = pages + "FengShenBangPanel/",
                  lineUp = pages + "LeiTaiZhenRongPanel/",
                  sure = "Questions/SureDialoguePanel/keys/sureBtn";

// Follows a player from having no place to index 11 and then, by a victory, to 9. Later steps
// count on the points, attempts and place that the earlier ones have left.
TEST_F(ContestsTest, TheLadderIsClimbed) {
  // A reference to the player's own pointer, so it still leads to the current data if a reply puts
  // another object there.
  const auto& own = player.arenaPlayerInfo;
  const auto challenge = [&](size_t row) {
    return Open(12) && Tap(ladder + "menu/menuBtnList/btn02") &&
           TapRow(ladder + "tiaozhanPanel", row, "who/PlayerLine/keys/key1");
  };
  // Honouring the first on the ladder brings points, and more fights cost stones.
  ASSERT_TRUE(Open(12));
  const int points = own->fengshenPoint, stones = player.diamond;
  ASSERT_TRUE(TapRow(ladder + "paimingPanel", 0, "who/PlayerLine/keys/key1"));
  EXPECT_EQ(own->fengshenPoint, points + 10);
  EXPECT_LT(ButtonOf(ladder + "paimingPanel").Alpha(), 1) << "once a day";
  ASSERT_TRUE(Tap(ladder + "info/#addTimesBtn") && Tap(sure));
  // Ten attempts and the one just bought. The two challenges below bring it down to 9, as taking a
  // vacant place uses one up too.
  EXPECT_EQ(own->times, 11);
  EXPECT_EQ(player.diamond, stones - 50);

  constexpr int charms = 205;
  const int charmsBefore = Owned(charms);
  ASSERT_TRUE(Tap(ladder + "menu/menuBtnList/btn03") && BuyFrom(ladder + "shopPanel"));
  EXPECT_EQ(own->fengshenPoint, points + 10 - 60);
  EXPECT_EQ(Owned(charms), charmsBefore + 30);

  ASSERT_EQ(own->index, -1);
  ASSERT_TRUE(challenge(4)) << "the last place is vacant";
  EXPECT_EQ(own->index, 11);
  Look("Pages/FengShenBangPanel", "ladder");
  ASSERT_TRUE(challenge(3));
  ASSERT_TRUE(FightOn());
  EXPECT_EQ(own->index, 9);
  EXPECT_EQ(own->times, 9);

  // Each dawn brings the player points for his place, also while he is away.
  const int pointsBefore = own->fengshenPoint;
  // The jump passes three dawns at once, and each of them must still be paid: 3 * 30 = 90 points
  // for the same place.
  server->now = [] { return FromNoon() + 3 * day; };
  server->Step();
  Wait();
  EXPECT_EQ(own->index, 9);
  EXPECT_EQ(own->fengshenPoint, pointsBefore + 3 * 30);

  // When the player has no fight left the buttons of the ladder are faint, until he buys one.
  server->WithEveryoneOnline([](Visit& visit) {
    // Changes the server's record and then pushes it, because the client would otherwise go on
    // showing the old number of attempts.
    visit.player.Of<TocSendArenaPlaerBaseInfo>().info->times = 0;
    visit.Push(visit.player.Of<TocSendArenaPlaerBaseInfo>());
  });
  ASSERT_TRUE(Open(12) && Tap(ladder + "menu/menuBtnList/btn02"));
  EXPECT_LT(ButtonOf(ladder + "tiaozhanPanel").Alpha(), 1);
  ASSERT_TRUE(Tap(ladder + "info/#addTimesBtn") && Tap(sure));
  EXPECT_EQ(ButtonOf(ladder + "tiaozhanPanel").Alpha(), 1);

  // The player's whole party defends him, also when it grows, until he chooses his defenders.
  const auto hasHeroes = [&](size_t count) {
    server->WithPlayer(player.actorID, [=](Visit& his) {
      // Position 3 puts the third character into the party and 0 takes him out. The page is opened
      // again afterwards to bring the client the new list of defenders.
      his.player.chars.at(2).mainData->pos = count == 3 ? 3 : 0;
    });
    return Open(12) && own->charIDs.size() == count;
  };
  EXPECT_TRUE(hasHeroes(2));
  EXPECT_TRUE(hasHeroes(3));

  // The player leaves the second hero out of his defenders.
  const std::vector<int32_t> before = own->charIDs;
  ASSERT_TRUE(Open(12) && Tap(ladder + "menu/menuBtnList/btn02"));
  ASSERT_TRUE(Tap(ladder + "keys/#tiaozhanTiaozhengBtn"));
  // Tapping a slot empties it. The first one holds the main hero, without whom the line-up is
  // refused; tapping him in the list puts him back. Emptying slot 1 then leaves the first and the
  // third of the earlier defenders.
  ASSERT_TRUE(TapRow(lineUp + "slots", 0));
  ASSERT_TRUE(Tap(lineUp + "#sureBtn"));
  EXPECT_TRUE(WasTold("必须上阵主角"));
  ASSERT_TRUE(TapRow(lineUp + "heroes", 0));
  ASSERT_TRUE(TapRow(lineUp + "slots", 1));
  Look("Pages/LeiTaiZhenRongPanel", "lineup");
  ASSERT_TRUE(Tap(lineUp + "#sureBtn"));
  EXPECT_EQ(own->charIDs, (std::vector<int32_t>{before.at(0), before.at(2)}));

  // A player who has risen to another ladder begins there without a place.
  server->WithPlayer(player.actorID, [](Visit& his) {
    // The ladders are divided between levels 72 and 73, and the player is moved across that border
    // from whichever side he is on: 80 would become 72, and 40 would become 73.
    his.player.props->JingjieLevel = his.player.props->JingjieLevel > 72 ? 72 : 73;
    his.PushProps({VQPROPTYPE_JINGJIELV});
  });
  ASSERT_TRUE(Open(12));
  EXPECT_EQ(TextOf(ladder + "info/#tiaozhanRankValue"), "未上榜");
}

// Runs through one week in order: signing up on Monday, challenges on Wednesday and Thursday, a
// guess on Saturday morning, and the first results that afternoon. The parts build on the score
// and the attempts that earlier ones have left.
TEST_F(ContestsTest, AWeekOfTheContest) {
  const std::string signUp = pages + "LeiTaiBaoMingPanel/",
                    challenges = pages + "LeiTaiTiaoZhanPanel/",
                    finals = pages + "LeiTaiJinJieSaiPanel/", guess = "Dialogs/LeiTaiCaiCePanel/";
  SetTime(1);
  ASSERT_TRUE(Open(6));
  ASSERT_TRUE(Tap(signUp + "GameObject/#baomingBtn"));
  for (size_t hero : {0, 1}) ASSERT_TRUE(TapRow(lineUp + "heroes", hero));
  ASSERT_TRUE(Tap(lineUp + "#sureBtn"));
  ASSERT_TRUE(Tap(sure));
  EXPECT_EQ(TextOf(signUp + "GameObject/#baomingBtn/Text"), "已报名");
  EXPECT_EQ(TextOf(signUp + "GameObject/peopleImg/#people"), "当前人数:24");
  EXPECT_EQ(TextOf(signUp + "GameObject/timeImg/#time"), "剩余时间:4天");
  Look("Pages/LeiTaiBaoMingPanel", "signup");

  // On Wednesday the fights begin. A player who leaves while an opponent is looked for loses
  // nothing.
  SetTime(2 * 24 + 3);
  ASSERT_TRUE(Open(6));
  Look("Pages/LeiTaiTiaoZhanPanel", "challenges");
  const int attempts = player.LeiTaiAtkTimes, before = player.LeiTaiLocalScore;
  // Taps without waiting, so that the page can be left while the search is still on. No fight may
  // begin in the four seconds after that, and the next search must still start from the full
  // number of attempts.
  ASSERT_TRUE(stage.pointer.Tap(challenges + "keys/#atkBtn"));
  stage.Frame(0.1f);
  stage.SavePicture("out/search.png");
  Tap("Bars/MenuBtn/HomeBtn");
  Settle(4);
  EXPECT_EQ(Adventure::Manner(), CombatManner::Normal);
  ASSERT_TRUE(Open(6));
  ASSERT_TRUE(Tap(challenges + "keys/#atkBtn"));
  ASSERT_TRUE(Until([&] { return player.LeiTaiAtkTimes == attempts - 1; }));
  ASSERT_TRUE(FightOn());
  const int won = player.LeiTaiLocalScore - before;
  // A victory brings 5 points and a defeat 2; the fight may end either way.
  EXPECT_TRUE(won == 5 || won == 2) << won;
  EXPECT_TRUE(Until([&] { return IsShown(challenges); })) << "back on the page";
  Settle(1);
  EXPECT_TRUE(won == 2 || std::ranges::count(player.LeiTaiPaiHangBangS, player.actorID,
                                             &LeiTaiSaiPaiHangBangInfo::actorID))
      << "among the leaders now";
  // Only sixteen players reach the finals, so this one uses the attempts of two more days.
  for (const int day : {2, 3}) {
    // 52 hours is Wednesday 10:00, so what is left of that day's attempts goes first; 76 hours is
    // Thursday at the same time.
    SetTime(day * 24 + 4);
    while (const int left = player.LeiTaiAtkTimes) {
      model.CTosLeiTaiSaiFight(1, 0, 0, 1, 0);
      // Waits for the lower count and also for the reply itself, so that the next request isn't
      // sent while this one is still open.
      ASSERT_TRUE(Until(
          [&] { return player.LeiTaiAtkTimes == left - 1 && !model.Awaits<TosLeiTaiSaiFight>(); }));
    }
  }
  ASSERT_TRUE(FightOn());

  // On Saturday sixteen players are left. The player sees the finals of the level group in which he
  // has fought, even if he has outgrown it since. He may guess one winner.
  SetTime(5 * 24 + 1);
  // ContestList() is evaluated before the level changes, since the variables of one declaration
  // are initialised in order. The level is 100 while the page opens, and LeiTaiParams[0] must
  // still name the list of the old level.
  const int list = ContestList(), level = std::exchange(player.character01->lv, 100);
  ASSERT_TRUE(Open(6));
  player.character01->lv = level;
  EXPECT_EQ(player.LeiTaiParams[0], list);
  Look("Pages/LeiTaiJinJieSaiPanel", "finals");
  const int saved = player.LeiTaiLocalScore;
  const auto bet = [&](int place) {
    // Opens the dialog if it isn't there yet. When the page refuses a second guess the dialog
    // stays away, and the function returns false before anything is paid.
    if (!IsShown(guess)) Tap(finals + fmt::format("InfoGo/ring/place{:02}", place));
    return IsShown(guess) && Tap(guess + "GameObject (1)/#Btn02") && Tap(sure);
  };
  ASSERT_TRUE(Tap(finals + "InfoGo/ring/place03"));
  Look("Dialogs/LeiTaiCaiCePanel", "guess");
  ASSERT_TRUE(bet(3));
  EXPECT_EQ(player.LeiTaiLocalScore, saved - 15);
  EXPECT_FALSE(bet(5));
  EXPECT_EQ(player.LeiTaiLocalScore, saved - 15);
  EXPECT_TRUE(WasTold("当前榜单已经猜测"));

  // In the afternoon the first games can be watched.
  SetTime(5 * 24 + 8.5);
  ASSERT_TRUE(Open(6));
  // The guess on place03 was for the third member, index 2, whose match is the second one, index
  // 1.
  const bool isRight = player.LeiTaiInfos.at(1).successId == player.LeiTaiMembers.at(2).id;
  int games = 0;
  // A true result means that id01 has won that game, a false one that id02 has.
  for (const LeiTaiSaiFightInfo& match : player.LeiTaiInfos)
    for (const bool isFirst : match.fightResults)
      games += (isFirst ? match.id01 : match.id02) == player.actorID;
  // The guess cost 15, a right one brings 30, and every game that the player himself has won
  // brings 10. From 100 points, a right guess and two won games would make 100 - 15 + 30 + 20 =
  // 135.
  EXPECT_EQ(player.LeiTaiLocalScore, saved - 15 + isRight * 30 + games * 10);
  Look("Pages/LeiTaiJinJieSaiPanel", "quarterfinals");
  ASSERT_TRUE(Tap(finals + "InfoGo/ring/match02"));
  Look("Dialogs/LeiTaiResultPanel", "games");
  ASSERT_TRUE(TapRow("Dialogs/LeiTaiResultPanel/list", 1));
  ASSERT_TRUE(Until([] { return CombatUI::_instance->IsRunning(); }));
  stage.SavePicture("out/replay.png");
  const LeiTaiSaiFightInfo& watched = player.LeiTaiInfos.at(1);
  const int winner = watched.fightResults.at(1) ? watched.id01 : watched.id02;
  const auto entrant = std::ranges::find(player.LeiTaiMembers, winner, &LeiTaiSaiMemberInfo::id);
  EXPECT_EQ(std::ranges::count(Adventure::_instance->LastRecord(), entrant->name + " 胜利"), 2);
  ASSERT_TRUE(FightOn());
  EXPECT_TRUE(Until([&] { return IsShown(finals); })) << "back at the finals";

  // His points buy something, and his title makes him stronger.
  const int points = player.LeiTaiLocalScore;
  ASSERT_TRUE(Tap(finals + "InfoGo/Image/#genghuan") && BuyFrom(pages + "JiyuanShopPanel/list"));
  EXPECT_EQ(player.LeiTaiLocalScore, points - 100);
  constexpr int card = 1437, title = 1134;
  MyLauncher::Show("EmailPanel");
  ASSERT_TRUE(Tap("Dialogs/EmailPanel/timesGetBtn"));
  ASSERT_EQ(Owned(card), 1);
  const int64_t power = player.power;
  ASSERT_TRUE(Use(card));
  ASSERT_TRUE(player.chenghaoItem.contains(title));
  EXPECT_GT(player.power, power);

  // The results stay the same after a restart of the server, however weak the player is by then.
  const std::vector<LeiTaiSaiFightInfo> fought = player.LeiTaiInfos;
  server->WithPlayer(player.actorID, [](Visit& his) {
    // At level 1 and without equipment, the player's games would hardly come out the same if they
    // were fought anew, so equal results below mean that they were kept.
    for (CharTotalData& fighter : his.player.chars)
      fighter.mainData->lv = 1, fighter.equips.clear();
  });
  // The clock belongs to the server and goes with it when emplace() destroys the old one, so it is
  // carried over by hand.
  const auto clock = server->now;
  server.emplace(folder, *tables);
  server->now = clock;
  ASSERT_TRUE(EnterGame(*server));
  // Emptied so that the wait below ends with the new reply and not with the data from before the
  // restart.
  player.LeiTaiInfos.clear();
  model.CTosUpdateLeiTaiSaiAllInfos(fought[0].type, player.LeiTaiFall);
  ASSERT_TRUE(Until([&] { return player.LeiTaiInfos.size() == fought.size(); }));
  for (size_t i = 0; i < fought.size(); ++i)
    EXPECT_EQ(player.LeiTaiInfos[i].fightResults, fought[i].fightResults) << i;
}

// Signing up is still possible on Wednesday, but the sign-up page then has to give way to the
// challenges.
TEST_F(ContestsTest, WhoSignsUpAmidTheChallengesIsLedToThem) {
  SetTime(2 * 24 + 3);
  ASSERT_TRUE(Open(6) && Tap(pages + "LeiTaiBaoMingPanel/GameObject/#baomingBtn"));
  ASSERT_TRUE(TapRow(lineUp + "heroes", 0) && Tap(lineUp + "#sureBtn") && Tap(sure));
  EXPECT_TRUE(IsShown(pages + "LeiTaiTiaoZhanPanel"));
  EXPECT_FALSE(IsShown(pages + "LeiTaiBaoMingPanel"));
}

TEST_F(ContestsTest, WhoeverIsWeakForHisLevelStillWinsSomeChallenges) {
  SetTime(1);
  server->WithPlayer(player.actorID, [](Visit& his) {
    for (CharTotalData& fighter : his.player.chars)
      fighter.mainData->lv = 50, fighter.equips.clear();
  });
  model.CTosLeiTaiSaiOP(ContestOp::SignUp, {CharacterData::mainCharacter}, 0, {0, 0, 0, 0, 0});
  ASSERT_TRUE(Until([&] { return player.LeiTaiApply == 1; }));
  SetTime(2 * 24 + 3);
  const int before = player.LeiTaiLocalScore;
  while (const int left = player.LeiTaiAtkTimes) {
    model.CTosLeiTaiSaiFight(1, 0, 0, 1, 0);
    ASSERT_TRUE(Until(
        [&] { return player.LeiTaiAtkTimes == left - 1 && !model.Awaits<TosLeiTaiSaiFight>(); }));
  }
  // Ten defeats at 2 points each. Going above 20 with ten attempts takes at least one victory,
  // which brings 5.
  constexpr int forTenDefeats = 20;
  EXPECT_GT(player.LeiTaiLocalScore - before, forTenDefeats);
}

TEST_F(ContestsTest, ADuelIsFoughtOut) {
  ASSERT_TRUE(Open(4));
  Write(pages + "PKPanel/SerchPanel/InputField", "9000003");
  ASSERT_TRUE(Tap(pages + "PKPanel/SerchPanel/serchBtn"));
  ASSERT_TRUE(Tap(pages + "PKPanel/fightBtn"));
  ASSERT_TRUE(Until([] { return CombatUI::_instance->IsRunning(); }));
  EXPECT_EQ(Adventure::Manner(), CombatManner::Pk);
  const CombatInfo& fight = *CombatUI::_instance->Record();
  EXPECT_NE(fight.At(1)->combatIcon, fight.At(4)->combatIcon);
  ASSERT_TRUE(FightOn());
  EXPECT_TRUE(IsShown("Ground/CombatPanel"));
}

// Follows the palaces through all their changes: the player settles in 201, draws his pay, gives
// 202 to a friend and takes it back, loses 201 to a rival, settles in 203 and finally leaves it.
TEST_F(ContestsTest, APalaceIsTakenAndLost) {
  const std::string posts = pages + "XianZhiPanel/", crystals = "7007";
  SetTime(1);
  ASSERT_TRUE(
      Tap("Ground/CombatPanel/CombatInfoBg/combatBtnListrenjian/combatBtnList/changeMapBtn"));
  ASSERT_TRUE(Tap("Dialogs/MapChoosePanel/changeWorldBtn"));
  ASSERT_TRUE(Until([&] { return player.XianFanMapFlag == 1; }));
  Settle(8);
  ASSERT_TRUE(Tap("Ground/CombatPanel/CombatInfoBg/menuBtnList/mapBtn"));
  ASSERT_TRUE(Tap("Pages/WorldMapPanel/gongdian/ruzhuBtn"));
  Look("Pages/XianZhiPanel", "realm");
  ASSERT_TRUE(Tap(posts + "GameObject/bg/keys/#rewardBtn"));
  ASSERT_TRUE(player.MyXianZhiInfo);
  EXPECT_EQ(player.MyXianZhiInfo->gongdianID, 201);
  const int owned = player.XianJingCount();
  ASSERT_TRUE(Tap(posts + "MyGo/#MyFengLu"));
  EXPECT_GT(player.XianJingCount(), owned);
  const auto isPaid = [&] { return stage.Root().At(posts + "MyGo/#MyFengLu").Alpha() < 1; };
  EXPECT_TRUE(isPaid());

  // The palace stays his while he looks at another world.
  for (const int world : {3, 2}) {
    // Without the reset the old value would still be there, and the check would say nothing about
    // the reply. World 2 comes last because the rest of the test reads XianZhiInfos.at(2).
    player.MyXianZhiInfo.reset();
    server->WithPlayer(player.actorID,
                       [=](Visit& his) { his.SetValue(Paired::newworldID, world); });
    model.CtosUpdateXianZhiInfos(world);
    Wait();
    ASSERT_TRUE(player.MyXianZhiInfo) << world;
  }

  // The lord of the realm gives a palace away, and takes it back.
  ASSERT_TRUE(TapRow(posts + "palaces", 1, "keys/chifengBtn"));
  const std::string appoint = "Dialogs/ChiFengIDPanel/";
  Write(appoint + "#InputField", "9000025");
  ASSERT_TRUE(Tap(appoint + "#sureBtn"));
  EXPECT_TRUE(WasTold("境界不足"));
  EXPECT_FALSE(TapRow(appoint + "list", 1)) << "only one of his friends has ascended";
  ASSERT_TRUE(TapRow(appoint + "list", 0, "PlayerLine/keys/key1"));
  Look("Dialogs/ChiFengIDPanel", "appoint");
  ASSERT_TRUE(Tap(appoint + "#sureBtn"));
  ASSERT_TRUE(player.XianZhiInfos.at(2).contains(202));
  Look("Pages/XianZhiPanel", "lord");
  ASSERT_TRUE(TapRow(posts + "palaces", 1, "keys/chifengBtn"));
  EXPECT_FALSE(player.XianZhiInfos.at(2).contains(202));

  // Each dawn somebody comes for the palace, and the player is too weak by now to defend it.
  server->WithPlayer(player.actorID, [](Visit& his) {
    for (CharTotalData& fighter : his.player.chars)
      fighter.mainData->lv = 1, fighter.equips.clear();
  });
  // Each round moves the clock to seven in the morning of the next day, and so past another dawn.
  // The loop ends when the palace is lost, or after 59 days, when the assertion below fails.
  for (int days = 1; days < 60 && player.MyXianZhiInfo; ++days) SetTime(1 + 24 * days);
  ASSERT_FALSE(player.MyXianZhiInfo);
  EXPECT_NE(player.XianZhiInfos.at(2).at(201)->actorID, player.actorID);
  Look("Pages/XianZhiPanel", "lost");
  ASSERT_TRUE(TapRow(posts + "palaces", 2, "keys/chifengBtn")) << "nobody lives there";
  EXPECT_TRUE(WasTold("尚未解锁，请先通关星崖"));
  // Asks the server directly, past the page, because the server itself must also refuse a player
  // who doesn't meet the condition.
  model.CtosXianZhiOP(player.actorID, PostOp::Settle, {203});
  Wait();
  ASSERT_FALSE(player.MyXianZhiInfo);
  server->WithPlayer(player.actorID, [](Visit& his) {
    his.player.Of<TocUpdateCastleInfo>().infos = {};
    for (const int32_t id : {206, 207})
      his.player.Of<TocUpdateCastleInfo>().infos.push_back(
          {.id = id,
           .info = CastleDetailsInfo{.id = id, .guajiInfo = CastleGuaJiInfo{.bKillBoss = true}}});
  });
  model.CTosUpdateCastleInfo();
  Wait();
  ASSERT_TRUE(TapRow(posts + "palaces", 2, "keys/chifengBtn"));
  ASSERT_TRUE(player.MyXianZhiInfo);
  EXPECT_EQ(player.MyXianZhiInfo->gongdianID, 203);

  ASSERT_TRUE(Tap(posts + "MyGo/#tuizhi"));
  ASSERT_TRUE(stage.pointer.Tap(sure) && LoseAnswer(*server));
  Wait();
  EXPECT_FALSE(player.MyXianZhiInfo) << "he has left it, although the answer was lost";
}

TEST_F(ContestsTest, WhoSignedUpUnheardIsCounted) {
  const std::string signUp = pages + "LeiTaiBaoMingPanel/GameObject/",
                    change = pages + "LeiTaiTiaoZhanPanel/keys/#genghuan";
  // The last tap goes through stage.pointer, since Tap() would wait until the answer had come and
  // leave nothing to lose. The checks after it show whether the client catches up with what the
  // server has done.
  const auto confirmUnheard = [&] {
    return Tap(lineUp + "#sureBtn") &&
           Until([] { return Adventure::_instance->Now() == Adventure::Stage::Searching; }) &&
           stage.pointer.Tap(sure) && LoseAnswer(*server);
  };
  SetTime(1);
  ASSERT_TRUE(Open(6) && Tap(signUp + "#baomingBtn") && TapRow(lineUp + "heroes", 0));
  ASSERT_TRUE(confirmUnheard());
  Wait();
  EXPECT_EQ(TextOf(signUp + "#baomingBtn/Text"), "已报名");
  EXPECT_EQ(TextOf(signUp + "peopleImg/#people"), "当前人数:24");

  // The client also knows the newly chosen heroes when the answer was lost.
  SetTime(2 * 24 + 3);
  ASSERT_TRUE(Open(6) && Tap(change) && TapRow(lineUp + "heroes", 1));
  ASSERT_TRUE(confirmUnheard());
  Wait();
  ASSERT_TRUE(Tap(change));
  const auto slots = stage.Root().At(lineUp + "slots").Children();
  // One hero was signed up on Monday, so a name in the second slot comes from the change whose
  // answer was lost.
  EXPECT_NE(slots[1]->At("HeroCard/nameText").Get<Text>()->Get(), "");
}

TEST_F(ContestsTest, AGuessThatWasTakenUnheardCounts) {
  const std::string finals = pages + "LeiTaiJinJieSaiPanel/", guess = "Dialogs/LeiTaiCaiCePanel/";
  SetTime(5 * 24 + 1);
  server->WithPlayer(player.actorID,
                     [](Visit& his) { his.SetValue(Paired::LeiTaiLocalScore, 100); });
  ASSERT_TRUE(Open(6));
  ASSERT_TRUE(Tap(finals + "InfoGo/ring/place03") && Tap(guess + "GameObject (1)/#Btn02"));
  ASSERT_TRUE(Until([] { return Adventure::_instance->Now() == Adventure::Stage::Searching; }));
  ASSERT_TRUE(stage.pointer.Tap(sure) && LoseAnswer(*server));
  Wait();
  // 100 - 15: the stake is taken exactly once, although the answer was lost.
  EXPECT_EQ(player.LeiTaiLocalScore, 85);
  ASSERT_TRUE(Tap(finals + "InfoGo/ring/place05"));
  EXPECT_TRUE(WasTold("当前榜单已经猜测"));
  EXPECT_FALSE(IsShown(guess));
}

TEST_F(ContestsTest, APostThatWasTakenUnheardIsHis) {
  const std::string button = pages + "ZhiWeiFightPanel/list/post03/who/PlayerLine/keys/key1";
  SetTime(15.5);
  ASSERT_TRUE(Open(5));
  ASSERT_TRUE(Until([] { return Adventure::_instance->Now() == Adventure::Stage::Searching; }));
  ASSERT_TRUE(stage.pointer.Tap(button));
  ASSERT_TRUE(LoseAnswer(*server));
  Wait();
  EXPECT_FALSE(IsShown(button));
}

TEST_F(ContestsTest, PostsOfTheEvening) {
  const std::string posts = pages + "ZhiWeiFightPanel/";
  SetTime(15.5);
  ASSERT_TRUE(Open(5));
  ASSERT_TRUE(Tap(posts + "list/post03/who/PlayerLine/keys/key1"));
  EXPECT_TRUE(WasTold("恭喜你，成功占领职位！"));
  EXPECT_EQ(player.yushiJobFlag, 1);
  Look("Pages/ZhiWeiFightPanel", "evening");
  model.CTosTextInfos(VQTEXTINFOTYPE_WORLD, "肃静", 0, 0, false, {});
  Wait();
  EXPECT_TRUE(std::ranges::any_of(Chats::world.Lines(), [&](const ChatChannel::Line& line) {
    return line->sendActorID == player.actorID && line->jobFlag == 1;
  })) << "his words bear the mark of his post";
  ASSERT_TRUE(Tap(posts + "InfoBg/clearBtn"));
  EXPECT_EQ(player.yushiJobFlag, 0);
  EXPECT_FALSE(IsShown(posts + "InfoBg/clearBtn"));

  // The next post has a holder. After a challenge, the player must wait a minute before the next
  // one.
  const std::string challenge = posts + "list/post02/who/PlayerLine/keys/key1";
  ASSERT_TRUE(Tap(challenge));
  Settle(3);
  EXPECT_EQ(Adventure::Manner(), CombatManner::Normal);
  EXPECT_FALSE(WasTold("战斗太频繁，请喘口气"))
      << "the page itself makes him wait, without asking the server";
  // A tenth of an hour is six minutes, well past the minute that he has to wait.
  SetTime(15.6);
  ASSERT_TRUE(Open(5));
  ASSERT_TRUE(Tap(challenge));
  ASSERT_TRUE(FightOn());
  EXPECT_EQ(player.yushiJobFlag, 1);
  ASSERT_TRUE(Open(5));
  EXPECT_FALSE(IsShown(challenge)) << "he can't challenge his own post";
}

// During the run every button that would start a fight says that the party is busy.
TEST_F(ContestsTest, ADungeonRunGoesOn) {
  constexpr int dungeon = 1201;
  const auto tell = [&](const auto& reply) {
    LogicModel::FindHandler(envelopeOf<std::decay_t<decltype(reply)>>.sub)(model, &reply);
    Wait();
  };
  const auto expectRefusal = [&](const std::string& button) {
    SCOPED_TRACE(button);
    // The dungeon may have ended during the waits, so it is started again where needed. Old toasts
    // are cleared, or the refusal of the previous button would satisfy the check.
    if (Adventure::Manner() != CombatManner::Fuben) Fights::OnFigthFubenBtnClick(dungeon);
    toasts.clear();
    ASSERT_TRUE(stage.pointer.Tap(button));
    EXPECT_EQ(Adventure::Manner(), CombatManner::Fuben);
    EXPECT_TRUE(WasTold("请副本挑战完毕后再进行操作") ||
                WasTold("即将挑战副本，请挑战完毕后再进行操作"));
  };
  const std::string firstButton = "/who/PlayerLine/keys/key1";
  ASSERT_TRUE(Open(4));
  Write(pages + "PKPanel/SerchPanel/InputField", "9000003");
  ASSERT_TRUE(Tap(pages + "PKPanel/SerchPanel/serchBtn"));
  Look("Pages/PKPanel", "duel");
  expectRefusal(pages + "PKPanel/fightBtn");
  ASSERT_TRUE(Open(12) && Tap(ladder + "menu/menuBtnList/btn02"));
  expectRefusal(ladder + "tiaozhanPanel/row(Clone)" + firstButton);
  SetTime(2 * 24 + 15.5);
  ASSERT_TRUE(Open(5));
  expectRefusal(pages + "ZhiWeiFightPanel/list/post01" + firstButton);
  // With no attempt left, the button could turn the player away for a reason other than the
  // dungeon run.
  player.LeiTaiAtkTimes = 1;
  tell(TocGetLeiTaiSaiRankData{.isSuccess = true});
  expectRefusal(pages + "LeiTaiTiaoZhanPanel/keys/#atkBtn");
  tell(TocUpdateLeiTaiSaiAllInfos{
      .type = 1, .infos = {{.id01 = 9000001, .id02 = 9000002, .fightResults = {true}}}});
  ASSERT_TRUE(Tap(pages + "LeiTaiJinJieSaiPanel/InfoGo/ring/match01"));
  expectRefusal("Dialogs/LeiTaiResultPanel/list/row(Clone)");
  ASSERT_TRUE(Tap("Dialogs/LeiTaiResultPanel/Bg/backBtn"));
  player.newworldID = 3;
  tell(TocUpdateXianZhiInfos{
      .worldMapID = 3,
      .infos = {{.actorID = 9000001, .name = "某人", .gongdianID = 211, .lv = 2}}});
  MyLauncher::BaseCreatorShow("XianZhiPanel", 2);
  Wait();
  expectRefusal(pages + "XianZhiPanel/GameObject/bg/keys/#rewardBtn");
}

using ContestsServer = ServerTest;

// Two players may have met in the finals of several weeks. The replay must show a game of the week
// on the page.
TEST_F(ContestsServer, AGameOfTheFinalsIsOneOfTheEditionThatIsShown) {
  constexpr int32_t list = 4, replay = 2;
  Enter(1, Progress::End);
  const auto finalsOf = [&](int32_t edition) {
    return Find<TocUpdateLeiTaiSaiAllInfos>(
               Answers(TosUpdateLeiTaiSaiAllInfos{.type = list, .index = edition}))
        ->infos;
  };
  const std::vector<LeiTaiSaiFightInfo> editions[] = {finalsOf(0), finalsOf(1)};
  for (const LeiTaiSaiFightInfo& first : editions[0])
    for (const LeiTaiSaiFightInfo& second : editions[1]) {
      // Skips vacant matches, whose id01 is 0, and pairs that don't stand in the same order in
      // both editions.
      if (!first.id01 || first.id01 != second.id01 || first.id02 != second.id02) continue;
      for (const int32_t edition : {0, 1}) {
        // The result isn't used here, but the question is needed: the replay request names no
        // edition, so the server has to go by the one that was asked for last.
        finalsOf(edition);
        const auto& results = (edition ? second : first).fightResults;
        for (size_t game = 0; game < results.size(); ++game) {
          const auto answers = Answers(TosLeiTaiSaiFight{.type = replay,
                                                         .id01 = first.id01,
                                                         .id02 = first.id02,
                                                         .rankType = list,
                                                         .index = int32_t(game)});
          EXPECT_EQ(Find<TocLeiTaiSaiFight>(answers)->fightInfos->IsSuccess, bool(results[game]));
        }
      }
    }
}

// Otherwise the rivals of a player who has just ascended would be twice as strong as he is.
TEST_F(ContestsServer, PartnersWhoStayBelowAreNoStrength) {
  Enter(1, Progress::Thunder);
  server.WithEveryoneOnline([](::Visit& his) {
    // Both powers are measured on the same player, and the flag is all that changes between them,
    // so the drop comes from the partners who no longer count.
    const int64_t together = PowerOfParty(his.server.tables, his.player);
    his.SetValue(Paired::XianFanMapFlag, 1);
    EXPECT_LT(PowerOfParty(his.server.tables, his.player), together);
  });
}

}  // namespace
