/*
 * Checks the windows that appear above the game: questions, typed confirmations, toasts, the
 * overlays for waiting, notices and the progress bar. Most tests open several at once and look at
 * which one is on top, which answers arrive and in what order. Answers are collected as text in
 * the asker or in one shared string, so a missing, doubled or misplaced answer shows up in a
 * single comparison. Time passes by stage frames, since delays decide whether a tap counts and how
 * long a text stays.
 */
#include "core/MessageManger.h"
#include "core/WaitServerDataRet.h"
#include "core/changes.h"
#include "login/WebViewHelper.h"
#include "stage.h"
#include "ui/CommonDutiaoManager.h"
#include "ui/SureDealPanel.h"
#include "ui/SureDialoguePanel.h"
#include "ui/TipsTanKuangPanel.h"

namespace {

class DialogTest : public StageTest {
 protected:
  bool TapSure() { return Tap("Questions/SureDialoguePanel/keys/sureBtn"); }
  bool TapCancel() { return Tap("Questions/SureDialoguePanel/keys/cancleBtn"); }
  // An empty title means that no question is open, so the tests can check both with one
  // comparison.
  std::string Title() {
    return IsShown("Questions/SureDialoguePanel")
               ? stage.Root().At("Questions/SureDialoguePanel/inventoryName").Get<Text>()->Get()
               : "";
  }

  // Asks the questions and keeps their answers. Its callbacks name it as their owner, so they end
  // when its object is destroyed.
  struct Asker : Component {
    Callback<> Note(std::string what) {
      return {this, [this, what = std::move(what)] { done += what; }};
    }
    std::string done;
  };
  Asker& asker = stage.Root().Make("asker").Add<Asker>();
};

// Global because handlers registered under a name have no owner and may outlast a test, so they
// mustn't hold on to the fixture. Each test that uses it clears it first.
std::string answered;

TEST_F(DialogTest, AnInvitationWaitsAndAnActionKeepsWhatItIsAbout) {
  answered.clear();
  SureDialoguePanel::AddAction("sell", [](const Question& about) {
    answered += fmt::format("sell{} ", about.parama);
    // The result says whether the action worked; false keeps the question open. The second sale is
    // asked without a parama, which is then 0, and so it fails.
    return about.parama > 0;
  });
  SureDialoguePanel::AddInvitation(
      "marry", [](const Question&) { return answered += "marry ", true; },
      [](const Question& about) { answered += fmt::format("no{} ", about.parama); });

  SureDialoguePanel::Show("卖丹", "卖吗？", "sell", {.parama = 7});
  SureDialoguePanel::Show("求婚", "愿意吗？", "marry", {.parama = 3});
  EXPECT_EQ(Title(), "卖丹");
  EXPECT_TRUE(TapSure());
  EXPECT_EQ(Title(), "求婚");
  // The tap itself lands on the button, so TapSure is true, but the invitation has only just come
  // up from below the sale. This keeps a quick second tap from accepting something unread.
  EXPECT_TRUE(TapSure());
  EXPECT_EQ(Title(), "求婚") << "a question that has just appeared ignores taps";
  SureDialoguePanel::Show("卖剑", "卖吗？", "sell");
  EXPECT_EQ(Title(), "卖剑") << "the game's own questions come first";
  EXPECT_TRUE(TapSure());
  EXPECT_EQ(Title(), "卖剑") << "the sale failed, so the question stays";
  EXPECT_TRUE(TapCancel());
  EXPECT_EQ(Title(), "求婚");
  Settle();
  EXPECT_TRUE(TapCancel());
  EXPECT_EQ(Title(), "");
  // No "marry " stands here: the early tap was dropped, and the invitation was declined in the end
  // with the parama it was asked with.
  EXPECT_EQ(answered, "sell7 sell0 no3 ");
}

TEST_F(DialogTest, AnInvitationThatComesBackIsSeenAgain) {
  answered.clear();
  SureDialoguePanel::AddInvitation("marry",
                                   [](const Question&) { return answered += "yes", true; });
  SureDialoguePanel::Show("求婚", "愿意吗？", "marry");
  // The invitation is seen for 0.1 seconds, covered for 0.3 and seen again for 0.4. Although 0.8
  // seconds have passed since it was asked, the next tap is still ignored, because its wait starts
  // afresh when it comes back.
  Settle(0.1f);
  SureDialoguePanel::Show("卖丹", "卖吗？", asker.Note("sold"));
  Settle(0.3f);
  EXPECT_TRUE(stage.pointer.Tap("Questions/SureDialoguePanel/keys/cancleBtn"));
  Settle(0.4f);
  ASSERT_EQ(Title(), "求婚");
  EXPECT_TRUE(TapSure());
  EXPECT_EQ(answered, "") << "when it appears again, the question ignores the first tap again";
  EXPECT_TRUE(TapSure());
  EXPECT_EQ(answered, "yes");
}

TEST_F(DialogTest, AQuestionEndsWithItsAsker) {
  SureDialoguePanel::Show("一", "", asker.Note("1"));
  // The newer question lies on top, so it is answered first. Its callback asks another one while
  // the panel is still dealing with the tap, and that one must come before the first, which is
  // still waiting.
  SureDialoguePanel::Show("二", "", {&asker, [this] {
                                       asker.done += "2";
                                       SureDialoguePanel::Show("三", "", asker.Note("3"));
                                     }});
  EXPECT_TRUE(TapSure());
  EXPECT_EQ(Title(), "三") << "the answer to the second question asks this one";
  EXPECT_EQ(asker.done, "2");
  // Both open questions, 三 and 一, belong to the asker and go with it, unanswered.
  asker.Object().Destroy();
  Settle();
  EXPECT_EQ(Title(), "");
}

TEST_F(DialogTest, AWebPageHidesNoQuestion) {
  SceneObject &leftTop = stage.Root().Make("lt"), &rightBottom = stage.Root().Make("rb");
  // The two markers stand in opposite corners, so the page would cover the whole screen, the
  // question included.
  leftTop.SetPlacement({{0, 1}, {0, 1}});
  rightBottom.SetPlacement({{1, 0}, {1, 0}});
  SureDialoguePanel::Show("断网重连", "重新连接吗？", asker.Note("yes"));
  WebViewHelper::Open("page.html", leftTop, rightBottom);
  EXPECT_TRUE(TapSure());
  EXPECT_EQ(asker.done, "yes");
  WebViewHelper::Dispose();
}

TEST_F(DialogTest, AskedNoMore) {
  const auto ask = [this](const char* what) {
    SureDialoguePanel::ShowCheckLoginAction("仙炼", "", "checkLogin_xianlian", asker.Note(what));
  };
  const auto tick = [this] { EXPECT_TRUE(Tap("Questions/SureDialoguePanel/Toggle")); };
  ask("a");
  tick();
  // A tick counts only together with a yes. Cancelling forgets it, and the box is empty again the
  // next time.
  EXPECT_TRUE(TapCancel());
  ask("b");
  EXPECT_EQ(Title(), "仙炼") << "cancelled, so it asks again";
  tick();
  EXPECT_TRUE(TapSure());
  // From now on the action runs at once without a question, which is why the c is there although
  // nothing was tapped.
  ask("c");
  EXPECT_EQ(Title(), "");
  EXPECT_EQ(asker.done, "bc");
}

TEST_F(DialogTest, TypedWords) {
  struct {
    const char *mode, *typed, *toast;
    bool closes;
  } cases[] = {
      {"Action", "", "输入为空", false},
      {"Action", "确认 ", "请输入 “确认” 方可操作", false},
      {"Action", "确认", "", true},
      {"chushou", "确认", "请输入 “确认出售” 方可操作", false},
      {"xianlian", "确认仙炼", "", true},
      {"activeLingPu", "", "", true},
      {"cailiao", "玄铁", "", true},
      {"duociliandan", "12x", "请输入正确的字符", true},
      {"duociliandan", "99999999999", "请输入正确的字符", true},
      {"duociliandan", "12", "", true},
  };
  for (const auto& [mode, typed, toast, closes] : cases) {
    SCOPED_TRACE(fmt::format("{}: {}", mode, typed));
    // Tells a callback that was never called from one that was given an empty text, which
    // activeLingPu allows.
    std::string heard = "nothing";
    toasts.clear();
    SureDealPanel::Show(mode, {&asker, [&](const std::string& text) { heard = text; }});
    const std::string dialog = SureDealPanel::Instance().Object().Path();
    stage.Root().At(dialog + "/InputField").Get<TextField>()->Set(typed);
    EXPECT_TRUE(Tap(dialog + "/Button"));
    EXPECT_EQ(LastToast(), toast);
    EXPECT_EQ(heard, *toast ? "nothing" : typed);
    EXPECT_EQ(IsShown(dialog), !closes);
  }
}

TEST_F(DialogTest, ToastsWaitForRoom) {
  // Lists the visible bands from the stage, each ended by a bar. A line break within a band means
  // that several toasts share it.
  const auto shown = [this] {
    std::string bands;
    for (const SceneObject* band : stage.Root().At("Notices/MessageManger/rows").Children())
      if (band->IsActive() && band->IsAlive() && band->Alpha() > 0)
        bands += band->GetBelow<Text>()->Get() + "|";
    return bands;
  };
  MessageManger::Show("一");
  Settle(0.1f);
  MessageManger::ShowRed("攻击+1");
  MessageManger::Show("");
  const auto longNote = [](int number) {
    return fmt::format("第{}句话说得很长，长到占去整整一行", number);
  };
  // Neither the empty text nor the repeated 一 gets a band of its own. Three bands fill the room,
  // so the notes 3 and 4 wait and later share one.
  MessageManger::Show("一");
  for (int number = 2; number <= 4; ++number) MessageManger::Show(longNote(number));
  Settle(0.2f);
  EXPECT_EQ(shown(), "一|攻击+1|" + longNote(2) + "|");
  Scenes::Add("next", [](SceneObject&) {});
  // Toasts have to outlast a change of scene, both those on screen and those still waiting.
  stage.scenes.Load("next");
  Settle(2);
  EXPECT_EQ(stage.scenes.Active(), "next");
  EXPECT_EQ(shown(), longNote(3) + "\n" + longNote(4) + "|");
  Settle(4.2f);
  EXPECT_EQ(shown(), "");

  // The repeat comes after 3.8 seconds and the check 2 seconds later. The band is still there
  // because the repeat starts its time again.
  MessageManger::Show("一");
  Settle(3.8f);
  MessageManger::Show("一");
  Settle(2);
  EXPECT_EQ(shown(), "一|") << "the same text again is shown as long as a new one";

  for (int number = 2; number <= 4; ++number) MessageManger::Show(longNote(number));
  MessageManger::Show("升级成功");
  Settle(0.7f);
  // Changes of the same value are added up while they wait: 5 + 4 gives 攻击+9, and 7 - 7 gives
  // nothing, so 气血 isn't mentioned.
  for (const auto& [value, change] : {std::pair{"攻击", 5}, {"气血", 7}, {"攻击", 4}, {"气血", -7}})
    ShowChange(value, change);
  Settle(2.3f);
  EXPECT_EQ(shown(), longNote(2) + "\n" + longNote(3) + "\n" + longNote(4) + "|")
      << "these stay long enough to be read";
  Settle(1.2f);
  EXPECT_EQ(shown(), "升级成功　攻击+9|")
      << "a toast shares its row with the sum of the changes that follow it";

  Settle(4);
  const auto draw = [&](const char* result, const char* prize) {
    MessageManger::Show(result);
    MessageManger::Show(prize);
    Settle(1);
    return shown();
  };
  EXPECT_EQ(draw("没有中卦", "获得灵石"), "没有中卦　获得灵石|");
  EXPECT_EQ(draw("没有中卦", "获得金钱"), "没有中卦　获得金钱|")
      << "the prize stands beside its own result, not the last one's";
  EXPECT_EQ(draw("恭喜中卦", "获得金钱"), "恭喜中卦　获得金钱|");

  Settle(5);
  const auto twoLines = [&](int number) { return longNote(number) + "，" + longNote(number); };
  for (int number = 1; number <= 3; ++number) MessageManger::Show(twoLines(number));
  Settle(0.2f);
  EXPECT_EQ(shown(), twoLines(1) + "|" + twoLines(2) + "|") << "each takes two lines";

  Settle(9);
  // Too wide to leave room beside it, so the gains go together onto a second line of the same
  // band.
  const std::string wide = longNote(1) + "，实在太长";
  MessageManger::Show(wide);
  for (const char* gain : {"经验+5", "金钱+5"}) MessageManger::Show(gain);
  Settle(0.2f);
  EXPECT_EQ(shown(), wide + "\n经验+5　金钱+5|");

  Settle(9);
  // These are already waiting when the title arrives, and it still has to be shown before them.
  for (int number = 1; number <= 20; ++number) ShowChange(fmt::format("属性{}", number), 1);
  MessageManger::Show("称号激活成功");
  ShowChange("暴击等级", 30);
  Settle(0.2f);
  EXPECT_TRUE(shown().starts_with("称号激活成功"))
      << "the title's toast comes first, however many changes it brings";
}

TEST_F(DialogTest, TheWaitingOverlayDoesNotFlicker) {
  struct {
    const char* name;
    std::function<void()> start;
    float still, gone;  // seconds after which the overlay is still shown, and is gone
  } cases[] = {
      {"a quick answer", [] { WaitServerDataRet::Show(), WaitServerDataRet::Hide(); }, 0.7f, 1.1f},
      {"forced", [] { WaitServerDataRet::Show(), WaitServerDataRet::ForceHide(); }, -1, 0},
      {"no answer", [] { WaitServerDataRet::Show(true), WaitServerDataRet::Show(); }, 5.8f, 6.8f}};
  for (const auto& [name, start, still, gone] : cases) {
    SCOPED_TRACE(name);
    WaitServerDataRet::Hide();  // hiding it before it is shown must have no effect later
    start();
    const std::string overlay = "Questions/WaitServerDataRet";
    EXPECT_EQ(IsShown(overlay), still > 0);
    for (float time = 0; time < still; time += 0.05f) stage.Frame(0.05f);
    EXPECT_EQ(IsShown(overlay), still > 0);
    for (float time = still; time < gone; time += 0.05f) stage.Frame(0.05f);
    EXPECT_FALSE(IsShown(overlay));
  }
}

TEST_F(DialogTest, AQuickAnswerDoesNotDarkenTheScreen) {
  MaskBgPanel::Show();
  const SceneObject& mask = stage.Root().At("Questions/MaskBgPanel");
  // A slow request between two quick ones shows that the darkness of one round doesn't carry over
  // into the next.
  for (const bool isSlow : {false, true, false}) {
    MaskBgPanel::Show();
    EXPECT_EQ(stage.pointer.Under({320, 500}).front(), &mask) << "it blocks at once";
    Settle(0.2f);
    EXPECT_EQ(mask.Alpha(), 0);
    if (isSlow) {
      Settle(0.2f);
      // Hiding and showing within the same frame must not start the delay again, or a series of
      // requests would make the screen flicker.
      MaskBgPanel::Hide();
      MaskBgPanel::Show();  // for the next request of a series
      Settle(0.2f);
      EXPECT_GT(mask.Alpha(), 0.3f);
    }
    MaskBgPanel::Hide();
    Settle(0.1f);
  }
}

TEST_F(DialogTest, NoticesAndProgress) {
  const auto tapOk = [this] { return Tap("Alerts/TipsTanKuangPanel/sureBtn"); };
  SureDialoguePanel::Show("一", "", asker.Note("asked "));
  TipsTanKuangPanel::Show(TipsShowMethod::RetryLoad, "更新资源", "下载失败", asker.Note("retry "));
  // A notice lies above the questions and blocks them until it is closed.
  EXPECT_FALSE(stage.pointer.CanTap("Questions/SureDialoguePanel/keys/sureBtn"));
  EXPECT_TRUE(tapOk());
  // The callback given with this kind of notice isn't run by its button, so "wrong " must not turn
  // up in the answers.
  TipsTanKuangPanel::Show(TipsShowMethod::Weihu, "维护", "", asker.Note("wrong "));
  EXPECT_TRUE(tapOk());
  TipsTanKuangPanel::Show(TipsShowMethod::RetryLoad, "更新资源", "");
  EXPECT_TRUE(tapOk());
  EXPECT_TRUE(TapSure());
  EXPECT_EQ(asker.done, "retry asked ");

  answered.clear();
  CommonDutiaoManager::AddEvent(DUtiaoType::Xisui,
                                [](int param1) { answered += std::to_string(param1); });
  // First the event is dealt with while the dialog is open, then after it was hidden. The second
  // time DealEvent must do nothing, so 3 is noted once.
  for (const bool cancels : {false, true}) {
    CommonDutiaoManager::Show(20, DUtiaoType::Xisui, 3);
    Settle(2);
    CommonDutiaoManager& dialog = CommonDutiaoManager::Instance();
    EXPECT_EQ(dialog.Object().At("Slider/Text").Get<Text>()->Get(), "100%");
    EXPECT_TRUE(dialog.IsShown()) << "it stays open when the bar is full";
    if (cancels) dialog.Hide();
    dialog.DealEvent();
    EXPECT_FALSE(dialog.IsShown());
  }
  EXPECT_EQ(answered, "3");
}

}  // namespace
