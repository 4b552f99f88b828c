/*
 * Plays the game over a connection with late or lost replies and checks what the player sees
 * meanwhile. Typically a test sends a request by a tap or through model, runs a short frame so
 * that the reply is still under way, does something else, and then lets the replies come with
 * Wait. A page that was asked for must not open over something the player has chosen since, and
 * the sign must come and go with its request. The last two tests lose an answer altogether and
 * check that the player still learns the outcome.
 */
#include <SDL.h>

#include "aging.h"
#include "config/skill.h"
#include "config/story.h"
#include "features/guide/YinDaoDramaPanel.h"
#include "ingame.h"
#include "player/CharacterData.h"
#include "protocol/all.h"

using namespace GameServerMessage;

namespace {

const std::string sign = "Notices/AwaitedLabel";

// What a player sees on a slow connection.
class SlowTest : public InGameTest {
 protected:
  SlowTest() : InGameTest(Progress::End) {}

  // Taps the entry of a boss, whose page opens with the reply.
  void AskForBoss() {
    Tap("Bars/MenuBtn/HomeBtn");
    ASSERT_TRUE(Tap("Pages/HomePanel/Bg_Button/List/DoufaBtn"));
    ASSERT_TRUE(stage.pointer.Tap(
        "Pages/DoufaPanel/menuPanel/DramaScrollView/Viewport/Content/DramaBtn02"));
    // One frame of 0.05 s leaves the reply outstanding, so callers can act before the page opens.
    stage.Frame(0.05f);
  }
};

TEST_F(SlowTest, ALateReplyLeadsNobodyAway) {
  AskForBoss();
  ASSERT_TRUE(Tap("Bars/MenuBtn/PackageBtn"));
  Wait();
  EXPECT_TRUE(IsShown("Pages/InventoryUI"));
  EXPECT_FALSE(IsShown("Pages/WorldBossPanel"));

  // The refusal of this request arrives while the boss is being asked for; it must not upset the
  // check that keeps his late page closed.
  model.CTosOpTask(-1, VQTASKOPTYPE_REWARD);
  AskForBoss();
  ASSERT_TRUE(Tap("Bars/MenuBtn/PackageBtn"));
  Wait();
  EXPECT_FALSE(IsShown("Pages/WorldBossPanel")) << "although an earlier request was refused";

  // Two requests for the same page are now under way, with the bag opened between them. The player
  // is back where he asked, so the page may open.
  AskForBoss();
  ASSERT_TRUE(Tap("Bars/MenuBtn/PackageBtn"));
  AskForBoss();
  Wait();
  EXPECT_TRUE(IsShown("Pages/WorldBossPanel")) << "he is there again";

  AskForBoss();
  YinDaoDramaPanel::Instance().Say(tables->dialogData[2], {});
  Wait();
  EXPECT_TRUE(IsShown("Pages/WorldBossPanel"))
      << "a tutorial that has just begun doesn't keep the page from opening";
}

TEST_F(SlowTest, APageOpensAfterAReportWasClosed) {
  AskForBoss();
  // Handed straight to the model, this report overtakes the reply about the boss and opens a
  // dialog in between. Closing that dialog doesn't count as going elsewhere.
  model.DoMessage({.sub = envelopeOf<TocQuickFight>.sub,
                   .schema = &TocQuickFight::schema,
                   .message = std::make_shared<TocQuickFight>()});
  ASSERT_TRUE(Tap("Dialogs/LixianPanel/sureBtn"));
  Wait();
  EXPECT_TRUE(IsShown("Pages/WorldBossPanel"));
}

TEST_F(SlowTest, NoPageOpensBelowADialog) {
  MyLauncher::Show("WorldMapPanel");
  Settle();
  const std::string places = "Pages/WorldMapPanel/view/map/castles/";
  ASSERT_TRUE(stage.pointer.Tap(places + "16")) << "a ruin, whose teams are asked for";
  stage.Frame(0.05f);
  ASSERT_TRUE(Tap(places + "1")) << "a town";
  Wait();
  EXPECT_TRUE(IsShown("Dialogs/MapNpcPanel"));
  EXPECT_FALSE(IsShown("Pages/YiJiDuiwuListPanel"));
}

// After a lost connection the open pages ask again by themselves.
TEST_F(SlowTest, APageThatAskedAgainStaysClosed) {
  Tap("Bars/MenuBtn/HomeBtn");
  ASSERT_TRUE(Tap("Pages/HomePanel/Bg_Button/List/DoufaBtn"));
  ASSERT_TRUE(Tap("Pages/DoufaPanel/menuPanel/DramaScrollView/Viewport/Content/DramaBtn09"));
  Wait();
  ASSERT_TRUE(IsShown("Pages/ZhuoGuiPanel"));
  // Makes the open pages ask the server again, so a reply for this one is under way when the
  // player leaves it. It must not bring the page back.
  Panel::UpdateAll();
  stage.Frame(0.05f);
  ASSERT_TRUE(Tap("Bars/MenuBtn/PackageBtn"));
  Wait();
  EXPECT_TRUE(IsShown("Pages/InventoryUI"));
  EXPECT_FALSE(IsShown("Pages/ZhuoGuiPanel"));

  model.CTosCreateYuanZhuBoss(2002);  // the server tells of the boss before it replies
  stage.Frame(0.05f);
  ASSERT_TRUE(Tap("Bars/MenuBtn/CharBtn"));
  Wait();
  EXPECT_FALSE(IsShown("Pages/YuanZhupanel"));
}

TEST_F(SlowTest, APlayerWhoWaitsSeesIt) {
  AskForBoss();
  // AskForBoss has run 0.05 s, so the two frames of 0.5 s bring the wait to 0.55 s and then 1.05
  // s. The sign must appear between these times, which keeps it from flashing at quick replies.
  stage.Frame(0.5f);
  EXPECT_FALSE(IsShown(sign));
  stage.Frame(0.5f);
  EXPECT_TRUE(IsShown(sign));
  ASSERT_TRUE(Tap("Bars/MenuBtn/PackageBtn")) << "he can do something else meanwhile";
  Wait();
  Settle();
  EXPECT_FALSE(IsShown(sign));

  MyLauncher::Show("VolumnPanel");
  ASSERT_TRUE(stage.pointer.Tap("Dialogs/VolumnPanel/closeBtn"));
  stage.Frame(1);
  EXPECT_FALSE(IsShown(sign)) << "the settings are sent in the background";
}

TEST_F(SlowTest, EachRequestOfASeriesIsWaitedFor) {
  MyLauncher::Show("YaoYuanPanel");
  ASSERT_TRUE(Tap("Pages/YaoYuanPanel/listBtn/addSpeedBtn"));
  ASSERT_TRUE(stage.pointer.Tap("Questions/SureDialoguePanel/keys/sureBtn"));
  // Stops at the reply for the first plot, when the second is still being waited for. Settle then
  // gives the sign time to appear.
  ASSERT_TRUE(Until([&] { return player.YaoYuanAddSpeedTimes == 1; }));
  Settle(1);
  EXPECT_TRUE(IsShown(sign)) << "for the second plot";
}

// The server has no reply to this request. It only tells what has changed.
TEST_F(SlowTest, ASecondTapDoesNotUndoTheFirst) {
  const auto first = [&] { return player.character01->posSkillItemDic.at(0)->localSkillId; };
  const int before = first();
  // Both requests leave before the server has told of a change. If both swapped, the first place
  // would hold its old skill again and after would equal before, so the second must have no
  // effect.
  for (int taps = 0; taps < 2; ++taps) model.CTosSkillSwapPos(player.character01->index, 1, 0);
  Wait();
  const int after = first();
  EXPECT_NE(after, before);
  model.CTosSkillSwapPos(player.character01->index, 1, 0);
  Wait();
  EXPECT_EQ(first(), before) << "later he can do it again";
}

// Room in the bag and in the garden costs more with each purchase.
TEST_F(SlowTest, NoQuestionNamesAnOldPrice) {
  const std::string sure = "Questions/SureDialoguePanel/keys/sureBtn";
  player.inventoryNumMax = 48;
  for (const std::string more :
       {"InventoryUI/keys/kuochongBtn", "YaoYuanPanel/listBtn/extendBtn"}) {
    // The part before the first slash names the page: "InventoryUI/keys/kuochongBtn" gives
    // "InventoryUI".
    MyLauncher::Show(more.substr(0, more.find('/')));
    ASSERT_TRUE(Tap("Pages/" + more));
    ASSERT_TRUE(stage.pointer.Tap(sure));
    stage.Frame(0.05f);
    ASSERT_TRUE(Tap("Pages/" + more));
    EXPECT_FALSE(IsShown(sure)) << "the first purchase still waits for its reply";
  }
}

TEST_F(SlowTest, NobodyWaitsForARequestThatChangesNothing) {
  const TosCharEquips takeOff{.charIndex = player.character01->index, .pos = {VQEQUIPTYPE_WEAPON}};
  // The first round takes the weapon off; in the second the place is already empty, so nothing
  // changes and the sign must end all the same.
  for (int times = 0; times < 2; ++times) {
    model.Send(takeOff).ShowSign();
    Wait();
  }
  Settle(1);
  EXPECT_FALSE(IsShown(sign));
}

// The stand-in server has no reply to this request, but another server may have one.
TEST_F(SlowTest, AReplyToAChangeOfGearEndsTheWait) {
  const int wearer = player.character01->index;
  model.ForgetRequests();  // so that this one is the first
  model.Send(TosCharEquip{.charIndex = wearer}).ShowSign();
  TocCharEquip reply;
  reply.charIndex = wearer;
  model.DoMessage({.sub = envelopeOf<TocCharEquip>.sub,
                   .schema = &TocCharEquip::schema,
                   .message = std::make_shared<TocCharEquip>(reply)});
  Settle(1);
  EXPECT_FALSE(IsShown(sign));
}

TEST_F(SlowTest, ARankingIsNotShownUnderAnotherTab) {
  const std::string ranking = "Dialogs/PaihangPanel/";
  const auto rows = [&] {
    return std::ranges::count_if(stage.Root().At(ranking + "list").Children(),
                                 &SceneObject::IsActive);
  };
  MyLauncher::Show("PaihangPanel");
  Wait();
  ASSERT_TRUE(stage.pointer.Tap(ranking + "menuBtnList/btn02"));
  // The old rows stay for the first 0.1 s and are gone by 0.6 s, so with a slow reply they don't
  // stand under the wrong tab for long.
  stage.Frame(0.1f);
  EXPECT_GT(rows(), 0) << "if the reply is quick, the list doesn't flash";
  stage.Frame(0.5f);
  EXPECT_EQ(rows(), 0);
  Wait();
  EXPECT_GT(rows(), 0);

  // The profile of a player in the ranking doesn't open after the ranking was closed.
  const auto buttons = stage.Root().At(ranking + "list").AllBelow<TouchArea>();
  const auto view = std::ranges::find_if(buttons, [](const TouchArea* button) {
    return button->Object().Name() == "key1" && button->Object().IsActiveInTree();
  });
  ASSERT_NE(view, buttons.end());
  (*view)->tapped.Fire();
  ASSERT_TRUE(Tap(ranking + "backBtn"));
  Wait();
  EXPECT_FALSE(IsShown("Dialogs/ChakanInfoPanel"));
}

TEST_F(AgingTest, GiftsAreToldAlsoAfterALostConnection) {
  Enter(Progress::End);
  const struct {
    const char *page, *button, *toast;
  } gifts[] = {{"YaoYuanPanel", "Pages/YaoYuanPanel/listBtn/getBtn", "一键收获成功"},
               {"EmailPanel", "Dialogs/EmailPanel/timesGetBtn", "获得通灵券x3"},
               {"MenPaiFengLuPanel", "Pages/MenPaiFengLuPanel/prodeBtn", "领取俸禄成功！"}};
  for (const auto& [page, button, toast] : gifts) {
    MyLauncher::Show(page);
    LoseAnswerTo(button);
    LetPass(3);
    EXPECT_TRUE(Hears(toast));
  }
}

// If the dialog stayed open, he would be told that his new name is taken, and pay for another one.
TEST_F(AgingTest, TheReturnKeySendsADialogAsItsButtonDoes) {
  Enter(Progress::End);
  ASSERT_TRUE(Until([] { return Adventure::_instance->Now() == Adventure::Stage::Searching; }));
  MyLauncher::Show("ChangeName");
  ASSERT_TRUE(stage.pointer.Tap("Dialogs/ChangeName/InputField"));
  stage.pointer.Type("林远");
  SDL_Event event{};
  event.type = SDL_KEYDOWN;
  event.key.keysym.sym = SDLK_RETURN;
  stage.pointer.Handle(event);
  // Twenty frames of 0.05 s make one second, time enough for the sign. Only then is the answer
  // lost, so the new name must become known in another way.
  for (int frame = 0; frame < 20; ++frame) stage.Frame(0.05f);
  EXPECT_TRUE(IsShown(sign)) << "he sees that he waits";
  LoseAnswer();
  EXPECT_EQ(player.playerName, "林远");
  EXPECT_FALSE(IsShown("Dialogs/ChangeName"));
  EXPECT_TRUE(WasTold("连接中断，请查看结果后再操作"));
}

}  // namespace
