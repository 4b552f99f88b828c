/*
 * Plays the fights against bosses from the client's pages, with the server in the same process
 * deciding their outcome. A test opens a page, taps the attack and waits either for the adventure
 * to go on or for the dialog with the result, then compares attempts, rewards and rankings with
 * what they were before. Bosses come and go by the hour in China, so many tests first move the
 * clock to a certain time of day. BossRulesTest looks at single parts of the client without a
 * login, and the BossesServer tests exchange messages with the server directly and set its clock
 * themselves.
 */
#include "features/bosses/bosses.h"

#include "aging.h"
#include "config/boss.h"
#include "config/story.h"
#include "config/taskrows.h"
#include "core/DateTime.h"
#include "core/Notifier.h"
#include "features/bosses/DamageTiers.h"
#include "features/bosses/WorldBossPaihangPanel.h"
#include "features/bosses/bossrow.h"
#include "features/combat/Adventure.h"
#include "features/combat/Fights.h"
#include "player/CharacterData.h"
#include "player/PlayerChange.h"
#include "player/records/MailData.h"
#include "player/records/artsrecords.h"
#include "player/records/dungeonrecords.h"
#include "protocol/dungeon.h"
#include "protocol/marriage.h"
#include "protocol/operations.h"
#include "protocol/task.h"
#include "protocol/welfare.h"
#include "sandbox/bosses/attack.h"
#include "sandbox/bosses/bosses.h"
#include "sandbox/social/people.h"
#include "server.h"
#include "spare/DiaoYuTaiPanel.h"
#include "spare/spare.h"
#include "ui/SureDialoguePanel.h"

using namespace GameServerMessage;

namespace {

// The second path stops within a name. A test adds two digits to it, such as 07, to reach one
// button of the menu.
const std::string hub = "Pages/QiyuPanel/", keys = hub + "menuBtnBg/list/Viewport/Content/Button";

// Logs in before each test and offers the ways to the pages of bosses. A failed ASSERT in its void
// helpers doesn't end the test that called them.
class BossesTest : public AgingTest {
 protected:
  BossesTest() {
    // The first character is lifted to level 80 in the stored player before the login, so that
    // client and server agree about it from the start.
    Enter(Progress::Middle, [](Player& player) { player.chars.at(0).mainData->lv = 80; });
  }
  void OpenHub() {
    Tap("Bars/MenuBtn/HomeBtn");
    ASSERT_TRUE(Tap("Pages/HomePanel/treasureBtn"));
  }
  void OpenSocial(const std::string& key) {
    Tap("Bars/MenuBtn/HomeBtn");
    ASSERT_TRUE(Tap("Pages/HomePanel/Bg_Button/List/DoufaBtn"));
    ASSERT_TRUE(Tap("Pages/DoufaPanel/menuPanel/DramaScrollView/Viewport/Content/" + key));
  }
  // Waits until the fight is over and the adventure goes on.
  bool Fought() {
    return Until([] { return Adventure::Manner() == CombatManner::Normal; }, 0.5f);
  }
  // Lets helpers kill a boss that the player has raised.
  void LetHelpersKill(const std::string& keysOfBoss) {
    model.CTosCreateYuanZhuBoss(2002);
    ASSERT_TRUE(Until([&] { return IsShown(keysOfBoss); }));
    // One call for help isn't relied on to kill the boss. Each of the three is followed by 200
    // seconds in which the server's helpers can strike, so 600 seconds pass in all.
    for (int calls = 0; calls < 3; ++calls) {
      Wait();
      ASSERT_TRUE(Tap(keysOfBoss + "shareBtn"));
      LetPass(200);
    }
  }
};

TEST_F(BossesTest, ADayBeginsWithABowAQuestionAndABoss) {
  OpenHub();
  const std::string worship = hub + "content/MobaiPanel/";
  // The page is there before the ranking has arrived and says until then that nobody leads. The
  // wait sees that the name has been filled in.
  EXPECT_TRUE(Until([&] { return TextOf(worship + "Image/nameText") != "战神：无人上榜"; }));
  LoseAnswerTo(worship + "mobaiBtn");
  later += 3;
  EXPECT_TRUE(Hears("膜拜成功")) << "a toast tells it, because no page does";
  EXPECT_TRUE(player.isTodayMobai);
  Wait();
  ASSERT_TRUE(Tap(worship + "mobaiBtn"));
  EXPECT_TRUE(Hears("今天已经膜拜过了，膜拜过于频繁会让人骄傲呢！"));

  const std::string quiz = hub + "content/DatiPanel/";
  ASSERT_TRUE(Tap(keys + "05"));
  ASSERT_TRUE(Tap(quiz + "keys/tijiaoBtn"));
  EXPECT_TRUE(Hears("请先选择答案"));
  const int known = player.wencaiValue;
  for (int right : {1, 2}) {
    // The right answer is read from the question that the client holds. The number of questions
    // already answered is the index of the next one.
    const int answer = player.datiItem.at(size_t(player.datiFinishCount))->question->questionAnswer;
    ASSERT_TRUE(Tap(fmt::format("{}toggleBg/Toggle0{}", quiz, answer)));
    // A login between ticking and handing in rebuilds the pages. The tick has to survive this, or
    // the tap below would be told to choose an answer first.
    Enter(Progress::Middle);  // after this login the answer is still ticked
    ASSERT_TRUE(Tap(quiz + "keys/tijiaoBtn"));
    ASSERT_TRUE(Until([&] { return player.rightNum == right; }));
    Wait();
  }
  // 30 for the first right answer and 45 for the second, so 75 in all for two in a row.
  EXPECT_EQ(player.wencaiValue, known + 30 + 45) << "each right answer is worth more";
  EXPECT_TRUE(Hears("恭喜答对了，文采值+45"));
  EXPECT_EQ(TextOf(quiz + "MainBg/titleTextBg/Text"), "第3题");

  ASSERT_TRUE(Tap(keys + "07"));
  const std::string page = hub + "content/SelfBossPanel/";
  const int attempts = player.selfBossAtkTimes;
  EXPECT_FALSE(IsShown(page + "list/row(Clone)/killTips"));
  ASSERT_TRUE(Tap(page + "keys/atkBtn"));
  ASSERT_TRUE(Fought());
  EXPECT_EQ(player.selfBossAtkTimes, attempts - 1);
  OpenHub();
  ASSERT_TRUE(Tap(keys + "07"));
  EXPECT_TRUE(IsShown(page + "list/row(Clone)/killTips"));
  ASSERT_TRUE(Tap(page + "keys/atkBtn"));
  EXPECT_TRUE(Hears("首领已经死亡，无法攻击"));

  // One attempt more is paid for once, however often he agrees.
  const int before = player.wencaiValue;
  ASSERT_TRUE(Tap(page + "InfoBg/buyBtn"));
  ASSERT_TRUE(Tap("Questions/SureDialoguePanel/keys/sureBtn"));
  Tap("Questions/SureDialoguePanel/keys/sureBtn");
  EXPECT_TRUE(Until([&] { return player.selfBossAtkTimes == attempts; }));
  Wait();
  EXPECT_EQ(player.wencaiValue, before - 500);
  EXPECT_FALSE(IsShown("Questions/SureDialoguePanel"));
  EXPECT_TRUE(errors.empty()) << errors.front();
}

TEST_F(BossesTest, WhoHitsTheDemonStandsInItsRankingAndClaimsHisShare) {
  // Noon in China is 04:00 UTC, and the seconds of the clock count from midnight UTC, hence four
  // hours.
  constexpr int day = 24 * 3600, noon = 4 * 3600;  // in China
  // Ten minutes after noon, the new demon is no longer protected.
  LetPass(600 + day - (main.GetCurrentTime() - noon) % day);
  OpenSocial("DramaBtn02");
  ASSERT_TRUE(Until([&] { return IsShown("Pages/WorldBossPanel"); }));
  Wait();
  ASSERT_TRUE(Tap("Pages/WorldBossPanel/fightBtn"));
  ASSERT_TRUE(Fought());
  OpenSocial("DramaBtn02");
  ASSERT_TRUE(Until([&] { return IsShown("Pages/WorldBossPanel"); }));
  Wait();
  ASSERT_TRUE(Tap("Pages/WorldBossPanel/paihangBtn"));
  ASSERT_TRUE(Until([&] { return IsShown("Pages/WorldBossPaihangPanel"); }));
  Wait();
  EXPECT_NE(TextOf("Pages/WorldBossPaihangPanel/myPaimingTextBg/Text"), "我的排名：榜上无名");
  constexpr int fightOwnBosses = 1008;
  EXPECT_EQ(player.taskItemDic.at(fightOwnBosses)->param1, 0) << "the demon is everybody's";
  ASSERT_TRUE(Tap("Pages/WorldBossPaihangPanel/backBtn"));

  const std::string rewards = "Dialogs/ShangHaiJiangliPanel/rewards/";
  ASSERT_TRUE(Tap("Pages/WorldBossPanel/shanghaiBtn"));
  // The first reward must be within reach after one fight. Its second tap has to be refused, so
  // that a share is paid once.
  ASSERT_TRUE(Tap(rewards + "reward01"));
  EXPECT_TRUE(Hears("领奖成功"));
  EXPECT_NE(TextOf(rewards + "state01").find("已领取"), std::string::npos);
  Wait();
  ASSERT_TRUE(Tap(rewards + "reward01"));
  EXPECT_TRUE(Hears("奖励已领取"));
  EXPECT_TRUE(errors.empty()) << errors.front();
}

TEST_F(BossesTest, PlacesInRankingsAreRewardedByMail) {
  // Counts the items in the mails of one title and not the mails, so a mail without a gift adds
  // nothing.
  const auto gifts = [&](std::string_view title) {
    size_t items = 0;
    for (const auto& [index, mail] : player.mailData)
      if (mail->title == title) items += mail->itemInfos.size();
    return items;
  };
  constexpr int day = 24 * 3600, afterNoon = 4 * 3600 + 900, demon = 3001;
  // Lets at least one full day pass and stops at 12:15 in China. From 06:00 UTC the second part is
  // (15300 - 21600 + 86400) % 86400 = 80100 seconds. Adding a day before the remainder keeps the
  // number from being negative.
  LetPass(day + (afterNoon - main.GetCurrentTime() % day + day) % day);
  model.CTosChallengeBoss(demon, 0);
  model.CTosFightFuBen(VQINSTANCETYPE_CHALLENGE, 1, 1);
  ASSERT_TRUE(Until([&] { return player.challengeServerData.at(1)->weekTotalFloor == 1; }));
  EXPECT_EQ(gifts("伤害排行奖励") + gifts("挑战排行奖励"), 0);
  // The next demon comes at nine. Meanwhile the server has restarted.
  server.reset();
  later += 10 * 3600;
  Enter(Progress::Middle);
  EXPECT_GT(gifts("伤害排行奖励"), 0);
  // The challenge is ranked by the week, so its gift is still missing now and must be there after
  // the seven days below.
  EXPECT_EQ(gifts("挑战排行奖励"), 0);
  LetPass(7 * day);
  Wait();
  const size_t once = gifts("伤害排行奖励");
  EXPECT_GT(gifts("挑战排行奖励"), 0);
  LetPass(7 * day);
  Wait();
  // Nobody has hit a demon in the second week. Equal numbers show that the old place isn't
  // rewarded again.
  EXPECT_EQ(gifts("伤害排行奖励"), once);
}

TEST_F(BossesTest, AFightThatNobodyWatchesEndsInItsResult) {
  OpenHub();
  ASSERT_TRUE(Tap(keys + "11"));
  const std::string page = hub + "content/ZhuzaiPanel/";
  ASSERT_TRUE(Tap(page + "TogSkip"));
  Tap("Bars/MenuBtn/CombatBtn");
  ::Wait(*server, 40, 2);  // for more than a minute
  OpenHub();
  ASSERT_TRUE(Tap(keys + "11"));
  const int attempts = player.zhuzaiTiaozhanTimes;
  ASSERT_TRUE(Tap(page + "fightBtn"));
  const std::string result = "Dialogs/ZhanDouJieSuanPanel";
  ASSERT_TRUE(Until([&] { return IsShown(result); }));
  EXPECT_NE(TextOf(result + "/Scroll View/#textInfo").find("主宰"), std::string::npos);
  EXPECT_EQ(TextOf(page + "leftTimeText"), fmt::format("剩余挑战次数：{}", attempts - 1));
  // A fight that is skipped must not be recorded as one that the player ran away from.
  for (const std::string& line : Adventure::_instance->LastRecord())
    EXPECT_EQ(line.find("逃跑"), std::string::npos) << line;
  EXPECT_TRUE(Until([&] { return !IsShown(result); }, 0.1f)) << "it closes by itself";
  EXPECT_EQ(Adventure::Manner(), CombatManner::Normal);
  EXPECT_TRUE(IsShown(page));
}

TEST_F(BossesTest, AHelperFindsABossByItsIdAndComesBackToTheSearch) {
  OpenSocial("DramaBtn03");
  const std::string page = "Pages/YuanzhuSerchPanel/";
  const auto search = [&](const std::string& id) {
    toasts.clear();
    stage.Root().At(page + "SerchPanel/InputField").Get<TextField>()->Set(id);
    EXPECT_TRUE(Tap(page + "SerchPanel/serchBtn"));
  };
  // An id consists of two numbers joined by one underscore, the helped player's and the boss's.
  // The entries lack the underscore, the second number, the first number, have a letter or have
  // one part too many.
  for (const char* wrong : {"12", "12_", "_2001", "12_a", "12_2001_3"}) {
    search(wrong);
    EXPECT_TRUE(Hears("输入援助ID格式非法")) << wrong;
  }
  // His own number is recognised before the second part is examined. Otherwise the letter would
  // bring the complaint about the form.
  search(fmt::format("{}_x", player.actorID));
  EXPECT_TRUE(Hears("不能援助自己"));

  ASSERT_TRUE(Tap(page + "SerchPanel/tuijianBtn"));
  ASSERT_TRUE(Until([&] { return IsShown("Pages/TuiJianPanel/list/row(Clone)"); }));
  Wait();
  ASSERT_TRUE(Tap("Pages/TuiJianPanel/list/row(Clone)/Button"));
  ASSERT_TRUE(Tap(page + "SerchPanel/serchBtn"));
  ASSERT_TRUE(Until([&] { return IsShown(page + "boss"); }));
  Wait();
  ASSERT_TRUE(Tap(page + "fightBtn"));
  ASSERT_TRUE(Fought());
  EXPECT_TRUE(Until([&] { return IsShown(page); }, 0.1f));

  // The form is right this time but no such call exists. The failed search must also drop the boss
  // that was fought before, which the next tap proves.
  search("12_2001");
  EXPECT_TRUE(Hears("你输入的援助ID不存在"));
  Wait();
  ASSERT_TRUE(Tap(page + "fightBtn"));
  EXPECT_TRUE(Hears("当前没有可挑战的首领！")) << "the boss that was found before is forgotten";
}

TEST_F(BossesTest, WhomNobodyMayHelpAnyMoreInterruptsNothing) {
  OpenSocial("DramaBtn03");
  // The push describes a boss with hit points left but no more turns for helpers. The refusal must
  // come before the adventure is interrupted, so the manner of combat stays as it was.
  server->PushToAll(TocUpdateYuanZhuBossInfo{
      .info = YuanZhuBossInfo{.actorID = firstPerson, .bossid = 2001, .hp = 5, .leftTimes = 0}});
  const std::string page = "Pages/YuanzhuSerchPanel/";
  ASSERT_TRUE(Until([&] { return IsShown(page + "boss"); }));
  Wait();
  ASSERT_TRUE(stage.pointer.Tap(page + "fightBtn"));
  EXPECT_EQ(Adventure::Manner(), CombatManner::Normal);
  EXPECT_TRUE(Hears("挑战次数不足，无法挑战"));
}

// With no rewarded help left, the fight yields nothing, yet its end must still be reported as won.
// The optional stays empty until the callback has run, so a fight that never reports isn't
// mistaken for a result.
TEST_F(BossesTest, WhoHelpsWithoutARewardHasWonAllTheSame) {
  server->WithEveryoneOnline([](Visit& his) { his.player.props->YuanzhuTimes = 0; });
  std::optional<FightEnd> end;
  Fights::OnYuanZhuBossBtnClick(2001, firstPerson).Then({&main, [&](FightEnd how) { end = how; }});
  ASSERT_TRUE(Until([&] { return end.has_value(); }, 0.5f));
  EXPECT_EQ(*end, FightEnd::Won);
}

TEST_F(BossesTest, WhatIsReadStaysOnItsPageThroughAReconnect) {
  Fights::OnSelfBossBtnClick(3001, 0);
  ASSERT_TRUE(Fought());
  const std::string record = "Dialogs/ZhanDouJiLuPanel/keys/",
                    floors = "Pages/ChallengeSinglePanel/reward/keys/";
  MyLauncher::BaseCreatorShow("ChallengeSinglePanel", 1);
  ASSERT_TRUE(Tap(floors + "#nextBtn"));
  MyLauncher::Show("ZhanDouJiLuPanel");
  ASSERT_TRUE(Tap(record + "nextBtn"));
  // Updates the panels as after a lost connection. Both pages were turned to their second leaf
  // before, and a plain redraw from the start would put them back to the first.
  Panel::UpdateAll();
  Wait();
  EXPECT_EQ(TextOf(record + "page"), "第2页");
  EXPECT_EQ(TextOf(floors + "#indexText"), "第2/20页");
}

// Only a push opens the page of the room boss, and the page of a boss that the player has raised.
TEST_F(BossesTest, PushesOpenThePagesThatNobodyAsksFor) {
  const int now = main.GetCurrentTime();
  server->PushToAll(TocActorWorldBossData{
      .infos = {{.bossID = 9001, .leftHP = 5, .lastChallengeTime = now - 10, .hPTimes = 1}}});
  ASSERT_TRUE(Until([&] { return IsShown("Pages/RoomBossPanel"); }));
  Wait();
  ASSERT_TRUE(Tap("Pages/RoomBossPanel/fightBtn"));
  EXPECT_TRUE(Hears("渡劫正在冷却中！"));
  model.CTosCreateYuanZhuBoss(2002);
  ASSERT_TRUE(Until([&] { return IsShown("Pages/YuanZhupanel"); }));
  EXPECT_EQ(TextOf("Pages/YuanZhupanel/numText"), "0/30");
  // Handing in is asked for by message while the boss is alive, past the page. The server must
  // refuse it.
  model.CTosFinishYuanZhuBoss(2002);
  EXPECT_TRUE(Hears("首领仍然健在"));
}

// The page hides while the fight is watched and returns by itself afterwards. The count of 1/30
// shows that it has been refreshed and isn't the old page with 0/30.
TEST_F(BossesTest, AFightWithHisOwnBossLeadsBackToIt) {
  const std::string page = "Pages/YuanZhupanel/";
  model.CTosCreateYuanZhuBoss(2002);
  ASSERT_TRUE(Until([&] { return IsShown(page + "keys/fightBtn"); }));
  Wait();
  ASSERT_TRUE(Tap(page + "keys/fightBtn"));
  EXPECT_FALSE(IsShown(page));
  ASSERT_TRUE(Fought());
  EXPECT_TRUE(Until([&] { return IsShown(page); }));
  EXPECT_EQ(TextOf(page + "numText"), "1/30");
}

TEST_F(BossesTest, WhoseHelpersHaveKilledHisBossHandsItIn) {
  const std::string page = "Pages/YuanZhupanel/keys/";
  LetHelpersKill(page);
  // A dead boss can't be fought. After this refusal the key for handing it in must be there, and
  // using it closes the page.
  ASSERT_TRUE(Tap(page + "fightBtn"));
  EXPECT_TRUE(Hears("首领已经死亡"));
  ASSERT_TRUE(Until([&] { return IsShown(page + "tijiaoBtn"); }));
  Wait();
  ASSERT_TRUE(Tap(page + "tijiaoBtn"));
  EXPECT_TRUE(Until([&] { return !IsShown(page); }));
}

TEST_F(BossesTest, HisBossIsSeenAsItIsAfterALostAnswer) {
  const std::string page = "Pages/YuanZhupanel/keys/";
  LetHelpersKill(page);
  // The connection breaks after the helpers are done, so the new login has to bring the boss's
  // death with it. The second loss below does the same for the handing in.
  LoseAnswer();
  ASSERT_TRUE(Until([&] { return IsShown(page + "tijiaoBtn"); })) << "its helpers have killed it";
  Wait();
  LoseAnswerTo(page + "tijiaoBtn");
  EXPECT_TRUE(Until([&] { return !IsShown(page); })) << "it was handed in";
}

TEST_F(BossesTest, WhatABossGaveUnheardIsTold) {
  // Waits for the dialog that tells the result late, closes it and returns the first line, which
  // names the fight. It must be closed here, or the next call could read the old one.
  const auto told = [&] {
    later += 5;
    const std::string result = "Dialogs/ZhanDouJieSuanPanel/";
    EXPECT_TRUE(Until([&] { return IsShown(result); }));
    Wait();
    const std::string text = TextOf(result + "Scroll View/#textInfo");
    EXPECT_TRUE(Tap(result + "#BtnLeave"));
    return text.substr(0, text.find('\n'));
  };
  OpenHub();
  ASSERT_TRUE(Tap(keys + "07"));
  LoseAnswerTo(hub + "content/SelfBossPanel/keys/atkBtn");
  EXPECT_EQ(told(), "挑战黑风老妖");
  // The second fight is for somebody else's boss and is sent by message. The text must name it as
  // help, so the server has to remember what kind of fight went unheard.
  model.CTosFightYuanZhuBoss(firstPerson, 2001, 0);
  LoseAnswer();
  EXPECT_EQ(told(), "挑战求援·妖狐");
  EXPECT_TRUE(errors.empty()) << errors.front();
}

TEST_F(BossesTest, BossesOfFestivalsAreFoughtWithAndWithoutWatching) {
  const std::string result = "Dialogs/ZhanDouJieSuanPanel";
  struct Festival {
    int boss;
    std::string page, skip, attack;
  };
  // The two pages work alike but name their keys differently, so a row holds the paths. The
  // skipped fight comes first, then an attack that is too early, and 30 seconds later a fight that
  // is watched.
  for (const auto& [boss, page, skip, attack] :
       {Festival{8001, "Pages/TianGouPanel/", "TogSkip", "fightBtn"},
        Festival{18001, "Pages/DaXueGuaiPanel/", "#TogSkip", "#atkBtn"}}) {
    SCOPED_TRACE(boss);
    model.CTosActorWorldBossData({boss});
    // The page is captured through an initializer, because not every compiler lets a lambda
    // capture a structured binding directly.
    ASSERT_TRUE(Until([&, &page = page] { return IsShown(page); }));
    Wait();
    if (boss == 18001) Tap(page + skip);  // for the other boss, skipping is on from the start
    ASSERT_TRUE(Tap(page + attack));
    ASSERT_TRUE(Until([&] { return IsShown(result); }));
    EXPECT_TRUE(Until([&] { return !IsShown(result); }, 0.1f));
    ASSERT_TRUE(Tap(page + attack));
    EXPECT_TRUE(Hears("挑战正在冷却中！"));
    LetPass(30);
    // Turns the skipping off again. Without this tap the second fight would end in the dialog once
    // more and the page would stay.
    ASSERT_TRUE(Tap(page + skip));
    ASSERT_TRUE(Tap(page + attack));
    EXPECT_FALSE(IsShown(page)) << "the page makes room for the fight";
    ASSERT_TRUE(Fought());
  }
  // What he did to the dog counts for its reward, whatever stage it has come to.
  model.CTosActorWorldBossData({8001});
  ASSERT_TRUE(Until([&] { return IsShown("Pages/TianGouPanel"); }));
  Wait();
  ASSERT_TRUE(Tap("Pages/TianGouPanel/rewardBg/rewards/reward01"));
  EXPECT_TRUE(Hears("领奖成功"));
  LetPass(24 * 3600);  // an open page then shows the next dog
  EXPECT_TRUE(
      Until([&] { return TextOf("Pages/TianGouPanel/rewardBg/infoText") == "我的伤害:0"; }));
}

// Both pages show the monster for the player's level, which other players have already hit.
TEST_F(BossesTest, TheMonsterOfSnowIsTheSameOnBothPages) {
  constexpr int ofHisLevel = 18002;
  model.CTosMiaoHuiOP(ShowSnowmen, {0});
  ASSERT_TRUE(Until([&] { return IsShown("Pages/XueRenPanel"); }));
  const std::string left = TextOf("Pages/XueRenPanel/#hpSlider/#hpText");
  model.CTosActorWorldBossData({ofHisLevel});
  ASSERT_TRUE(Until([&] { return IsShown("Pages/DaXueGuaiPanel"); }));
  EXPECT_EQ(TextOf("Pages/DaXueGuaiPanel/HpInfoBg/BossCard/hpText"), left);
  // A player who keeps the page of the snowmen open sees that the next monster has all its hit
  // points.
  MyLauncher::HideUi("DaXueGuaiPanel");
  // 18:20 in China is 10:20 UTC, that is 37200 seconds after midnight. From 12:00 UTC the line
  // below waits (37200 - 43200 + 86400) % 86400 = 80400 seconds, up to 10:20 of the next day.
  constexpr int day = 24 * 3600, evening = 10 * 3600 + 20 * 60;  // in China
  LetPass((evening - main.GetCurrentTime() % day + day) % day);
  Wait();
  // Read at 18:20, while the old monster still stands there. Eleven minutes later, at 18:31, the
  // text on the open page must be a different one.
  const std::string last = TextOf("Pages/XueRenPanel/#hpSlider/#hpText");
  LetPass(11 * 60);
  Notifier::Notify(PlayerChange::Bag);  // as after each fight
  EXPECT_TRUE(Until([&] { return TextOf("Pages/XueRenPanel/#hpSlider/#hpText") != last; }));
}

class BossRulesTest : public GameTest {};

// The tiers lie at 0.2, 0.5 and 1 percent of the full hit points. Of 1000000, a damage of 5000 is
// 0.5 percent, so it reaches the first two and not the third. The first is marked as claimed, but
// this shows only once its tier is reached.
TEST_F(BossRulesTest, ARewardIsForAShareOfAllHitPoints) {
  BossInfo info{.bossID = 3004, .hPTimes = 1, .rewardStatus = {1, 0, 0}};
  const int64_t full = FullHpOf(info);
  struct Case {
    int64_t damage;
    const char* states[3];
  };
  for (const auto& [damage, states] :
       std::vector<Case>{{0, {"未达成", "未达成", "未达成"}},
                         {full / 200, {"已领取", "可领取", "未达成"}},
                         {full, {"已领取", "可领取", "可领取"}}}) {
    info.mydamage = damage;
    const DamageTiers tiers(info, {0.002f, 0.005f, 0.01f});
    for (int tier = 0; tier < 3; ++tier)
      EXPECT_NE(tiers.StateOf(tier).find(states[tier]), std::string::npos) << damage << ' ' << tier;
  }
}

TEST_F(BossRulesTest, ACoupleFindsItsBossesByTheirLevels) {
  // Builds by hand the children that the test sets up for the row, and adds the component after
  // them.
  SceneObject& row = stage.Root().Make("row");
  const Text& name = row.Make("texts").Make("label").GetOrAdd<Text>();
  const SceneObject& killed = row.Make("killTips");
  row.Make("chosen");
  auto& couples = row.Add<SelfFuQiBossMenuToggleItemUI>();
  const BossData boss{.name = "比翼妖", .lv = 60, .jingJieLv = 20};
  couples.SetInfo(boss, {.bossLeftHp = 1}, true);
  // The name must carry lv and not jingJieLv, so the two are given different values, 60 and 20.
  EXPECT_EQ(name.Get(), "60级 比翼妖");
  EXPECT_FALSE(killed.IsActive());
  couples.SetInfo(boss, {.bossLeftHp = 0}, true);
  EXPECT_TRUE(killed.IsActive());
}

TEST_F(BossRulesTest, ARodThatWantsToBeReeledInPulses) {
  // Makes the spare pages known before one of them is shown.
  RegisterSpare();
  MyLauncher::BaseCreatorShow("DiaoYuTaiPanel");
  const SceneObject& rod = stage.Root().At("Pages/DiaoYuTaiPanel/#ganBtn");
  MyLauncher::GetBaseUI("DiaoYuTaiPanel")->Object().Get<DiaoYuTaiPanel>()->SetShouGanAnimation();
  // The rod shrinks to 0.8 and grows again. The second round shows that the movement repeats and
  // doesn't stop after one pulse.
  for (int round = 0; round < 2; ++round) {
    Settle(1);
    EXPECT_FLOAT_EQ(rod.Scale(), 0.8f);
    Settle(1);
    EXPECT_GT(rod.Scale(), 0.8f);
  }
}

using BossesServer = ServerTest;

// The longer a demon lives, the more damage it takes from each hit. A player who falls before he
// strikes has done it no harm.
TEST_F(BossesServer, TheStepsOfAFightAddUpToItsDamage) {
  int userID = 0;
  for (const Progress progress : {Progress::Beginner, Progress::End}) {
    SCOPED_TRACE(int(progress));
    // The id is copied out within the statement, because the answers of Enter are a temporary and
    // end with it. A new userID for each round keeps the two players apart.
    const int32_t actorID = Find<TocEnterGame>(Enter(++userID, progress))->Info->ActorID;
    server.WithPlayer(actorID, [=, this](Visit& visit) {
      const BossData& demon = BossOf(server, 3005);
      // The bonus is 0.5 percent of the full hit points, 5000 of 1000000. The weak player must not
      // get beyond it, while the strong one must add damage of his own.
      const int64_t full = FullHp(server, demon), bonus = full / 200;
      const BossFight fight =
          AttackBoss(visit, demon, full, {.damageFactor = 5, .extraDamage = bonus});
      int64_t told = 0;
      float left = float(full);
      // Places up to 3 are the player's side. Steps that hit him are skipped, the hits of his side
      // are added up, and the last hit points reported for the demon are kept.
      for (const auto& step : fight.record.infos) {
        if (step.dPos <= 3) continue;
        if (step.sPos <= 3) told += std::llround(step.dHPdamged);
        left = step.dHp;
      }
      EXPECT_EQ(fight.damage > bonus, progress == Progress::End);
      // When the demon falls, the damage counts as its full hit points, however much the last hits
      // would have done beyond that. The tolerance of a thousandth covers the rounding of the
      // single steps.
      EXPECT_NEAR(double(fight.damage), double(fight.record.IsSuccess ? full : told),
                  double(full) / 1000);
      EXPECT_NEAR(left, float(full - fight.damage), float(full) / 1000);
    });
  }
}

// The next dog has more hit points, so the same damage is a smaller share of them.
TEST_F(BossesServer, WhatADogOwesIsSentBeforeItGrows) {
  constexpr int32_t dog = 8001;
  time_t clock = DateTime{2026, 12, 24, 11}.Seconds();  // in China, an hour after the dog came
  server.now = [&] { return clock; };
  Enter(1, Progress::End);
  // Asks the server anew at each call and returns a copy, as the answers are gone when the lambda
  // ends.
  const auto state = [&] {
    const auto answers = Answers(TosActorWorldBossData{.bossIDs = {dog}});
    return Find<TocActorWorldBossData>(answers)->infos.at(0);
  };
  bool hasMail = false;
  // Attacks once a minute until the dog's id changes, at most 50 times. hasMail is overwritten in
  // each round, so it ends up telling about the attack that felled the dog.
  for (int attacks = 0; attacks < 50 && state().bossID == dog; ++attacks, clock += 60)
    hasMail = Find<TocActorMailData>(Answers(TosChallengeBoss{.bossID = dog}));
  EXPECT_EQ(state().bossID, dog + 1);
  // The new dog starts with its rewards marked as claimed. What the old one still owed has come by
  // mail, so it can't be fetched a second time at the new dog's page.
  EXPECT_EQ(state().rewardStatus, (std::vector<uint8_t>{1, 1, 1}));
  EXPECT_TRUE(hasMail);
}

// Otherwise a player who is strong enough to fell the boss at once would be paid for that again and
// again.
TEST_F(BossesServer, ABossThatIsProtectedFallsToNobody) {
  constexpr int32_t dog = 8001;
  time_t clock = DateTime{2026, 12, 24, 10, 1}.Seconds();  // in China, a minute after the dog came
  server.now = [&] { return clock; };
  Enter(1, Progress::End);
  // The first attack comes at 10:01 and the second 600 seconds later, at 10:11. The player wins
  // the fight both times, but the part with the rewards reports success only when the protection
  // is over.
  for (const bool isOver : {false, true}) {
    const auto answers = Answers(TosChallengeBoss{.bossID = dog});
    // Refers into answers, which therefore has to be a named variable that lives to the end of the
    // round.
    const TocChallengeBoss& fight = *Find<TocChallengeBoss>(answers);
    EXPECT_TRUE(fight.fightInfos->IsSuccess);
    EXPECT_EQ(fight.fightRewards->IsSuccess, isOver);
    clock += 600;
  }
}

}  // namespace
