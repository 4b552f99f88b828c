#include <filesystem>

#include "app/features.h"
#include "config/skill.h"
#include "config/taskrows.h"
#include "core/Bootstrap.h"
#include "core/TimeManager.h"
#include "engine/CheckBox.h"
#include "engine/Picture.h"
#include "entered.h"
#include "fill.h"
#include "film.h"
#include "game.h"
#include "look.h"
#include "newfolder.h"
#include "noon.h"
#include "panels.h"
#include "player/LocalCacheData.h"
#include "player/records/palacerecords.h"
#include "protocol/bag.h"
#include "protocol/later.h"
#include "protocol/ruins.h"
#include "protocol/treasure.h"
#include "ui/GameCanvasScale.h"

using namespace GameServerMessage;
using namespace std::string_literals;

namespace {

// Opens every panel that a feature has registered, and taps whatever is in it.
class EveryPanel : public GameTest {
 protected:
  explicit EveryPanel(int height = 1136, int width = 640) : GameTest(width, height) {
    RegisterFeatures();
  }
  ~EveryPanel() override {
    MyUiManger::ClearDic();
    Main::m_bMainUpdateFlag = false;
  }

  void Use(const std::string& name) {
    if (stage.scenes.Active() == "003") {  // with the bars that lie above pages
      for (const char* bar : {"MainTitlePanel", "MenuBtn"}) MyLauncher::Show(bar);
      stage.Frame(0.01f);
    }
    errors.clear();
    MyLauncher::Show(name);
    const Ref<Panel> panel = MyUiManger::GetUI(name);
    ASSERT_TRUE(panel);
    if (panel->IsShown()) {
      ExpectReadable(panel->Object());
      ExpectClosable(panel->Object());
    }
    panel->UpdateShow();
    EXPECT_TRUE(errors.empty()) << errors.front();
    SaveLook(name);

    // If a record is missing, a tap may do nothing, but the game must go on.
    TapAll(panel->Object());
    if (panel) panel->Hide();
    MyLauncher::Show(name);
    MyUiManger::ClearDic();
    stage.Frame(0.01f);
  }
  // Saves a picture of the panel if LOOK names it, or says "all": LOOK=InventoryUI ./test …
  void SaveLook(const std::string& name) {
    const char* wanted = std::getenv("LOOK");
    if (!wanted || (name != wanted && wanted != std::string("all"))) return;
    Settle();
    if (const Panel* panel = MyUiManger::GetUI(name); panel && panel->IsShown())
      stage.SavePicture("out/" + name + ".png");
  }
  // Expects that nothing lies above the buttons that close a panel.
  void ExpectClosable(const SceneObject& panel) {
    for (const TouchArea* button : panel.AllBelow<TouchArea>()) {
      const std::string path = button->Object().Path();
      if (!path.ends_with("closeBtn") && !path.ends_with("backBtn")) continue;
      if (!button->Object().IsActiveInTree() || stage.pointer.CanTap(path)) continue;
      const auto above = Pointer::Under(button->Object().ScreenRect().Center());
      ADD_FAILURE() << path << " lies beneath " << (above.empty() ? "?" : above[0]->Path());
    }
  }
  // Returns the panel's buttons that the player can't tap, because they lie beneath the status bar
  // or the menu, or beyond them.
  std::string ButtonsOutOfReach(const SceneObject& panel) {
    const float top = stage.Root().At("Bars/MainTitlePanel").ScreenRect().Max().y,
                bottom = stage.Root().At("Bars/MenuBtn").ScreenRect().min.y;
    std::string found;
    for (const TouchArea* button : panel.AllBelow<TouchArea>()) {
      if (!button->Object().IsActiveInTree()) continue;
      const std::string path = button->Object().Path();
      const Vec2 middle = button->Object().ScreenRect().Center();
      const auto over = Pointer::Under(middle);
      if (over.empty()) continue;
      if (over[0] == &button->Object() && (middle.y > top || middle.y < bottom))
        found += fmt::format("{} stands at the edge\n", path);
      else if (over[0]->Path().starts_with("Bars/") && !over[0]->Path().starts_with(path) &&
               !stage.pointer.CanTap(path))
        found += fmt::format("{} lies beneath {}\n", path, over[0]->Path());
    }
    return found;
  }
  void EnterAsVeteran() {
    server = std::make_unique<GameServer>(NewFolder("everypanel"), *tables);
    server->now = FromNoon;
    server->progressOf = [](int) { return Progress::End; };
    // Another test may have chosen a server that isn't there.
    Varne::GlobleIPConfig::SelectServer({.id = 1, .ip = "127.0.0.1", .port = server->Port()});
    ASSERT_TRUE(EnterGame(*server));
  }
  void UseAll() {
    for (const std::string& name : PanelsOfTheGame()) {
      if (name == "MenuPanel") continue;
      SCOPED_TRACE(name);
      Use(name);
    }
    Use("MenuPanel");  // its logout ends the game
  }

  std::unique_ptr<GameServer> server;
};

TEST_F(EveryPanel, WithoutAnyData) {
  UseAll();
}

// Gives the client random messages of all kinds, with numbers that the tables know and with others.
// It may refuse a message, but the game must go on.
TEST_F(EveryPanel, WhateverTheServerSays) {
  main.Object().KeepAcrossScenes();
  main.Object().Add<TimeManager>();
  stage.scenes.Load("003");
  Filler filler{.share = 0.9, .numbers = {-1, 0, 1, 2, 3, 4, 101, 102, INT32_MIN, INT32_MAX}};
  const auto add = [&](const auto& table) {
    for (const auto [id, row] : table)
      if (filler.random() % table.size() < 50) filler.numbers.push_back(id);
  };
  add(tables->inventory);
  add(tables->taskData);
  add(tables->skillData);
  add(tables->fubendata);
  for (int push = 1; push <= 1500; ++push) {
    const auto sub = uint16_t(2 * (filler.random() % replyCount));
    const Received reply = OpenReply({"\5\0\5\0"s + char(sub) + char(sub >> 8) + "\0\0\0\0"s});
    if (!reply.schema || sub == envelopeOf<TocExitGame>.sub) continue;
    filler.listLength = int(filler.random() % 4);
    filler.Fill(*reply.schema, const_cast<void*>(reply.message.get()));
    model.DoMessage(reply);
    if (push % 100 == 0) stage.Frame(0.1f);
  }
  ActorProps props{.propTypes = {VQPROPTYPE_MONEY}};
  props.Coin = 77;
  player.UpdateProValue({.props = props});
  EXPECT_EQ(player.coin, 77);
}

// Even if the server sends huge numbers, pages draw only as many places and stars as a player can
// see.
TEST_F(EveryPanel, WithNumbersThatNobodyReaches) {
  EnterAsVeteran();
  player.listYaoYuanInfo.at(0).nuMax = INT32_MAX;
  for (const auto& [id, treasure] : player.gubaoInfos) treasure->star = INT32_MAX;
  for (const char* page : {"YaoYuanPanel", "GubaoPanel"}) {
    MyLauncher::Show(page);
    ASSERT_TRUE(MyUiManger::GetUI(page));
    MyUiManger::GetUI(page)->UpdateShow();
    stage.Frame(0.1f);
  }
  // The button that hatches all nests doesn't send a request for each of them either.
  for (const auto& [index, nest] : player.palace->_LingShouYuan->items) nest->count = INT32_MAX;
  errors.clear();
  MyUiManger::GetUI("GonggaoPanel")->Hide();
  MyLauncher::Show("LingShouFuHuaPanel");
  ASSERT_TRUE(Tap("Pages/LingShouFuHuaPanel/keys/key01") &&
              Tap("Questions/SureDialoguePanel/keys/sureBtn"));
  EXPECT_TRUE(errors.empty()) << errors.front();
}

TEST_F(EveryPanel, OfAPlayerWhoHasComeFar) {
  EnterAsVeteran();
  UseAll();
}

template <class Widget>
std::vector<Widget*> InSight(const SceneObject& page) {
  std::vector<Widget*> widgets = page.AllBelow<Widget>();
  std::erase_if(widgets, [](const Widget* each) { return !each->Object().IsActiveInTree(); });
  return widgets;
}

// Returns what the player has ticked, typed and scrolled to.
std::map<const Component*, std::string> ChosenOn(const SceneObject& page) {
  std::map<const Component*, std::string> chosen;
  for (const CheckBox* box : InSight<CheckBox>(page)) chosen[box] = box->IsOn() ? "on" : "off";
  for (const TextField* field : InSight<TextField>(page)) chosen[field] = field->Get();
  for (const ScrollView* view : InSight<ScrollView>(page))
    chosen[view] = fmt::format("{:.2f}", view->Position().y);
  return chosen;
}

// Panels are drawn anew after a lost connection, and at six in the morning.
TEST_F(EveryPanel, KeepsWhatIsChosenThereWhenAllAreDrawnAnew) {
  // This never happens on the pages before the game.
  const std::set<std::string> ofTheLogin{
      "ChosenServerPanel",     "ForgetPassPanel",   "IphoneBindPanel",     "NewRegistePanel",
      "MainBrennicXieYiPanel", "ShiLingTiShiPanel", "YongHuXieYiGamePanel"};
  EnterAsVeteran();
  player.lingPuInfo = std::make_shared<LingPuInfo>();  // without a servant nobody sets his duties
  for (const std::string& name : PanelsOfTheGame()) {
    if (ofTheLogin.contains(name)) continue;
    MyUiManger::ClearDic();
    MyLauncher::Show(name);
    const Ref<Panel> panel = MyUiManger::GetUI(name);
    const auto isThere = [&] { return panel && panel->IsShown(); };
    if (!isThere()) continue;
    for (const CheckBox* box : InSight<CheckBox>(panel->Object()))
      if (box->IsAlive()) box->Object().Get<TouchArea>()->tapped.Fire();
    if (!isThere()) continue;
    for (TextField* field : InSight<TextField>(panel->Object())) field->Type("3");
    for (int frame = 0; frame < 20; ++frame) stage.schedule.Advance(0.1f);  // long lists are filled
    if (!isThere()) continue;
    for (ScrollView* view : InSight<ScrollView>(panel->Object())) view->SetPosition({0.5f, 0.5f});
    const auto before = ChosenOn(panel->Object());
    Panel::UpdateAll();
    stage.schedule.Advance(0.1f);
    if (!panel) continue;
    for (const auto& [widget, state] : ChosenOn(panel->Object())) {
      if (!before.contains(widget)) continue;  // a new row
      EXPECT_EQ(state, before.at(widget)) << widget->Path();
    }
  }
}

// A list that the player has scrolled for one partner or item begins at its top for the next one.
TEST_F(EveryPanel, ScrollsBackForSomethingElse) {
  EnterAsVeteran();
  MyUiManger::CloseBtnClick("GonggaoPanel");
  const struct {
    const char *panel, *list;
    std::any first, next;
  } cases[] = {
      {"ChongwuXiulianPanel", "view", player.characterData.at(102), player.characterData.at(103)},
      {"FaBaoChuanChengListPanel", "list", int64_t{1}, int64_t{2}},
  };
  for (const auto& each : cases) {
    SCOPED_TRACE(each.panel);
    MyLauncher::BaseCreatorShow(each.panel, each.first);
    stage.Frame(0.1f);
    Panel& panel = *MyUiManger::GetUI(each.panel);
    auto& view = *panel.Object().At(each.list).Get<ScrollView>();
    view.SetPosition({0, 1});
    ASSERT_GT(view.Position().y, 0);
    panel.Hide();
    MyLauncher::BaseCreatorShow(each.panel, each.next);
    EXPECT_EQ(view.Position().y, 0);
  }
}

// Lets each frame paint all its pictures. On a busy machine, some would come a frame later than
// what lies behind them.
class Painting final : public Component {
  void OnFrame(float) override { Stage::Get().pictures.Finish(); }
};

// The screen is small, since each frame is looked at.
class EveryPanelInMotion : public EveryPanel {
 protected:
  EveryPanelInMotion() : EveryPanel(284, 160) {
    SceneObject& painting = stage.Root().Make("painting");
    painting.KeepAcrossScenes();
    painting.Add<Painting>();
  }

  // Runs frames and saves a picture of each flash. The server answers as late as one on the
  // internet.
  void Watch(int frames, const std::string& what) {
    for (; frames > 0; --frames) {
      if (frames % 3 == 0) server->Step();
      stage.Frame(1 / 30.0f);
      const std::deque<Bitmap> flash = flashes.Take(stage.screen.Shot());
      if (flash.empty()) continue;
      const std::string picture = fmt::format("out/flash-{}.png", count++);
      std::filesystem::create_directories("out");
      SavePng(Sheet(flash, 5), picture);
      found += fmt::format("{}: {}\n", what, picture);
    }
  }
  // Returns the button that a player would try first, or "".
  static std::string FirstButton(const SceneObject& panel) {
    for (const TouchArea* button : panel.AllBelow<TouchArea>()) {
      const std::string path = button->Object().Path();
      if (button->Object().IsActiveInTree() && button->tapped.HasListeners() &&
          !path.ends_with("closeBtn") && !path.ends_with("backBtn"))
        return path;
    }
    return "";
  }

  Flashes flashes;
  std::string found;
  int count = 0;
};

TEST_F(EveryPanelInMotion, ShowsNothingForAMomentOnly) {
  EnterAsVeteran();
  MyUiManger::CloseBtnClick("GonggaoPanel");
  stage.Root().At("Notices").SetAlpha(0);  // repeated toasts blink on purpose
  // The first one ends the game, and the next two darken it as long as they are there. The last one
  // opens a web page, which loads for a moment on a busy machine.
  const std::set<std::string> leftOut{"MenuPanel", "MaskBgPanel", "WaitServerDataRet",
                                      "NewYinSiPanel"};
  for (const std::string& name : PanelsOfTheGame()) {
    if (leftOut.contains(name)) continue;
    MyUiManger::ClearDic();
    MyLauncher::Show("HomePanel");  // no fight is seen behind it
    stage.Frame(0.1f);
    flashes.Forget();
    MyLauncher::Show(name);
    Watch(8, name);
    const Panel* panel = MyUiManger::GetUI(name);
    const std::string button = panel && panel->IsShown() ? FirstButton(panel->Object()) : "";
    if (button.empty() || !stage.pointer.Press(button)) continue;
    Watch(6, button);  // wide rows clearly shrink while they are held, which must outlast a flash
    stage.pointer.Release();
    Watch(8, button);
  }
  EXPECT_EQ(found, "");

  // A flash that is made on purpose is found.
  found.clear();
  MyUiManger::ClearDic();
  MyLauncher::Show("HomePanel");
  stage.Frame(0.1f);
  flashes.Forget();
  Watch(2, "home");
  SceneObject& planted = stage.Root().Make("planted");
  planted.SetSize({200, 100});
  planted.Add<Picture>().SetName("page");
  Watch(2, "planted");
  planted.Destroy();
  Watch(2, "planted");
  EXPECT_TRUE(found.starts_with("planted")) << found;
}

// The screens of phones: from one of the old shape to a tall one, whose notch and edges the player
// may keep free.
struct Phone {
  int height;
  bool keepsEdgesFree = false;
};

class EveryPanelOn : public EveryPanel, public testing::WithParamInterface<Phone> {
 protected:
  EveryPanelOn() : EveryPanel(GetParam().height) {
    LocalCacheData::isQuanPing02 = !GetParam().keepsEdgesFree;
    SceneObject& start = stage.Root().Make("Bootstrap");
    start.KeepAcrossScenes();
    start.Add<Bootstrap>();
    start.Add<GameCanvasScale>();
    stage.Frame(0.01f);
  }
  ~EveryPanelOn() override { LocalCacheData::isQuanPing02 = true; }

  const Panel* ShowBetweenBars(const std::string& name) {
    for (const char* bar : {"MainTitlePanel", "MenuBtn"}) MyLauncher::Show(bar);
    MyLauncher::Show(name);
    stage.Frame(0.3f);  // windows have grown to their size, and nothing dims them any more
    return MyUiManger::GetUI(name);
  }
};

TEST_P(EveryPanelOn, KeepsItsButtonsInReach) {
  EnterAsVeteran();
  // A button that is put beneath the menu on purpose is found.
  ShowBetweenBars("InventoryUI");
  MyUiManger::CloseBtnClick("GonggaoPanel");
  SceneObject& planted = stage.Root().At("Pages").Make("planted");
  planted.Add<TouchArea>();
  planted.SetSize({40, 40});
  const Vec2 menu = stage.Root().At("Bars/MenuBtn/HomeBtn").ScreenRect().Center();
  planted.SetPosition(menu - planted.ScreenRect().Center());
  EXPECT_NE(ButtonsOutOfReach(planted).find("planted lies beneath Bars/MenuBtn"),
            std::string::npos);
  planted.Destroy();
  MyUiManger::ClearDic();

  for (const std::string& name : PanelsOfTheGame()) {
    const Panel* panel = ShowBetweenBars(name);
    EXPECT_EQ(panel && panel->IsShown() ? ButtonsOutOfReach(panel->Object()) : "", "");
    MyUiManger::ClearDic();
  }
}

// Two pages spread over their height, which is less if they keep the edges free.
TEST_P(EveryPanelOn, HasRoomForWhatSpreads) {
  EnterAsVeteran();
  SceneObject& home = ShowBetweenBars("HomePanel")->Object();
  EXPECT_GT(home.At("huiyuanBtn").ScreenRect().min.y,
            home.At("Bg_Button/List/FubenBtn").ScreenRect().Max().y);
  SceneObject& character = ShowBetweenBars("CharacterPanelUI")->Object();
  EXPECT_GT(character.At("proBg").Size().y, 200) << "his attributes";
}

INSTANTIATE_TEST_SUITE_P(Screens, EveryPanelOn,
                         testing::Values(Phone{1136}, Phone{1387}, Phone{1387, true}));

}  // namespace
