/*
 * Plays the tutorials by tapping objects at their scene paths and checking which panels show and
 * which lessons count as done. A lesson is still due while its bTrue flag in stepBtrue() is false,
 * so the tests pick lessons by writing these flags before they start the guide. The first two
 * tests begin with an advanced player and set his guide back, the others log in a beginner whose
 * level and map decide what may open.
 */
#include "config/guide.h"

#include "config/boss.h"
#include "config/equipmentrows.h"
#include "config/story.h"
#include "features/combat/LixianPanel.h"
#include "features/guide/CanvasYinDao.h"
#include "guided.h"
#include "ingame.h"
#include "player/CharacterData.h"
#include "protocol/partner.h"

namespace {

class GuideTest : public InGameTest {
 protected:
  GuideTest() : InGameTest(Progress::End) {}
};

// Shows a guide whose three steps all point at the middle of the screen.
TEST_F(GuideTest, TheSpotlightPassesTapsOnAndGoesOn) {
  constexpr int guide = 2, firstStep = 22, steps = 3;
  struct Lesson : Component {
    Button key{this, "key", [this] { ++taps; }, "练剑"};
    int taps = 0;
  };
  // Lesson binds its button to the child "key", so that child is made before the component is
  // added.
  SceneObject& page = MyUiManger::LayerObject(Layer::Page).Make("lesson");
  page.Make("key").SetPlacement({.size = {90, 60}});
  const Lesson& lesson = page.Add<Lesson>();
  const auto tap = [this](Vec2 at) {
    stage.pointer.Press(at);
    stage.pointer.Release();
    Settle(1);
  };
  const std::string spotlight = "Notices/CanvasYinDao";
  // Cleared first, so that the wait after the last tap passes only if finishing the guide has set
  // it.
  player.stepBtrue().at(guide)->bTrue = false;
  CanvasYinDao::Instance().guide->Show(firstStep, guide);
  Settle(2);
  stage.SavePicture("out/spotlight.png");

  // A place away from the key. If this tap reached the key after all, the count in the first round
  // below would be 2 instead of 1.
  tap({60, 400});
  EXPECT_TRUE(IsShown(spotlight)) << "only the lit place can be tapped";
  // A reward panel that is asked to show during the spotlight has to stay closed, or it would
  // cover the place to tap.
  LixianPanel::Instance().Show(GameServerMessage::TocLeaveReward{.mapID = 1001});
  EXPECT_FALSE(LixianPanel::Instance().IsShown());

  // Each tap must both press the key beneath and take the guide one step on: the spotlight is
  // still there before taps 1, 2 and 3 and gone after the third.
  for (int i = 1; i <= steps; ++i) {
    ASSERT_TRUE(IsShown(spotlight));
    tap(lesson.key.Object().ScreenRect().Center());
    EXPECT_EQ(lesson.taps, i);
  }
  EXPECT_FALSE(IsShown(spotlight));
  EXPECT_TRUE(Until([&] { return player.stepBtrue().at(guide)->bTrue; }));

  CanvasYinDao::Instance().guide->Show(firstStep, guide);
  Settle();
  EXPECT_TRUE(Tap(spotlight + "/skipBtn"));
  EXPECT_FALSE(IsShown(spotlight));
}

TEST_F(GuideTest, ANewcomerIsLedToHisFirstBoss) {
  player.zhiyinStep = ZhiYinStep::StepNone;
  player.CheckZhiyin();
  Settle();
  stage.SavePicture("out/newcomer.png");
  ASSERT_TRUE(Tap("Dialogs/XinShouYinDaoPanel/SureBtn"));
  stage.SavePicture("out/newcomer2.png");
  ASSERT_TRUE(Tap("Dialogs/ZhiYinPanel/step01/bg/fightBossBtn"));
  EXPECT_FALSE(IsShown("Dialogs/ZhiYinPanel"));

  // The step is set by hand in place of a won fight. Step03 shows the object named step02, whose
  // button moves on to Step04.
  player.zhiyinStep = ZhiYinStep::Step03;
  player.CheckZhiyin();
  Settle();
  ASSERT_TRUE(Tap("Dialogs/ZhiYinPanel/step02/bg/Button"));
  EXPECT_EQ(player.zhiyinStep, ZhiYinStep::Step04);
}

TEST_F(GuidedTest, DungeonsOpenOnceOneLetsHimIn) {
  // He starts one level below what dungeon 1001 asks for, so a single level-up makes the
  // difference.
  const int level = tables->fubendata[1001].lv;
  Enter(Progress::Beginner, [=](Player& player) {
    player.props->MaxMapID = 1004;
    player.chars[0].mainData->lv = level - 1;
    player.role->CreateTime = player.props->ActorCreateTime = 2'000'000'000;  // he is new
  });
  for (const auto& [id, guide] : player.stepBtrue()) guide->bTrue = true;
  YinDaoDramaManagers::_instance->EnterYinDao();
  const std::string key = "Pages/HomePanel/Bg_Button/List/FubenBtn", page = "Pages/FubenPanel/";
  // The tap itself succeeds, but the page must stay closed at this level.
  ASSERT_TRUE(Tap("Bars/MenuBtn/HomeBtn") && Tap(key));
  EXPECT_FALSE(IsShown(page));
  server->WithEveryoneOnline([](Visit& visit) {
    auto& hero = visit.MainCharacter();
    // Exactly the experience that his level needs, so he rises from level - 1 to level. The client
    // made no request for this and learns it from the push, hence the wait below.
    hero.mainData->exp = visit.server.tables.upGradeData[hero.mainData->lv].upExp;
    visit.LevelUpAndPush(hero);
  });
  ASSERT_TRUE(Until([&] { return player.character01->lv == level; }));
  Wait();
  ASSERT_TRUE(Tap(key));
  const std::string card = RowWith(page + "list", "nameText", "藏经洞");
  ASSERT_TRUE(Tap(card + "HardChooseToggle/Toggle01"));
  EXPECT_EQ(stage.Root().At(card + "keys/fightBtn").Alpha(), 1);
}

// The hint above the home button moves away, because it would cover the input of the chat.
TEST_F(GuidedTest, WhatHeWritesStaysInSight) {
  constexpr int furnace = 14;
  EnterWithGuide(furnace);
  const std::string combat = "Ground/CombatPanel/CombatInfoBg/";
  ASSERT_TRUE(Tap("Bars/MenuBtn/CombatBtn") && Tap(combat + "menuBtnList/chatInfoBtn") &&
              Tap(combat + "ChatBg/changeBtn"));
  for (int i = 0; i < 10; ++i) stage.Frame(0.1f);  // it looks for room now and then
  const std::string input = combat + "ChatShow/ChatBox/chatInput/InputField";
  const Rect hint = stage.Root().At("Notices/TipsYinDaoPanel/bg").ScreenRect();
  // Without this check, a hint that had vanished would pass the overlap test too.
  EXPECT_TRUE(IsShown("Notices/TipsYinDaoPanel/bg"));
  EXPECT_FALSE(hint.Overlaps(stage.Root().At(input).ScreenRect()));

  // The next lesson waits until he has written.
  constexpr int challenges = 41;
  const std::string lesson = "Details/YinDaoDramaPanel";
  ASSERT_TRUE(Tap(input));
  // EnterWithGuide() marked each lesson but the furnace as done, so this one has to be made due
  // again before it is registered.
  player.stepBtrue().at(challenges)->bTrue = false;
  YinDaoDramaManagers::_instance->RegisterDramaManager(challenges);
  Wait();
  EXPECT_FALSE(IsShown(lesson));
  // Leaving the chat ends the writing, which lets the waiting lesson appear.
  ASSERT_TRUE(Tap("Bars/MenuBtn/CombatBtn"));
  EXPECT_TRUE(Until([&] { return IsShown(lesson); }));
}

// A player who was away for a night may have reached the level for dungeons, but not yet the map
// that unlocks the home page, where they are. The guide must not send him there.
TEST_F(GuidedTest, NobodyIsSentWhereHeMayNotGoYet) {
  Enter(Progress::Beginner, [](Player& player) {
    player.chars[0].mainData->lv = 16;
    player.role->CreateTime = player.props->ActorCreateTime = 2'000'000'000;  // he is new
  });
  constexpr int boss = 3, home = 9, dungeons = 40;
  for (const auto& [id, guide] : player.stepBtrue())
    guide->bTrue = id != boss && id != home && id != dungeons;
  YinDaoDramaManagers::_instance->EnterYinDao();
  Wait();
  const std::string box = "Details/YinDaoDramaPanel/";
  // The words are read between the two taps: before the first the line may be incomplete, and the
  // second dismisses it.
  const auto listen = [&] {
    EXPECT_TRUE(Until([&] { return IsShown(box); }));  // it waits while he sees a victory
    EXPECT_TRUE(Tap(box + "nextBtn"));                 // shows the whole line at once
    const std::string words = TextOf(box + "bg01/dramaText");
    Tap(box + "nextBtn");
    return words;
  };
  constexpr int ofTheBoss = 8, ofHome = 7, ofDungeons = 9;
  EXPECT_EQ(listen(), tables->dialogData[ofTheBoss].words);
  // The lessons for home and dungeons are still due, but his map holds back the first and the
  // closed home page the second.
  EXPECT_FALSE(IsShown(box));

  player.maxMapID = 1002;
  Wait();
  EXPECT_EQ(listen(), tables->dialogData[ofHome].words);
  EXPECT_FALSE(IsShown(box));
  ASSERT_TRUE(Tap("Bars/MenuBtn/HomeBtn"));
  EXPECT_EQ(listen(), tables->dialogData[ofDungeons].words);
}

}  // namespace
