/*
 * Drives the panel manager through a small stage and checks how panels are opened, updated,
 * layered, masked, redrawn, freed and marked, and which way leads back from a fight. The fixture
 * registers two panel classes and one plain panel with MyLauncher; a test then adds table rows for
 * the panels it needs before it shows them. Results are read from three places: text or counters
 * kept by the panels, the list of reported errors, and the objects in the scene tree. Panels and
 * logs are static and outlive a test, so the fixture clears them around each one.
 */
#include "config/guide.h"
#include "config/interface.h"
#include "core/Notifier.h"
#include "ear.h"
#include "features/combat/UIAction.h"
#include "game.h"
#include "player/PlayerChange.h"
#include "protocol/bag.h"
#include "ui/BaseUI.h"
#include "ui/MenuBtn.h"
#include "ui/RedDotConfig.h"
#include "ui/SinglePanel.h"

namespace {

class NewPanel final : public SinglePanel<NewPanel, BaseUI> {
 public:
  // Each hook appends one word and a space, so a single comparison covers both the calls and their
  // order. It is static, so it can be read without an instance.
  static inline std::string heard;

 private:
  // Logs before it calls the base, so that "show" stands ahead of any update which the opening
  // brings about.
  void OnShow(Any param1, Any param2, Args args) override {
    heard += fmt::format("show{} ", Param<int>(param1));
    BaseUI::OnShow(param1, param2, args);
  }
  // The number of extra arguments is logged, and with exactly two of them also the first, which
  // must then be an int.
  void OnUpdateShow(Any param1, Args args) override {
    heard += fmt::format("update{}:{} ", Param<std::string>(param1), args.size());
    if (args.size() == 2) heard += fmt::format("{} ", Param<int>(args[0]));
  }
  void OnHide(Any param1) override { heard += fmt::format("hide{} ", Param<int>(param1)); }
  void OnSetInfo(Any param1, Any) override { heard += fmt::format("set{} ", Param<int>(param1)); }
};

class OldPanel final : public SinglePanel<OldPanel> {
 public:
  void UpdateShow() override { ++drawn; }
  int drawn = 0;

  Button alms{this, "alms", [] {}, "化缘"};

 private:
  // Tasks is left out on purpose of the redraw test: that change must not cause a draw.
  void OnCreate() override { UpdateOn({PlayerChange::Bag, PlayerChange::Title}); }
};

class PanelManagerTest : public GameTest {
 protected:
  PanelManagerTest() {
    MyLauncher::Add<NewPanel>("NewPanel").Alias("newPanel02");
    MyLauncher::Add<OldPanel>("OldPanel");
    MyLauncher::Add<Panel>("Another").On(Layer::Dialog);
    NewPanel::heard.clear();
  }
  // Makes the manager forget its panels, so that the next test looks up its own rows again.
  ~PanelManagerTest() override { MyUiManger::ClearDic(); }

  // The table holds plain pointers. Each row therefore has its own allocation, which stays in
  // place when the vector grows, and a row that is replaced by a later one of the same name stays
  // alive.
  void SetRow(UiData row) {
    rows.push_back(std::make_unique<UiData>(std::move(row)));
    tables->uidats[rows.back()->uiName] = rows.back().get();
  }
  static bool IsMasked(const char* layer) {
    return Stage::Get().Root().At(layer).Find("mask")->IsActive();
  }

  // Kept as long as the tables, which point to them.
  static inline std::vector<std::unique_ptr<UiData>> rows;
};

TEST_F(PanelManagerTest, NewerPanelsGetTheirParameters) {
  SetRow({.uiName = "NewPanel", .ResidentInternal = true, .layer = 1});
  MyLauncher::BaseUpdateShow("NewPanel", 1);
  EXPECT_EQ(errors, std::vector<std::string>{"错误打开ID = NewPanel"});
  MyLauncher::BaseCreatorShow("NewPanel", 7, "text", {1});
  EXPECT_TRUE(MyLauncher::isShow("NewPanel"));
  // The braced list arrives as one argument: 5 and {1, 2, 3} make two, which gives "updatex:2 5".
  MyLauncher::BaseUpdateShow("NewPanel", "x", 5, {1, 2, 3});
  MyLauncher::BaseSetInfo("newPanel02", 4);
  MyLauncher::HideUi("NewPanel", 3);
  EXPECT_EQ(NewPanel::heard, "show7 updatetext:1 updatex:2 5 set4 hide3 ");
  MyLauncher::BaseUpdateShow("NewPanel");
  EXPECT_FALSE(MyLauncher::isShow("NewPanel")) << "a late answer opens nothing";
  MyLauncher::Show("newPanel02");
  EXPECT_TRUE(MyLauncher::isShow("NewPanel")) << "one panel with two names";
}

TEST_F(PanelManagerTest, DrawnOnceHoweverMuchHasChanged) {
  SetRow({.uiName = "OldPanel", .ResidentInternal = true});
  // Five notifications fall into one frame, four of them of kinds for which the panel has
  // registered.
  const auto change = [this] {
    for (int i = 0; i < 3; ++i) Notifier::Notify(PlayerChange::Bag);
    Notifier::Notify(PlayerChange::Title);
    Notifier::Notify(PlayerChange::Tasks);
    stage.Frame(0.01f);
  };
  // Instance() gives a panel that hasn't been shown yet. The reference stays valid because a row
  // with ResidentInternal keeps the panel from being freed.
  const int& drawn = OldPanel::Instance().drawn;
  change();
  EXPECT_EQ(drawn, 0) << "it is hidden";
  MyLauncher::Show("OldPanel");
  // Showing the panel accounts for the first draw, and each round of changes adds just one: 2,
  // then 3.
  for (const int expected : {2, 3}) {
    change();
    EXPECT_EQ(drawn, expected);
  }
  // While this flag is set the draw is put off, not dropped: after it is cleared, a frame without
  // any new notification brings the count to 4.
  model.bDaunWangChongLian = true;
  change();
  EXPECT_EQ(drawn, 3) << "the server hasn't told everything yet";
  model.bDaunWangChongLian = false;
  stage.Frame(0.01f);
  EXPECT_EQ(drawn, 4);
}

TEST_F(PanelManagerTest, LayersMasksAndTheWayBack) {
  SetRow({.uiName = "NewPanel", .ResidentInternal = true, .layer = 1});
  SetRow({.uiName = "OldPanel", .ResidentInternal = true, .layer = 0});
  MyLauncher::Show("OldPanel");
  MyLauncher::Show("NewPanel");
  EXPECT_TRUE(IsShown("Pages/OldPanel") && IsShown("Dialogs/NewPanel"));
  EXPECT_TRUE(IsMasked("Dialogs"));
  // Registered but not shown, so closing it must leave the mask to NewPanel, which is still open
  // on the same layer.
  MyLauncher::Register("Another");
  MyUiManger::CloseBtnClick("Another");
  EXPECT_TRUE(IsMasked("Dialogs")) << "closing a hidden dialog doesn't remove the mask";
  EXPECT_FALSE(stage.pointer.CanTap("Pages/OldPanel/alms"));
  MenuBtn::SetFalse();
  EXPECT_FALSE(IsShown("Pages/OldPanel"));
  MyLauncher::Show("OldPanel");
  // The dialog has to go first, because its mask keeps taps from the page below.
  MyUiManger::CloseBtnClick("NewPanel");
  EXPECT_TRUE(Tap("Pages/OldPanel/closeBtn")) << "every panel has one";
  EXPECT_FALSE(IsShown("Pages/OldPanel"));
  MyLauncher::Show("NewPanel");
  EXPECT_TRUE(IsShown("Dialogs/NewPanel")) << "only pages go with a tab";
  // The name is written in another case and still has to find the panel.
  MyUiManger::CloseBtnClick("newpanel");
  EXPECT_FALSE(IsShown("Dialogs/NewPanel") || IsMasked("Dialogs"));

  MyLauncher::Show("NoSuchPanel");
  tables->uidats.erase("OldPanel");
  // Comes after the row is erased, so that the next Show has to look for the row and reports that
  // it is missing.
  MyUiManger::ClearDic();
  MyLauncher::Show("OldPanel");
  EXPECT_EQ(errors, (std::vector<std::string>{"there is no panel called NoSuchPanel",
                                              "uidatas find not id = OldPanel"}));
}

// Most answers of the server open panels like this: in the middle of a frame.
class Opener final : public Component {
  void OnFrame(float) override { MyLauncher::Show("Another"); }
};

TEST_F(PanelManagerTest, WhatComesInTheMiddleOfAFrameIsNotSeenOnBlack) {
  stage.Root().Make("opener").Add<Opener>();
  stage.Frame(0.01f);
  ASSERT_TRUE(IsMasked("Dialogs"));
  // The mask became active within this same frame, so its alpha must already have been lowered
  // before the frame ended.
  EXPECT_LT(stage.Root().At("Dialogs/mask").Alpha(), 1);
}

TEST_F(PanelManagerTest, HiddenPanelsAreFreed) {
  const auto& guide = PlayerInfoForSocket::_instance->stepBtrue().begin()->second;
  // atOnce tells whether the panel is gone right after it is hidden, later whether it is gone 2.2
  // seconds after it is hidden for the second time.
  struct {
    const char* name;
    UiData row;
    bool isGuideDone, atOnce, later;
  } cases[] = {{"at once", {.UnLoad = true}, true, true, true},
               {"later", {.delay = 2}, true, false, true},
               {"never", {.ResidentInternal = true, .UnLoad = true}, true, false, false},
               {"a guide needs it", {.ids = {0, guide->id}, .UnLoad = true}, false, false, false},
               {"no guide needs it", {.ids = {0, guide->id}, .UnLoad = true}, true, true, true}};
  for (auto& [name, row, isGuideDone, atOnce, later] : cases) {
    SCOPED_TRACE(name);
    guide->bTrue = isGuideDone;
    row.uiName = "OldPanel";
    SetRow(row);
    // Without this the manager could go on using the row of the previous case.
    MyUiManger::ClearDic();
    MyLauncher::Show("OldPanel");
    OldPanel::Instance().Hide();
    EXPECT_EQ(!OldPanel::_instance, atOnce);
    // With a delay of 2, the panel is shown again after 1.5 seconds and looked at after 2.5, when
    // the first countdown would have run out. The second hiding then lasts 2.2 seconds, long
    // enough to free it.
    Settle(1.5f);
    MyLauncher::Show("OldPanel");
    Settle(1);
    EXPECT_TRUE(OldPanel::_instance) << "shown again in time";
    OldPanel::Instance().Hide();
    Settle(2.2f);
    EXPECT_EQ(!OldPanel::_instance, later);
  }
}

TEST_F(PanelManagerTest, RedDotsAreCounted) {
  // UnLoad frees the panel at each hiding, so the second round below puts the mark on a newly made
  // panel.
  SetRow({.uiName = "OldPanel", .UnLoad = true});
  const RedDotData alms{.id = 901, .layerName = "OldPanel", .path = "alms", .offsetX = -4};
  // Both pools share the mark 901, which is what makes counting necessary.
  const RedDotPoolData first{.id = 91, .ids = {901}}, second{.id = 92, .ids = {901, 999}};
  tables->reddotData.Replace(901, &alms);
  tables->redotPoolDatas.Replace(91, &first);
  tables->redotPoolDatas.Replace(92, &second);
  RedDotConfig::clear();
  RedDotConfig::Init();
  const auto isMarked = [&] { return IsShown("Pages/OldPanel/alms/RedDotItemUI"); };

  RedDotConfig::Enter(91);
  RedDotConfig::Enter(99);
  EXPECT_TRUE(RedDotConfig::Contains(91) && !RedDotConfig::Contains(99));
  for (int i = 0; i < 2; ++i) {
    MyLauncher::Show("OldPanel");
    EXPECT_TRUE(isMarked()) << "the panel has just opened";
    OldPanel::Instance().Hide();
    Settle();
  }
  MyLauncher::Show("OldPanel");
  // The mark is now held by two pools. Leaving 91 lowers the count from 2 to 1 and the mark stays;
  // leaving 92 brings it to 0.
  RedDotConfig::Enter(92);
  RedDotConfig::Leave(91);
  EXPECT_TRUE(isMarked());
  RedDotConfig::Leave(92);
  EXPECT_FALSE(isMarked());
  RedDotConfig::Enter(91);
  RedDotConfig::clear();
  EXPECT_FALSE(isMarked() || RedDotConfig::Contains(91));
}

std::string way;

TEST_F(PanelManagerTest, TheWayBackFromAFight) {
  using Type = UIActionPanelCallType;
  UIAction::AddRoute(Type::TanSuoYiJi, [](auto&, auto&) { way += "ruins "; });
  UIAction::AddRoute(Type::BackSingleChallenge, [](const std::any& param, auto&) {
    way += fmt::format("challenge{} ", std::any_cast<int>(param));
  });
  UIAction::AddRoute(Type::MenPaiJinDi, [](auto&, Callback<>& event) {
    std::exchange(event, {})();  // calls the event itself, so it isn't called again afterwards
    way += "sect ";
  });
  const Callback<> own{&stage.Root(), [] { way += "own "; }};
  // The cases share the state of UIAction and depend on their order: "once" sets nothing and
  // expects nothing, because the call in the case before has used up the action.
  struct {
    const char* name;
    std::function<void()> before;
    bool isCombatShown;
    const char* goes;
  } cases[] = {
      {"both", [&] { UIAction::setAction(own, Type::TanSuoYiJi); }, true, "ruins own "},
      {"once", [] {}, true, ""},
      {"elsewhere by now", [&] { UIAction::setAction(own, Type::TanSuoYiJi); }, false, ""},
      {"its own part", [&] { UIAction::setAction(own, Type::MenPaiJinDi); }, true, "own sect "},
      {"None keeps the way",
       [&] {
         UIAction::setAction({}, Type::BackSingleChallenge, 3);
         // None leaves the earlier route in place but replaces its parameter and its event, so the
         // route gets 4 instead of 3.
         UIAction::setAction(own, Type::None, 4);
       },
       true, "challenge4 own "},
      {"left the team",
       [&] {
         UIAction::setAction(own, Type::TanSuoYiJi);
         // Drops the route to the ruins but keeps the event that was set with it.
         UIAction::CheckTanSuoYiJiLeave();
       },
       true, "own "}};
  for (const auto& [name, before, isCombatShown, goes] : cases) {
    SCOPED_TRACE(name);
    way.clear();
    before();
    MenuBtn::isCobatPanelShow = isCombatShown;
    UIAction::Call();
    EXPECT_EQ(way, goes);
  }
}

}  // namespace
