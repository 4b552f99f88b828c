/*
 * Plays dungeons, the tower, the gate and the daily trial through the client's own pages, and
 * talks to the server directly where only its answers matter. Tests of DungeonsTest tap buttons by
 * their path, wait with Until for a fight or an answer, and compare the page with the state in
 * player. Tests of DungeonsServer send Tos messages through Answers and look for Toc messages in
 * what comes back. The steps of a test build on each other: a count expected late follows from the
 * fights, sweeps and resets before it, so a step put in between changes the numbers after it.
 */
#include "aging.h"
#include "config/boss.h"
#include "config/monster.h"
#include "engine/Preferences.h"
#include "features/combat/Adventure.h"
#include "player/CharacterData.h"
#include "player/records/TianJiZhiZhengInfo.h"
#include "player/records/dungeonrecords.h"
#include "protocol/arts.h"
#include "protocol/dungeon.h"
#include "protocol/palace.h"
#include "protocol/partner.h"
#include "server.h"
#include "ui/SureDialoguePanel.h"

using namespace GameServerMessage;

namespace {

class DungeonsTest : public AgingTest {
 protected:
  // The tests start in the middle of the game with a first character of level 80. A player without
  // characters would fail here, because at() throws, and not somewhere in a fight.
  DungeonsTest() {
    Enter(Progress::Middle, [](Player& player) { player.chars.at(0).mainData->lv = 80; });
  }
  // An ASSERT in a helper ends only the helper. The test goes on after a failed tap, so callers
  // check for themselves that the page is shown.
  void OpenHome(const std::string& key) {
    Tap("Bars/MenuBtn/HomeBtn");
    ASSERT_TRUE(Tap("Pages/HomePanel/Bg_Button/List/" + key));
  }
  // Waits until the fight is over and the adventure goes on.
  bool Fought() {
    // This looks only for the Normal manner and not for a fight, so call it after the tap that
    // starts one.
    return Until([] { return Adventure::Manner() == CombatManner::Normal; }, 0.5f);
  }
  bool Agree() { return Tap("Questions/SureDialoguePanel/keys/sureBtn"); }
  // A miss is reported here with the whole text, and the result is returned as well, so
  // EXPECT_TRUE around this call adds a second failure for the same miss.
  bool Contains(const std::string& path, std::string_view text) {
    const std::string whole = TextOf(path);
    EXPECT_NE(whole.find(text), whole.npos) << whole;
    return whole.find(text) != whole.npos;
  }
};

TEST_F(DungeonsTest, WhoeverHasClearedADungeonMaySweepIt) {
  constexpr int easy = 1001, hard = 2001;
  OpenHome("FubenBtn");
  ASSERT_TRUE(Until([&] { return IsShown("Pages/FubenPanel"); }));
  const std::string path = RowWith("Pages/FubenPanel/list", "nameText", "藏经洞");
  ASSERT_TRUE(Tap(path + "keys/fightBtn"));
  // Without a chosen difficulty the fight button only brings this message.
  EXPECT_TRUE(WasTold("请先选择难度"));
  ASSERT_TRUE(Tap(path + "HardChooseToggle/Toggle02"));
  EXPECT_EQ(TextOf(path + "nameText"), "藏经洞·困难");
  // There is no sweep before the first victory. The same button is tapped below, once passFlag is
  // set.
  EXPECT_FALSE(IsShown(path + "keys/saodangBtn"));

  // The count is taken from the easy entry although the hard dungeon is fought. The card must show
  // one less after the victory and two less after the sweep.
  const int attempts = player.fubenListData.at(easy)->times;
  ASSERT_TRUE(Tap(path + "keys/fightBtn"));
  ASSERT_TRUE(Until([&] { return player.fubenListData.at(hard)->passFlag; }, 0.5f));
  ASSERT_TRUE(Fought());
  ASSERT_TRUE(Until([&] { return IsShown("Pages/FubenPanel"); }));
  EXPECT_EQ(TextOf(path + "timesText"), fmt::format("剩余次数：{}", attempts - 1));

  // A bag without any slots makes the client refuse the sweep without filling the bag with items.
  // The old size is put back below, before the sweep that must succeed.
  const int slots = std::exchange(player.inventoryNumMax, 0);
  ASSERT_TRUE(Tap(path + "keys/saodangBtn"));
  EXPECT_TRUE(WasTold("背包数量小于30"));
  EXPECT_LT(stage.Root().At(path + "keys/saodangBtn").Alpha(), 1)
      << "a button that can't be used is faint";
  player.inventoryNumMax = slots;
  Wait();
  ASSERT_TRUE(Tap(path + "keys/saodangBtn"));
  const std::string report = "Dialogs/LixianPanel/";
  ASSERT_TRUE(Until([&] { return IsShown(report); }));
  EXPECT_TRUE(Contains(report + "view/text", "通关奖励如下"));
  EXPECT_TRUE(WasTold(" 副本扫荡成功 "));
  Tap(report + "sureBtn");
  EXPECT_EQ(TextOf(path + "timesText"), fmt::format("剩余次数：{}", attempts - 2));

  // The sweep is carried out but its answer never arrives, so the report can only come from what
  // the server tells later.
  LoseAnswerTo(path + "keys/saodangBtn");
  later += 5;  // no heartbeat follows at once
  ASSERT_TRUE(Until([&] { return IsShown(report); }))
      << "the report of the lost answer comes later";
  ASSERT_TRUE(stage.pointer.Tap(report + "sureBtn"));
  // Lets exactly five checks of Until pass: frames goes 4, 3, 2, 1, 0, and only the fifth value is
  // below 1.
  int frames = 5;
  Until([&] { return --frames < 1; });
  LoseAnswer();  // of the next request
  LetPass(5);
  Wait();
  EXPECT_FALSE(IsShown(report)) << "he has read it, so it doesn't come again";
  // The message after << is evaluated only when the check fails, so front() isn't called on an
  // empty list.
  EXPECT_TRUE(errors.empty()) << errors.front();
}

TEST_F(DungeonsTest, ADungeonAsksForTheRealmOnItsCard) {
  OpenHome("FubenBtn");
  ASSERT_TRUE(Until([&] { return IsShown("Pages/FubenPanel"); }));
  const std::string path = RowWith("Pages/FubenPanel/list", "nameText", "阴阳界");
  ASSERT_TRUE(Tap(path + "HardChooseToggle/Toggle01"));
  ASSERT_TRUE(Tap(path + "keys/fightBtn"));
  // The client's own refusal is there right after the tap. The server's, which has a shorter text,
  // must be waited for below.
  EXPECT_TRUE(WasTold("境界不足，无法挑战！"));
  player.jingjieLevel = 100;  // only the client believes this
  ASSERT_TRUE(Tap(path + "keys/fightBtn"));
  ASSERT_TRUE(Until([&] { return WasTold("境界不足"); }, 0.5f))
      << "the server checks the realm, too";
}

TEST_F(DungeonsTest, ARunTakesOneAttemptHoweverItIsBrokenOff) {
  OpenHome("FubenBtn");
  ASSERT_TRUE(Until([&] { return IsShown("Pages/FubenPanel"); }));
  const std::string path = RowWith("Pages/FubenPanel/list", "nameText", "藏经洞");
  ASSERT_TRUE(Tap(path + "HardChooseToggle/Toggle01"));
  // A reference, so that each check below reads the present times and passFlag. It needs the entry
  // to stay the same object while messages arrive.
  const FubenListData& dungeon = *player.fubenListData.at(1001);
  const int attempts = dungeon.times;
  // A run is over when each combat point of the dungeon's map has been won, so this is the number
  // of victories that one attempt pays for.
  const auto fights = tables->mapData[dungeon.fubendata->mapid].combatPointIDs.size();
  Adventure& party = *Adventure::_instance;
  // winOne waits until a fight is won, and isTold until the server has answered.
  const auto winOne = [&] {
    return Until([&] { return party.Now() == Adventure::Stage::Rewarding; });
  };
  // Must follow each winOne. Without it, the next winOne would find the party still in the same
  // Rewarding stage and count one victory twice.
  const auto isTold = [&] {
    return Until([&] { return party.Now() != Adventure::Stage::Rewarding; });
  };
  // Starts or resumes the dungeon from its page and wins count fights. After the first failure
  // isSo stays false, and && skips all further waiting.
  const auto win = [&](size_t count) {
    OpenHome("FubenBtn");
    bool isSo = stage.pointer.Tap(path + "keys/fightBtn");
    for (; count > 0; --count) isSo = isSo && winOne() && isTold();
    return isSo;
  };
  // The party gets up to the last fight in two separate starts, with a fight elsewhere in between.
  // Neither start may complete the dungeon or cost an attempt.
  ASSERT_TRUE(win(fights - 1));
  party.ZhongduanCombat("");
  ASSERT_TRUE(winOne() && isTold()) << "the party has won a fight elsewhere in between";
  ASSERT_TRUE(win(fights - 1));
  EXPECT_FALSE(dungeon.passFlag) << "the last one is still to be won";
  EXPECT_EQ(dungeon.times, attempts);
  server->cutAfter = 0;  // after a lost connection the run goes on where it was
  ASSERT_TRUE(Until([] { return SureDialoguePanel::Asks("duanwangChoanglian"); }));
  // The question is put away and the reconnection is driven by hand: first the flag, then the
  // call, and the flag's fall shows that the client is back in the game.
  SureDialoguePanel::Instance().Hide();
  model.bDaunWangChongLian = true;
  main.OnConnectedToServer();
  ASSERT_TRUE(Until([&] { return !model.bDaunWangChongLian; }));
  // isTold is left out here: the party flees while it is still in the Rewarding stage, and the
  // last victory must count all the same.
  ASSERT_TRUE(winOne());
  party.Escape();
  Wait();
  EXPECT_TRUE(dungeon.passFlag);
  EXPECT_EQ(dungeon.times, attempts - 1)
      << "a player who flees after the last victory pays one attempt";

  // Begins a new run with one victory and leaves it open over midnight.
  ASSERT_TRUE(win(1));
  party.ZhongduanCombat("");
  LetPass(24 * 3600);
  const int ofDay = dungeon.times;
  // The new day must have refilled the attempts. Otherwise the last check couldn't tell a run of
  // yesterday from one of today.
  EXPECT_GT(ofDay, attempts - 1);
  ASSERT_TRUE(win(fights));
  EXPECT_EQ(dungeon.times, ofDay)
      << "the run had begun the day before, so it takes none of today's attempts";
}

TEST_F(DungeonsTest, WhatThePlayerHasChosenOutlastsALongFight) {
  const std::string tower = "Pages/TiaozhanPanel/infoBg/nameText";
  OpenHome("TiaozhanBtn");
  ASSERT_TRUE(Tap("Pages/TiaozhanPanel/ChooseToggle/Toggle02"));
  // The name shown for the second toggle is remembered, not written out, so the test holds
  // whatever that tower is called.
  const std::string chosen = TextOf(tower);
  OpenHome("FubenBtn");
  const std::string card = RowWith("Pages/FubenPanel/list", "nameText", "藏经洞");
  ASSERT_TRUE(Tap(card + "HardChooseToggle/Toggle02"));
  // Leaves both pages for the fight. The wait below makes 40 times 2, so 80 seconds, in which many
  // messages may refresh the pages.
  Tap("Bars/MenuBtn/CombatBtn");
  ::Wait(*server, 40, 2);  // for more than a minute
  OpenHome("TiaozhanBtn");
  EXPECT_EQ(TextOf(tower), chosen);
  OpenHome("FubenBtn");
  // RowWith gives an empty path when no row bears the name, and the card bears the suffix only
  // while the hard dungeon is chosen.
  EXPECT_NE(RowWith("Pages/FubenPanel/list", "nameText", "藏经洞·困难"), "");
}

TEST_F(DungeonsTest, AVictoryIsPaidOnceAlsoWhenNobodyHearsOfIt) {
  int paid = 0;
  // Counts on the server's side, where a victory is paid, because the client can't tell whether a
  // repeated request was paid again.
  server->AtVictory([&](Visit&, const CombatPoint&) { ++paid; });
  const Adventure& party = *Adventure::_instance;
  ASSERT_TRUE(Until([&] { return party.Now() == Adventure::Stage::Rewarding; }));
  // The party is in the Rewarding stage, so the answer lost here is the one to its victory. That
  // it fights again shows that it was answered after all, and paid must still be 1.
  LoseAnswer();
  ASSERT_TRUE(Until([&] { return party.Now() == Adventure::Stage::Fighting; }));
  EXPECT_EQ(paid, 1);
}

TEST_F(DungeonsTest, ATowerIsClimbedSweptAndRanked) {
  const std::string page = "Pages/TiaozhanPanel/", keys = page + "keys/TowerButtons/";
  // Looks the entry up at each call, so the checks also hold when a message has put another object
  // in its place.
  const auto& tower = [this]() -> const ChallengeServerData& {
    return *player.challengeServerData.at(1);
  };
  OpenHome("TiaozhanBtn");
  EXPECT_TRUE(Contains(page + "infoBg/lines/infoText", "历史最高层数：</color>尚无记录"));
  for (int floor = 1; floor <= 3; ++floor) {
    ASSERT_TRUE(Tap(page + "tiaozhanBtn"));
    ASSERT_TRUE(Until([&] { return tower().historyFloor == floor; }, 0.5f));
    ASSERT_TRUE(Fought());
    ASSERT_TRUE(Until([&] { return IsShown(page); })) << "the fight leads back to the tower";
  }
  // Three floors are won, so the fourth is next. A sweep goes no higher than the floors already
  // reached, and so finds nothing to do.
  EXPECT_EQ(tower().currentFloor, 4);
  ASSERT_TRUE(Tap(keys + "row/saodangBtn"));
  EXPECT_TRUE(WasTold("已扫荡到历史最高层"));

  const int resets = tower().leftChongzhiTimes;
  ASSERT_TRUE(Tap(keys + "row/chongzhiBtn"));
  ASSERT_TRUE(Agree());
  ASSERT_TRUE(Until([&] { return IsShown("Dialogs/LixianPanel"); })) << "it is swept at once";
  EXPECT_TRUE(Contains("Dialogs/LixianPanel/view/text", "经验"));
  Tap("Dialogs/LixianPanel/sureBtn");
  // The sweep after the reset takes floors 1 and 2 and leaves the highest one reached, floor 3, to
  // be fought. The week's total is therefore 3 climbed and 2 swept, which makes 5.
  EXPECT_EQ(tower().currentFloor, 3);
  EXPECT_EQ(tower().leftChongzhiTimes, resets - 1);
  EXPECT_EQ(tower().weekTotalFloor, 5);
  EXPECT_EQ(TextOf(keys + "timesText"), fmt::format("剩余重置次数：{}", resets - 1));

  EXPECT_TRUE(Contains(page + "infoBg/lines/paimingText", "当前排名：</color>第"));
  ASSERT_TRUE(Tap(keys + "row/paihangBtn"));
  const std::string ranks = "Pages/TiaozhanPaihangPanel/";
  ASSERT_TRUE(Until([&] { return IsShown(ranks); }));
  EXPECT_EQ(TextOf(ranks + "myPaimingTextBg/powerText"), "本周层数：5");
  EXPECT_NE(TextOf(ranks + "myPaimingTextBg/Text"), "我的排名：榜上无名");
  // Turns to the second page before the week ends, so that the refresh with the new ranking finds
  // the player away from the first page.
  ASSERT_TRUE(Tap(ranks + "keys/nextBtn"));
  LetPass(7 * 24 * 3600);  // each week begins with a new ranking
  EXPECT_TRUE(Until([&] { return TextOf(ranks + "myPaimingTextBg/powerText") == "本周层数：0"; }));
  EXPECT_EQ(TextOf(ranks + "keys/indexText"), "第2页") << "he stays on his page";
  ASSERT_TRUE(Tap(ranks + "backBtn"));
  EXPECT_TRUE(Until([&] {
    return TextOf(page + "infoBg/lines/paimingText").find("当前排名：</color>未上榜") !=
           std::string::npos;
  }));

  // The fight is decided on the server but the client doesn't hear of it. The moved clock keeps a
  // heartbeat from following at once, as with the lost sweep.
  LoseAnswerTo(page + "tiaozhanBtn");
  later += 5;
  const std::string result = "Dialogs/ZhanDouJieSuanPanel/";
  ASSERT_TRUE(Until([&] { return IsShown(result); }))
      << "the server repeats what the lost answer told";
  EXPECT_TRUE(Contains(result + "Scroll View/#textInfo", "经验"));
  EXPECT_TRUE(errors.empty()) << errors.front();
}

TEST_F(DungeonsTest, WhoFallsInTheGateStaysAwayUntilItBeginsAnew) {
  Tap("Bars/MenuBtn/HomeBtn");
  const std::string hub = "Pages/QiyuPanel/", page = hub + "content/RanshaoJindanPanel/",
                    choice = "Dialogs/TianjiChoosePanel/";
  // A fight leads away from the gate, so its page is opened anew from the home page before each
  // further step.
  const auto open = [&] {
    Tap("Bars/MenuBtn/HomeBtn");
    return Tap("Pages/HomePanel/treasureBtn") &&
           Tap(hub + "menuBtnBg/list/Viewport/Content/Button08");
  };
  ASSERT_TRUE(open());
  ASSERT_TRUE(Tap(page + "keys/tiaozhanBtn"));
  EXPECT_TRUE(WasTold("请先选择战斗单位"));
  ASSERT_TRUE(Tap(page + "keys/tiaozhengBtn"));
  const std::vector<std::string> heroes = RowsOf(choice + "list");
  ASSERT_EQ(heroes.size(), 3u);
  for (const std::string& hero : heroes) ASSERT_TRUE(Tap(hero));
  // An answer lost while the window is open must not disturb the three heroes tapped so far:
  // confirming afterwards still sends all three.
  LoseAnswer();  // he hasn't confirmed it yet
  Wait();
  ASSERT_TRUE(Tap(choice + "sureBtn"));
  const auto& gate = *player.tianJiZhiZhengInfo;
  ASSERT_EQ(gate.shangzhenChars.size(), 3u);
  ASSERT_TRUE(Tap(page + "keys/tiaozhanBtn"));
  EXPECT_TRUE(WasTold("请先寻找对手"));
  ASSERT_TRUE(Tap(page + "search/serchBtn"));

  // Counts the player's own characters without health in the gate, read from the client's state at
  // each call.
  const auto fallen = [&] {
    return std::ranges::count_if(gate.selfAllChars,
                                 [](const auto& entry) { return entry.second->tianjiHp < 1; });
  };
  // The strongest opponents wait at the highest places of the gate.
  server->WithPlayer(player.actorID, [](Visit& his) {
    his.player.Of<GameServerMessage::TocUpdateTianJiZhiZhengInfo>().index = 37;
  });
  // Stops at the first fight in which somebody falls. If nobody has fallen after 20 fights, the
  // check below fails, so the test can't run forever.
  for (int fights = 0; fights < 20 && fallen() == 0; ++fights) {
    ASSERT_TRUE(open());
    ASSERT_TRUE(Tap(page + "keys/tiaozhanBtn"));
    ASSERT_TRUE(Fought());
  }
  ASSERT_GT(fallen(), 0);
  ASSERT_TRUE(open());
  ASSERT_TRUE(Tap(page + "keys/tiaozhengBtn"));
  // Old toasts are cleared first, since a message left from an earlier step would look like a
  // refusal now. The rows are read anew because the window was opened again.
  const auto tapAll = [&] {
    toasts.clear();
    for (const std::string& hero : RowsOf(choice + "list")) Tap(hero);
    return WasTold("角色已经死亡，无法再选择上阵");
  };
  EXPECT_TRUE(tapAll());
  ASSERT_TRUE(Tap(choice + "backBtn"));

  const int resets = player.tianjiChongzhiTimes;
  ASSERT_TRUE(Tap(page + "keys/chongzhiBtn"));
  ASSERT_TRUE(Agree());
  // A reset heals all characters, leads back to the first place and costs one of the resets.
  EXPECT_EQ(fallen(), 0);
  EXPECT_EQ(gate.index, 0);
  EXPECT_EQ(player.tianjiChongzhiTimes, resets - 1);
  ASSERT_TRUE(Tap(page + "keys/tiaozhengBtn"));
  EXPECT_FALSE(tapAll());
  EXPECT_TRUE(errors.empty()) << errors.front();
}

TEST_F(DungeonsTest, TheTrialLeadsOnAndPaysOnceADay) {
  // Preferences outlast the program, so a value left by another run is overwritten before the page
  // reads it.
  Preferences::Set("wuJinShiLianType", 0);
  Tap("Bars/MenuBtn/HomeBtn");
  ASSERT_TRUE(Tap("Pages/HomePanel/Bg_Button/List/DoufaBtn"));
  const std::string list = "Pages/DoufaPanel/menuPanel/DramaScrollView/Viewport/Content/",
                    page = "Pages/WuJianLianYuPanel/";
  ASSERT_TRUE(Tap(list + "DramaBtn10"));
  ASSERT_TRUE(IsShown(page));
  EXPECT_TRUE(Contains(page + "HpInfoBg/BossCard/headline/levelText", "第1层心魔"));
  const int score = player.wujinlianyuscore;
  ASSERT_TRUE(Tap(page + "keys/#zuduiBtn"));
  ASSERT_TRUE(Until([&] { return player.wujinlianyufloors.at(0) == 2; }, 0.5f));
  ASSERT_TRUE(Fought());
  ASSERT_TRUE(Until([&] { return IsShown(page); }));
  EXPECT_TRUE(Contains(page + "HpInfoBg/BossCard/headline/levelText", "第2层心魔"));
  EXPECT_GT(player.wujinlianyuscore, score);

  ASSERT_TRUE(Tap(page + "InfoBg/#rewardBtn"));
  EXPECT_TRUE(WasTold("领取成功！"));
  EXPECT_TRUE(IsShown(page + "InfoBg/hadGet"));
  // The same button is tapped again on the same day: now it must refuse and not pay a second time.
  ASSERT_TRUE(Tap(page + "InfoBg/#rewardBtn"));
  EXPECT_TRUE(WasTold("当前奖励已经领取"));
  EXPECT_TRUE(errors.empty()) << errors.front();
}

using DungeonsServer = ServerTest;

TEST_F(DungeonsServer, WhoIsCutOffInADungeonKeepsHisAttempt) {
  // These are static because left captures nothing, yet hands dungeon to find by reference.
  static constexpr int32_t dungeon = 1001, another = 1002;
  // Expects answers that hold the list of dungeons, such as those to a login, with this dungeon in
  // it.
  const auto left = [](const std::vector<Received>& answers) {
    const auto* state = Find<TocActorSingleInstanceData>(answers);
    const auto own = std::ranges::find(state->infos, dungeon, &SingleInstance::fubenID);
    return own->times;
  };
  const auto win = [&] {
    return Answers(TosNewSingleInstanceReward{.fubenid = dungeon, .isSuccess = true});
  };
  // Logs the same user in again, as a client does after a restart, and reads the attempts from the
  // fresh state.
  const auto comeBack = [&] {
    return left(Answers(TosEnterGame{.UserID = 1, .mtKey = "", .sKey = ""}));
  };
  const size_t fights = tables.mapData[tables.fubendata[dungeon].mapid].combatPointIDs.size();
  const int32_t attempts = left(Enter(1, Progress::End));
  win();
  // An open run costs nothing: one victory was won, and the count is unchanged.
  EXPECT_EQ(comeBack(), attempts);
  // After a restart the client repeats the dungeon from its first fight. The fights that it wins
  // once more don't take a second attempt.
  for (size_t i = 0; i < fights; ++i) win();
  Answers(TosNewSingleInstanceReward{.fubenid = another, .isSuccess = true});
  EXPECT_EQ(comeBack(), attempts - 1);

  // Sweeps until one attempt is left. With 3 attempts, the run above leaves 2, so the loop runs
  // once.
  for (int32_t spare = attempts - 1; spare > 1; --spare)
    Answers(TosFightSaoDangFuBen{.fubenType = VQINSTANCETYPE_SINGLE, .fubenid = dungeon});
  win();
  EXPECT_EQ(comeBack(), 1);
  int prizes = 0;
  for (size_t i = 0; i < fights; ++i) {
    const auto answers = win();
    const auto* reply = Find<TocNewSingleInstanceReward>(answers);
    EXPECT_TRUE(reply->isSuccess);
    // Only the victory that completes the run brings paramRewards. The loop wins one fight more
    // than the run still needs, and that one must not bring a second prize.
    prizes += reply->paramRewards ? 1 : 0;
  }
  EXPECT_EQ(prizes, 1);
  EXPECT_EQ(comeBack(), 0);
}

TEST_F(DungeonsServer, ADungeonIsClearedAsOftenAsItHasAttempts) {
  constexpr int32_t dungeon = 1001, forTeams = 10007;
  // The id is copied within this statement, because the answers that Find points into end with it.
  const int32_t me = Find<TocEnterGame>(Enter(1, Progress::End))->Info->ActorID;
  const auto win = [&](int32_t id) {
    const auto answers = Answers(TosNewSingleInstanceReward{.fubenid = id, .isSuccess = true});
    const auto* reply = Find<TocNewSingleInstanceReward>(answers);
    return reply && reply->paramRewards ? 1 : 0;
  };
  // The first victory opens a run and brings no prize yet. The three sweeps then bring one each,
  // which makes the 3 expected below.
  int prizes = win(dungeon);
  for (int attempt = 0; attempt < 3; ++attempt) {
    const auto swept =
        Answers(TosFightSaoDangFuBen{.fubenType = VQINSTANCETYPE_SINGLE, .fubenid = dungeon});
    prizes += Find<TocFightSaoDangFuBen>(swept)->paramRewards ? 1 : 0;
  }
  for (int fight = 0; fight < 10; ++fight) prizes += win(dungeon);
  EXPECT_EQ(prizes, 3) << "the sweeps have used up the attempts, so the open run brings nothing";
  for (int fight = 0; fight < 10; ++fight)
    EXPECT_EQ(win(forTeams), 0) << "a player without a team gets nothing there";

  // Begins the new day directly in the server's state, without moving the clock, so the attempts
  // are refilled while the run stays open.
  server.WithPlayer(me, [this](Visit& visit) { server.BeginDay(visit); });
  const auto tomorrow = Answers(TosNewSingleInstanceReward{.fubenid = dungeon, .isSuccess = true});
  EXPECT_EQ(Find<TocNewSingleInstanceReward>(tomorrow)->fightRewards.at(0).props->Coin, 0)
      << "the first fight of this run was already paid yesterday";
}

// The run that the player had begun before goes on where it was, and costs nothing until it is
// over.
TEST_F(DungeonsServer, WhoBeginsADungeonAnewPaysForOneRun) {
  constexpr int32_t dungeon = 1001, mansion = 1701, another = 1002;
  const int32_t me = Find<TocEnterGame>(Enter(1, Progress::End))->Info->ActorID;
  Player* player = nullptr;
  // The pointer is used after WithPlayer has returned, so the server must keep the player at this
  // address.
  server.WithPlayer(me, [&](Visit& own) { player = &own.player; });
  auto& mansions = player->Of<TocUpdateDaoChangInfo>().xianfu.Make();
  // Gives the player one mansion with 5 attempts, which are counted apart from those of the
  // dungeons.
  mansions = {.ids = {tables.fubendata[mansion].yizhiID}, .times = 5};
  const auto win = [&](int32_t id) {
    const auto answers = Answers(TosNewSingleInstanceReward{.fubenid = id, .isSuccess = true});
    return Find<TocNewSingleInstanceReward>(answers)->paramRewards ? 1 : 0;
  };
  for (const int32_t id : {dungeon, mansion}) {
    // Opens a run that is then begun anew. The prize is counted only over the full series that
    // follows, and must come exactly once.
    win(id);
    int prizes = 0;
    for (size_t i = 0; i < tables.mapData[tables.fubendata[id].mapid].combatPointIDs.size(); ++i)
      prizes += win(id);
    EXPECT_EQ(prizes, 1) << id;
    win(another);
  }
  EXPECT_EQ(player->Of<TocUpdateDaoChangInfo>().xianfu->times, 4);
  const auto login = Answers(TosEnterGame{.UserID = 1, .mtKey = "", .sKey = ""});
  // A dungeon that the login doesn't mention would read as 0 here, so the checks below also fail
  // if one is left out.
  std::map<int32_t, int32_t> left;
  for (const SingleInstance& state : Find<TocActorSingleInstanceData>(login)->infos)
    left[state.fubenID] = state.times;
  EXPECT_EQ(left[dungeon], 2);
  // The dungeon was won once in each round of the loop, but its run was never completed, so all 3
  // attempts remain.
  EXPECT_EQ(left[another], 3);
}

// The top floor can't be fought twice.
TEST_F(DungeonsServer, TheTopFloorIsPaidInEachLap) {
  constexpr int32_t tower = 402;
  const int32_t top = tables.challengeData[tower].floorMax;
  Enter(1, Progress::End);
  // Gives the week's total of floors, or 0 when the answers hold no state, which here means that
  // nothing was climbed.
  const auto climbed = [](const std::vector<Received>& answers) {
    const auto* state = Find<TocActorChallengeInstanceData>(answers);
    return state ? state->infos.at(0).weekTotalFloor : 0;
  };
  const TosFightFuBen fight{.fubenType = VQINSTANCETYPE_CHALLENGE, .fubenid = tower};
  for (int32_t floor = 1; floor <= top; ++floor) ASSERT_EQ(climbed(Answers(fight)), floor);
  const TosFightSaoDangFuBen sweep{.fubenType = VQINSTANCETYPE_CHALLENGE, .fubenid = tower};
  EXPECT_EQ(climbed(Answers(sweep)), 0);
  Answers(TosTiaoZhanFuBenChongZhi{.fubenid = tower});
  // When the highest floor reached is also the last of the tower, the sweep takes it too, so a
  // whole lap is added.
  EXPECT_EQ(climbed(Answers(sweep)), 2 * top);
  EXPECT_EQ(climbed(Answers(sweep)), 0);

  Answers(TosBuyTiaoZhanChongZhiTimes{.fubenid = tower});
  Answers(TosTiaoZhanFuBenChongZhi{.fubenid = tower});
  // Wins top - 2 floors. With 10 floors the total is then 20 + 8, and the next fight, on floor 9,
  // must raise it to 30, because the top floor is paid along with the one below it.
  for (int32_t floor = 1; floor < top - 1; ++floor) Answers(fight);
  EXPECT_EQ(climbed(Answers(fight)), 3 * top);
  EXPECT_EQ(climbed(Answers(fight)), 0);
}

}  // namespace
