/*
 * Plays the palace and the places connected with it, from halls, gardens and ruins to spirit eyes,
 * through the client's pages, and at the end one case on the server alone. The fixture's helpers
 * enter the palace, find a cell on the scrolling ground or a row by its text, and tap there; the
 * tests then compare texts, toasts and the player's data. Some tests lose the answer to a request
 * that the server has carried out and expect the pages to show the result all the same. Growth and
 * yields are reckoned in game years, which LetPass lets go by.
 */
#include "protocol/palace.h"

#include "aging.h"
#include "config/home.h"
#include "config/taskrows.h"
#include "core/DateTime.h"
#include "engine/MapView.h"
#include "engine/Scenes.h"
#include "engine/TextField.h"
#include "features/combat/Adventure.h"
#include "features/items/PackageInventoryInfo.h"
#include "look.h"
#include "player/records/palacerecords.h"
#include "protocol/bag.h"
#include "protocol/dungeon.h"
#include "protocol/operations.h"
#include "sandbox/newplayers.h"
#include "sandbox/pairs.h"
#include "server.h"

using namespace GameServerMessage;

namespace {

// The paths build on one another: ground is the scrolling land inside the palace page, and sure is
// the key that confirms a question, whichever page asked it.
const std::string pages = "Pages/", palace = pages + "JianZaoPanel/",
                  ground = palace + "#ScrollView/#Conent",
                  sure = "Questions/SureDialoguePanel/keys/sureBtn";
const std::string world = "Pages/WorldMapPanel/";
// Both in seconds. A game year is 72 minutes, so twenty of them pass in a day.
constexpr int hour = 3600, year = 4320;

class PalaceTest : public AgingTest {
 protected:
  // The first tap may fail without harm as long as the home page's key can be tapped after it. The
  // last check makes sure that the palace is really on the screen.
  void EnterPalace() {
    Tap("Bars/MenuBtn/HomeBtn");
    ASSERT_TRUE(Tap(pages + "HomePanel/Bg_Button/List/DramaBtn"));
    ASSERT_TRUE(IsShown(palace));
  }
  // The pointer arrives first and the page gets time to notice it. Press and release at the same
  // point then make a tap and not a drag.
  void TapAt(Vec2 point) {
    stage.pointer.Move(point);
    Wait();
    stage.pointer.Press(point);
    stage.pointer.Release();
    Wait();
  }
  // Taps a cell of the ground, which is first brought into sight.
  void TapCell(int x, int y) {
    // Cells are 30 units wide and high, and the point is relative to the ground's min corner: cell
    // (19, 25) gives (580, 780).
    const Vec2 cell{30.0f * x + 10, 30.0f * y + 30};
    const SceneObject& land = stage.Root().At(ground);
    const Rect whole = land.ScreenRect();
    // ShowPoint is given the point relative to the ground's center, so the corner's distance from
    // the center is added. On a ground of 2000 by 2000, (580, 780) becomes (-420, -220).
    stage.Root()
        .At(palace + "#ScrollView")
        .Get<MapView>()
        ->ShowPoint(cell + whole.min - whole.Center());
    Wait();
    // The rectangle has to be read again, because ShowPoint has moved the ground and whole still
    // tells the former place.
    TapAt(land.ScreenRect().min + cell);
  }
  // Taps the row in which this label has that text.
  bool TapRow(const std::string& list, const std::string& label, std::string_view text) {
    // Stops at the first row that matches. Without a match the result is false, which tests also
    // use to show that something is gone from a list.
    for (const std::string& row : RowsOf(list))
      if (TextOf(row + "/" + label) == text) return Tap(row);
    return false;
  }
  bool TapHall(const std::string& name) { return TapRow(ground + "/halls", "board/Text", name); }
  // Checks that the panel is readable and saves a picture for people to look at. No test compares
  // the picture, and "out/" is relative to the working directory.
  void Look(const std::string& panel, const std::string& picture) {
    ExpectReadable(stage.Root().At(panel));
    stage.SavePicture("out/" + picture + ".png");
  }
  // Goes to the world of the immortals.
  void PassUp() {
    ASSERT_TRUE(
        Tap("Ground/CombatPanel/CombatInfoBg/combatBtnListrenjian/combatBtnList/changeMapBtn"));
    ASSERT_TRUE(Tap("Dialogs/MapChoosePanel/changeWorldBtn"));
    // The tap only asks for the journey. The player is in the other world once this flag has
    // changed.
    ASSERT_TRUE(Until([&] { return player.XianFanMapFlag == 1; }));
    Settle(8);
  }
  // Throws away the panels, the player's data and the scene. What a later Enter shows must then
  // come from the server and not from something the client still remembered.
  void LeaveTheGame() {
    MyUiManger::ClearDic();
    player.ClearData();
    // The builder is empty, so this scene brings nothing of its own when it takes the place of the
    // game's.
    Scenes::Add("login", [](SceneObject&) {});
    stage.scenes.Load("login");
    Wait();
  }
  // An unknown id makes at throw, so a missing building fails the test at once. The reference is
  // good only as long as the building stays in the map.
  const JianZaoInfo& Built(int id) { return *player.palace->JianZaoInfos.at(id); }
};

TEST_F(PalaceTest, ATowerThatWasBuiltUnheardStands) {
  constexpr int tower = 1001;
  Enter(Progress::End);
  EnterPalace();
  ASSERT_TRUE(Tap(palace + "#editBtn"));
  ASSERT_TRUE(TapRow("Dialogs/GongDianTuZhiPanel/items", "name", "聚灵塔") && Tap(sure));
  ASSERT_TRUE(Until([] { return Adventure::_instance->Now() == Adventure::Stage::Searching; }));
  // The request is sent by hand and not with TapCell, whose waits could let the answer in before
  // LoseAnswer gets to drop it.
  model.CtosBuildingOP(BuildingOp::Build, tower, 0, {19, 25});
  LoseAnswer();
  // The hall is found on the ground by the name on its board, so it was drawn without the answer
  // that reports it.
  EXPECT_TRUE(TapHall("聚灵塔"));
}

TEST_F(PalaceTest, ANestThatWasHatchedUnheardIsNotOfferedAgain) {
  Enter(Progress::End);
  EnterPalace();
  ASSERT_TRUE(Tap(ground + "/yushouyuan"));
  ASSERT_TRUE(Tap(pages + "LingShouYuanPanel/keys/#peiyuBtn"));
  ASSERT_TRUE(Tap(RowsOf(pages + "PeiYuLingShouPanel/PackageParent").at(0)));
  ASSERT_TRUE(Tap("Dialogs/LingShouInfoPanel/#FanYu"));
  LoseAnswerTo(sure);
  // The dialog belongs to a nest that has been used. It must close, or the player could hatch the
  // same nest again, while the page behind it stays.
  EXPECT_FALSE(IsShown("Dialogs/LingShouInfoPanel"));
  EXPECT_TRUE(IsShown(pages + "PeiYuLingShouPanel"));
  EXPECT_EQ(player.palace->_LingShouYuan->LingShouInfo.size(), 1u);
}

TEST_F(PalaceTest, APatrolThatNobodyHeardOfIsShown) {
  const std::string worlds = pages + "XunTianJingWorldPanel/",
                    occupy = worlds + "keys/#zhanlingBtn";
  // Joins the names of the players on all listed worlds into one text. A patrol brings other
  // worlds, so a changed text shows that the list is new.
  const auto names = [&] {
    std::string all;
    for (const std::string& world : RowsOf(worlds + "items")) all += TextOf(world + "/playerName");
    return all;
  };
  Enter(Progress::End);
  EnterPalace();
  ASSERT_TRUE(TapHall("巡天镜") && Tap(pages + "XunTianJingPanel/keys/#xunchaBtn"));
  const std::string before = names();
  ASSERT_TRUE(Tap(worlds + "keys/#xunchaBtn"));
  LoseAnswerTo(sure);
  Wait();
  EXPECT_NE(names(), before);
  for (const size_t world : {0, 1}) {
    // The rows are looked up anew in each round, as the list may have been rebuilt after the
    // connection was restored.
    ASSERT_TRUE(Tap(RowsOf(worlds + "items").at(world)));
    LoseAnswerTo(occupy);
    Wait();
    // One world more after each round, 1 and then 2: the server has counted each of the unheard
    // requests once.
    EXPECT_EQ(player.palace->localXunTianJingInfo->infos.size(), world + 1);
    EXPECT_TRUE(IsShown(RowsOf(worlds + "items").at(world) + "/taken"));
  }
  ASSERT_TRUE(Tap(RowsOf(worlds + "items").at(2)));
  // Enters again with the page open and a world chosen but not occupied, a choice that the server
  // hasn't been told.
  Enter(Progress::End);
  EXPECT_TRUE(IsShown(RowsOf(worlds + "items").at(2) + "/dituBg")) << "still chosen";
}

TEST_F(PalaceTest, ATowerIsBuiltMovedAndRaised) {
  constexpr int tower = 1001;
  Enter(Progress::End);
  EnterPalace();
  ASSERT_TRUE(Tap(palace + "#editBtn"));
  ASSERT_TRUE(TapRow("Dialogs/GongDianTuZhiPanel/items", "name", "聚灵塔"));
  // Read before the purchase is confirmed. Two refused places follow, and yet the tower must cost
  // 100 just once.
  const int stones = player.diamond;
  ASSERT_TRUE(Tap(sure));
  Panel::UpdateAll();  // as after a lost connection
  // The two refusals have different reasons, the land itself and another building. Both leave the
  // tower in hand, so the next cell can be tried right away.
  TapCell(20, 34);
  EXPECT_TRUE(WasTold("此地不可建造"));
  TapCell(25, 24);
  EXPECT_TRUE(WasTold("建筑物重叠"));
  stage.SavePicture("out/palace-edit.png");
  TapCell(19, 25);
  EXPECT_TRUE(WasTold("建造成功"));
  EXPECT_EQ(player.diamond, stones - 100);
  EXPECT_EQ(Built(tower).cell.x, 19);

  // Opens the catalogue and closes it without a choice. In the editing that remains, a tap on a
  // hall picks it up, and the next cell is its new place.
  ASSERT_TRUE(Tap(palace + "#editBtn"));
  ASSERT_TRUE(Tap("Dialogs/GongDianTuZhiPanel/#closeBtn"));
  ASSERT_TRUE(TapHall("聚灵塔"));
  TapCell(20, 25);  // on cells that the tower itself has covered until now
  EXPECT_TRUE(WasTold("操作成功"));

  // After the move the same tap opens the tower's page again instead of picking it up.
  ASSERT_TRUE(TapHall("聚灵塔"));
  const std::string page = "Dialogs/XianJieGongDianAbilityPanel/";
  ASSERT_TRUE(Tap(page + "keys/#upBtn"));
  EXPECT_EQ(TextOf(page + "facts/line/#playerName"), "建筑等级：2");
  Look("Dialogs/XianJieGongDianAbilityPanel", "palace-tower");

  // From here on the client starts with nothing, so place and level are what the server has
  // stored.
  LeaveTheGame();
  Enter(Progress::End);
  EnterPalace();
  EXPECT_EQ(Built(tower).cell.x, 20);
  EXPECT_EQ(Built(tower).cell.y, 25);
  ASSERT_TRUE(TapHall("聚灵塔"));
  EXPECT_EQ(TextOf(page + "facts/line/#playerName"), "建筑等级：2");
  ASSERT_TRUE(Tap(page + "keys/#deleBtn") && Tap(sure));
  // There is no such board any more. The tower was taken down and not just its page closed.
  EXPECT_FALSE(TapHall("聚灵塔"));
}

TEST_F(PalaceTest, AGardenIsFullOnlyWhenItsPlacesAreTaken) {
  Enter(Progress::End);
  EnterPalace();
  ASSERT_TRUE(Tap(ground + "/yushouyuan"));
  ASSERT_TRUE(Tap(pages + "LingShouYuanPanel/keys/#fuhuaBtn"));
  ASSERT_TRUE(Tap(pages + "LingShouFuHuaPanel/keys/key01") && Tap(sure));
  ASSERT_TRUE(Until([&] { return player.palace->_LingShouYuan->LingShouInfo.size() == 2; }));
  // A toast that came a little later would be missed by the next line without this wait.
  Wait();
  EXPECT_FALSE(WasTold("灵兽园繁育上限")) << "only two of the four places are taken";
  ASSERT_TRUE(Tap(pages + "LingShouFuHuaPanel/keys/key03") && Tap(sure));
  EXPECT_TRUE(Until([&] { return WasTold("灵兽园繁育上限"); }));
}

TEST_F(PalaceTest, BeastsGrowAndBringMaterials) {
  // A fox needs eight years until its harvest and brings six pieces of leather.
  constexpr int leather = 1803, foxNeeds = 8, foxBrings = 6;
  const std::string garden = pages + "LingShouYuanPanel/";
  Enter(Progress::End);
  EnterPalace();
  ASSERT_TRUE(Tap(ground + "/yushouyuan"));
  ASSERT_TRUE(Tap(garden + "keys/#fuhuaBtn"));
  ASSERT_TRUE(Tap(pages + "LingShouFuHuaPanel/keys/key03") && Tap(sure));
  ASSERT_TRUE(Until([&] { return player.palace->_LingShouYuan->LingShouInfo.size() == 4; }));
  ASSERT_TRUE(Tap(pages + "LingShouFuHuaPanel/#closeBtn"));

  // Puts the expected toast together from the item's name in the table, so another name there
  // doesn't break the test.
  const auto harvested = [&](int count) {
    return WasTold(fmt::format("获得{}x{}", tables->inventory[leather].name, count));
  };
  // After seven of the eight years the harvest must still be refused. One more year below makes it
  // due.
  LetPass((foxNeeds - 1) * year);
  ASSERT_TRUE(Tap(garden + "keys/#rewardBtn"));
  EXPECT_FALSE(WasTold("收获成功")) << "too early";
  LetPass(year);
  // Read directly before the harvest, so that only what this harvest brings is counted.
  const int owned = player.ComputeInventoryNum(leather);
  ASSERT_TRUE(Tap(garden + "keys/#rewardBtn"));
  EXPECT_TRUE(harvested(foxBrings));
  // At least 3 * 6 = 18 pieces for three foxes. More is allowed, as the bound isn't about what the
  // other beast brings.
  EXPECT_GE(player.ComputeInventoryNum(leather), owned + 3 * foxBrings);
  Look("Pages/LingShouYuanPanel", "palace-garden");

  // A beast that is raised brings more.
  ASSERT_TRUE(Tap(garden + "keys/#peiyuBtn"));
  Look("Pages/PeiYuLingShouPanel", "palace-beasts");
  ASSERT_TRUE(Tap(RowsOf(pages + "PeiYuLingShouPanel/LingShouParent").back()));
  ASSERT_TRUE(Tap("Dialogs/LingShouInfoPanel/forBeasts/#YiJianPeiYu"));
  ASSERT_TRUE(Tap(sure));
  EXPECT_EQ(TextOf("Dialogs/LingShouInfoPanel/growth/#jieduan"), "当前阶数：10");
  Look("Dialogs/LingShouInfoPanel", "palace-beast");
  // The harvest above began a new period, so the full eight years have to pass again.
  LetPass(foxNeeds * year);
  LoseAnswerTo("Dialogs/LingShouInfoPanel/forBeasts/#ShouHuoBtn");
  LetPass(3);  // the toast waits until the game's screen is back
  // A beast raised to stage 10 brings six times as much, 6 * 6 = 36 pieces.
  EXPECT_TRUE(Until([&] { return harvested(6 * foxBrings); }));
}

TEST_F(PalaceTest, AMessengerBringsTheName) {
  constexpr int nameCard = 523;
  Enter(Progress::End, [](Player& player) {
    // A palace whose record holds this name counts as one without a name, as the title checked
    // below shows.
    player.Of<TocUpdateDaoChangInfo>().name = "val";
    // The cards are taken away first because EnsureAtLeast only sets a lower limit. Together the
    // two lines leave exactly one card.
    std::erase_if(player.bags->Items, [](const auto& item) { return item.configID == nameCard; });
    EnsureAtLeast(player, nameCard, 1);
  });
  EnterPalace();
  EXPECT_EQ(TextOf(palace + "Image/#daochangName"), "无名氏道场");
  // A card for another name can't be used before there is a first one.
  PackageInventoryInfo::Instance().Show(player.GetInventoryInfo(nameCard, 1));
  Tap("Dialogs/PackageInventoryInfo/Bg/Info/btnList/sellBtn");
  EXPECT_FALSE(IsShown("Dialogs/FaZhiPanel"));
  PackageInventoryInfo::Instance().Hide();
  Settle(3);
  Look("Pages/JianZaoPanel/huadongImg", "palace-decree");
  MyLauncher::HideUi("JianZaoPanel");
  MyLauncher::Show("JianZaoPanel");  // as after a fight in a tower
  Settle(3);
  ASSERT_TRUE(Tap(palace + "huadongImg"));
  Settle(2);
  stage.Root().At("Dialogs/FaZhiPanel/Image/maskDescBg/#InputField").Get<TextField>()->Set("青云");
  ASSERT_TRUE(Tap("Dialogs/FaZhiPanel/Image/maskDescBg/#lingzhiBtn"));
  // The title is the chosen name with "道场" added, so the player enters the first part alone.
  EXPECT_EQ(TextOf(palace + "Image/#daochangName"), "青云道场");
  EXPECT_TRUE(IsShown(palace + "#taibaiBtn"));

  // Another name costs a card, which is kept until the name is written.
  PackageInventoryInfo::Instance().Show(player.GetInventoryInfo(nameCard, 1));
  ASSERT_TRUE(Tap("Dialogs/PackageInventoryInfo/Bg/Info/btnList/sellBtn"));
  EXPECT_EQ(player.ComputeInventoryNum(nameCard), 1);
  Settle(2);
  stage.Root().At("Dialogs/FaZhiPanel/Image/maskDescBg/#InputField").Get<TextField>()->Set("听松");
  ASSERT_TRUE(Tap("Dialogs/FaZhiPanel/Image/maskDescBg/#lingzhiBtn"));
  EXPECT_EQ(TextOf(palace + "Image/#daochangName"), "听松道场");
  // Writing the name has used up the card. The first name was free, for the card was still there
  // after it.
  EXPECT_EQ(player.ComputeInventoryNum(nameCard), 0);
}

TEST_F(PalaceTest, MineMirrorAndMansions) {
  const std::string mine = pages + "JinKuangPanel/", mirror = pages + "XunTianJingPanel/",
                    worlds = pages + "XunTianJingWorldPanel/", held = "Dialogs/XunChaRewardPanel/",
                    ruins = pages + "XianFuYiZhiPanel/", book = pages + "XianFuTuJianPanel/";
  Enter(Progress::End);
  EnterPalace();
  ASSERT_TRUE(TapHall("金矿"));
  Look("Pages/JinKuangPanel", "palace-mine");
  // A level can't be raised while a yield is waiting, so the test claims it first and then taps
  // the same key again.
  ASSERT_TRUE(Tap(mine + "keys/#upBtn"));
  EXPECT_TRUE(WasTold("无法升级，请先领取当前奖励"));
  ASSERT_TRUE(Tap(mine + "keys/#rewardBtn"));
  EXPECT_TRUE(WasTold("获取金币x3600万"));
  ASSERT_TRUE(Tap(mine + "keys/#upBtn"));
  EXPECT_EQ(TextOf(mine + "store/#chanchuSpeed"), "产出速度：3600万金钱/年");
  ASSERT_TRUE(Tap(mine + "#closeBtn"));

  ASSERT_TRUE(TapHall("巡天镜") && Tap(mirror + "keys/#xunchaBtn"));
  // Nothing is chosen yet, which must be answered with a toast and leave the page open for the
  // choice that follows.
  ASSERT_TRUE(Tap(worlds + "keys/#zhanlingBtn"));
  EXPECT_TRUE(WasTold("请选择要占领的小世界"));
  ASSERT_TRUE(Tap(RowsOf(worlds + "items").at(1)));
  Look("Pages/XunTianJingWorldPanel", "palace-worlds");
  ASSERT_TRUE(Tap(worlds + "keys/#zhanlingBtn"));
  EXPECT_FALSE(IsShown(worlds));
  EXPECT_EQ(TextOf(mirror + "worlds/count"), "小世界：1/2");
  // Two game years, which the dialog must show as the time of exploration. Claiming sets it back
  // to 0.
  LetPass(2 * year);
  ASSERT_TRUE(Tap(RowsOf(mirror + "worlds/list").at(0)));
  EXPECT_EQ(TextOf(held + "facts/#time"), "探索时间：2年");
  Look("Dialogs/XunChaRewardPanel", "palace-world");
  // The check below accepts a toast that merely begins with "获得", so those of earlier steps have
  // to go.
  toasts.clear();
  ASSERT_TRUE(Tap(held + "keys/#rewardBtn"));
  EXPECT_TRUE(std::ranges::any_of(toasts, [](auto& toast) { return toast.starts_with("获得"); }));
  EXPECT_EQ(TextOf(held + "facts/#time"), "探索时间：0年");
  // Giving up the world frees its place, and the count falls from 1/2 to 0/2.
  ASSERT_TRUE(Tap(held + "keys/#yiqiBtn") && Tap(sure));
  EXPECT_EQ(TextOf(mirror + "worlds/count"), "小世界：0/2");
  ASSERT_TRUE(Tap(mirror + "#closeBtn"));

  ASSERT_TRUE(Tap(palace + "#editBtn"));
  ASSERT_TRUE(TapRow("Dialogs/GongDianTuZhiPanel/items", "name", "仙府遗址") && Tap(sure));
  // The question only put the building in hand. This free cell is where it comes to stand.
  TapCell(19, 25);
  ASSERT_TRUE(TapHall("仙府遗址") && Tap(ruins + "keys/#xiangBtn"));
  Look("Pages/XianFuTuJianPanel", "palace-catalogue");
  ASSERT_TRUE(Tap(RowsOf(book + "list").at(0) + "/#enterBtn") && Tap(sure));
  ASSERT_TRUE(Tap(book + "#closeBtn"));
  Look("Pages/XianFuYiZhiPanel", "palace-ruins");

  // The player fights through the ruin once, finds a nest there, and sweeps it from then on.
  const std::string ruin = RowsOf(ruins + "list").at(0);
  // Adds up the nests of all kinds, since the test can't know which kind a ruin will yield.
  const auto nests = [&] {
    int count = 0;
    for (const auto& [index, nest] : player.palace->_LingShouYuan->items) count += nest->count;
    return count;
  };
  const int before = nests();
  ASSERT_TRUE(Tap(ruin + "/#enterBtn"));
  // Half a second per frame lets the fight go by in fewer frames. It is over when the manner of
  // combat is the normal one again.
  ASSERT_TRUE(Until([] { return Adventure::Manner() == CombatManner::Normal; }, 0.5f));
  EXPECT_GT(nests(), before);
  // The fight has led the player out of the palace, so he must go back before he can look at the
  // ruin.
  EnterPalace();
  ASSERT_TRUE(TapHall("仙府遗址"));
  EXPECT_EQ(TextOf(ruins + "#times"), "剩余次数：4");
  EXPECT_EQ(TextOf(ruin + "/#enterBtn/Text"), "扫荡");
  const int afterFight = nests();
  ASSERT_TRUE(Tap(ruin + "/#enterBtn"));
  // A sweep costs an attempt just as the fight did: 4 were left after the fight, now 3.
  EXPECT_EQ(TextOf(ruins + "#times"), "剩余次数：3");
  EXPECT_GT(nests(), afterFight);
  // The sweep shows its yield in a dialog, which is closed before the ruin's own keys can be
  // reached.
  ASSERT_TRUE(Tap("Dialogs/LixianPanel/sureBtn"));
  ASSERT_TRUE(Tap(ruin + "/#yiwangBtn") && Tap(sure));
  EXPECT_TRUE(RowsOf(ruins + "list").empty());
}

TEST_F(PalaceTest, TowersLeadBackToTheirPages) {
  Enter(Progress::End);
  EnterPalace();
  ASSERT_TRUE(Tap(palace + "#editBtn"));
  ASSERT_TRUE(TapRow("Dialogs/GongDianTuZhiPanel/items", "name", "双生塔") && Tap(sure));
  TapCell(19, 25);
  // Starts a fight in the tower and waits until its page is back by itself. The test doesn't open
  // it again, so a client that stayed on the battlefield would fail here.
  const auto climb = [&](const std::string& page) {
    ASSERT_TRUE(Tap(page + "#atkBtn"));
    ASSERT_TRUE(Until([&] { return IsShown(page); }, 0.5f));
    // The first fight was won, so the returning page must already show the next floor.
    EXPECT_EQ(TextOf(page + "tileGo/BossCard/note"), "第2层");
    ASSERT_TRUE(Tap(page + "Bg/#closeBtn"));
    EXPECT_TRUE(IsShown(palace)) << "back in the palace, where the tower stands";
  };
  ASSERT_TRUE(TapHall("双生塔"));
  climb(pages + "ChallengeCommonPanel/");
  stage.Root().At(palace + "#ScrollView").Get<MapView>()->ShowPoint({490, 495});  // it lies far off
  // Kept to compare with the place of the map after the climb. The two are compared exactly, as
  // the map isn't to move at all.
  const float left = stage.Root().At(ground).ScreenRect().min.x;
  ASSERT_TRUE(Tap(ground + "/wanxianlou"));
  climb(pages + "WanXianLouPanel/");
  EXPECT_EQ(stage.Root().At(ground).ScreenRect().min.x, left) << "the map is where he has left it";
}

TEST_F(PalaceTest, ThePeachTreesGrowAngry) {
  const std::string garden = pages + "PanTaoYuanPanel/";
  Enter(Progress::End);
  EnterPalace();
  ASSERT_TRUE(Tap(ground + "/pantaoyuan"));
  ASSERT_TRUE(Tap(garden + "trouble/#xiangfuBtn"));
  EXPECT_TRUE(WasTold("尚未激活"));
  // Does the day's work on the server directly. Any of the three kinds may be today's task, so all
  // three are counted up by 30.
  const auto work = [&] {
    server->WithPlayer(player.actorID, [](Visit& his) {
      for (const TaskManner what :
           {TaskManner::KillMonsterNum, TaskManner::Fuben, TaskManner::Cuilian})
        his.Count(what, 30);
    });
    // The progress was made without a request from the client. With this exchange the server has
    // an occasion to report it.
    model.CTosHeartBeat();
    Wait();
  };
  // Each day's task adds 10 to the trees' anger, so it stands at 50 after the fifth day.
  for (int days = 0; days < 5; ++days) {
    ASSERT_TRUE(Tap(garden + "keys/#qiyuBtn"));
    EXPECT_TRUE(player.taskItemDic.contains(player.PanTaoYuanTaskID));
    work();
    EXPECT_EQ(TextOf(garden + "trouble/#taskText"), "今日任务已完成");
    EXPECT_EQ(player.PanTaoYuanFengNuValue, 10 * (days + 1));
    // Three tasks are all there are.
    if (days >= 2) {
      model.CTosOpTask(player.PanTaoYuanTaskID, VQTASKOPTYPE_REWARD);
      EXPECT_TRUE(Until([&] { return WasTold("获得蟠桃x1"); })) << "for the garden's level";
    }
    // The next day brings the next task, so qiyuBtn can be tapped again at the start of the loop.
    LetPass(24 * hour);
    Wait();
  }
  Look("Pages/PanTaoYuanPanel", "palace-peaches");
  // The same key was refused on the first day. At an anger of 50 it hands out the last task.
  ASSERT_TRUE(Tap(garden + "trouble/#xiangfuBtn"));
  EXPECT_TRUE(WasTold("领取终极任务：平息园怒"));
}

TEST_F(PalaceTest, AGuestChangesNothing) {
  constexpr int host = 9000001;
  Enter(Progress::End);
  // Puts those values of the player's own palace into one text that a visit could spoil, so a
  // single comparison at the end covers them together.
  const auto own = [&] {
    return fmt::format("{} {} {} {} {}", player.daochangName, player.JKTime, player.daochangAnima,
                       player.palace->JianZaoInfos.size(),
                       player.palace->_LingShouYuan->items.size());
  };
  const std::string before = own();
  PassUp();
  model.CTosViewOtherInfo(host, 1, 0);
  Wait();
  ASSERT_TRUE(Tap("Dialogs/ChakanInfoPanel/keys/daochangBtn"));
  ASSERT_TRUE(IsShown(palace));
  Look("Pages/JianZaoPanel", "palace-visit");
  EXPECT_EQ(TextOf(palace + "Image/#daochangName"), "裴听澜道场");

  // Keys that would change something in the host's halls, each with the hall whose page it is on.
  struct {
    const char *hall, *key;
  } cases[] = {{"金矿", "Pages/JinKuangPanel/keys/#rewardBtn"},
               {"金矿", "Pages/JinKuangPanel/keys/#upBtn"},
               {"巡天镜", "Pages/XunTianJingPanel/keys/#xunchaBtn"},
               {"巡天镜", "Pages/XunTianJingPanel/keys/#deleBtn"},
               {"聚灵塔", "Dialogs/XianJieGongDianAbilityPanel/keys/#upBtn"}};
  for (const auto& [hall, key] : cases) {
    SCOPED_TRACE(key);
    // The refusals are worded alike, so without this the first one would count for all the others.
    toasts.clear();
    ASSERT_TRUE(TapHall(hall));
    ASSERT_TRUE(Tap(key));
    EXPECT_TRUE(WasTold("权限不足"));
    // Takes the part of the path before "/keys": "Pages/JinKuangPanel/keys/#upBtn" gives
    // "Pages/JinKuangPanel", whose closing key is tapped next.
    const std::string page(key, std::string_view(key).find("/keys"));
    ASSERT_TRUE(Tap(page + "/#closeBtn"));
  }
  // In another player's palace this key leads home instead of into editing, as the changed title
  // shows.
  ASSERT_TRUE(Tap(palace + "#editBtn"));
  EXPECT_EQ(TextOf(palace + "Image/#daochangName"), "听雪道场");
  // The host has such a tower and the player hasn't, so the halls on the ground have changed along
  // with the title.
  EXPECT_FALSE(TapHall("聚灵塔"));
  EXPECT_EQ(own(), before);
}

TEST_F(PalaceTest, ASpiritEyeIsTakenAndLeft) {
  const std::string page = pages + "DongTianPanel/", eye = "Dialogs/LingYanInfoPanel/keys/";
  Enter(Progress::End);
  PassUp();
  // Goes from the combat page over the world map to the land. The chain stops at the first tap
  // that fails, and the result tells whether the page was reached.
  const auto visit = [&] {
    return Tap("Bars/MenuBtn/CombatBtn") &&
           Tap("Ground/CombatPanel/CombatInfoBg/menuBtnList/mapBtn") &&
           Tap(world + "view/map/castles/209") && IsShown(page);
  };
  ASSERT_TRUE(visit());
  Look("Pages/DongTianPanel", "palace-land");
  // Copied into a string of its own, because the name is needed after the eye has changed hands
  // and the list has been loaded again.
  const std::string holder = std::string(player.fudiInfos.back()->name);
  const int id = player.fudiInfos.back()->fudiId;
  ASSERT_TRUE(TapRow(page + "two", "text", holder));
  Look("Dialogs/LingYanInfoPanel", "palace-eye");
  ASSERT_TRUE(Tap(eye + "#atkBtn"));
  EXPECT_TRUE(WasTold("占领成功"));
  EXPECT_EQ(player.lingyanID, id);
  ASSERT_TRUE(Until([] { return Adventure::Manner() == CombatManner::Normal; }, 0.5f));

  ASSERT_TRUE(visit());
  EXPECT_FALSE(TapRow(page + "two", "text", holder));
  // The player already holds an eye, so a free one must be refused until he has left his own.
  ASSERT_TRUE(TapRow(page + "two", "text", "聚灵眼") && Tap(eye + "#atkBtn"));
  EXPECT_TRUE(WasTold("当前已有灵眼"));
  ASSERT_TRUE(Tap("Dialogs/LingYanInfoPanel/#closeBtn"));
  LetPass(hour);
  toasts.clear();
  LoseAnswerTo(page + "own/forceRewardBtn");
  LetPass(3);
  EXPECT_TRUE(Until([&] { return WasTold("获得修为67500"); })) << toasts.back();
  EXPECT_EQ(player.lingyanID, 0);
  // One of the week's twenty hours was spent on the eye, which leaves nineteen.
  EXPECT_EQ(player.lingyanWeekLeftTime, 19 * hour);
  ASSERT_TRUE(TapRow(page + "two", "text", "聚灵眼") && Tap(eye + "#atkBtn"));
  EXPECT_NE(player.lingyanID, 0) << "he can occupy an eye again";

  // At the start of a new week, the open page of the player's spirit eye shows the new week's
  // hours.
  constexpr time_t monday = 1'400'450'400;  // at six in China
  ASSERT_TRUE(TapRow(page + "two", "text", player.playerName));
  // The present time is start + later, so this difference leads to one minute after the week has
  // begun.
  LetPass(int(monday + 60 - start - later));
  Wait();
  EXPECT_NE(TextOf("Dialogs/LingYanInfoPanel/baseInfo/#time"), "该玩家此周剩余时间：0");
}

TEST_F(PalaceTest, ImmortalsChooseTheirWorld) {
  Enter(Progress::End);
  PassUp();
  ASSERT_TRUE(Tap("Ground/CombatPanel/CombatInfoBg/menuBtnList/mapBtn"));
  ASSERT_TRUE(Tap(world + "head/changeBtn"));
  Look("Pages/XianJieWorldMapPanel", "palace-choice");
  // The numbers on the map and those of the worlds differ: the place world02 belongs to world 3.
  ASSERT_TRUE(Tap(pages + "XianJieWorldMapPanel/map/world02"));
  EXPECT_EQ(player.newworldID, 3);
  EXPECT_TRUE(IsShown(world));
  EXPECT_EQ(TextOf(world + "head/changeBtn/Text"), "南天离火境");
}

using PalaceServer = ServerTest;

// A player who stays on his spirit eye over two Mondays gets what was left of the first week, and
// all of the second one.
TEST_F(PalaceServer, AStayGoesOnIntoTheNewWeek) {
  enum {
    Eye = Paired::lingyanID,
    Since = Paired::lingyanTime,
    TimeLeft = Paired::lingyanWeekLeftTime
  };
  constexpr int32_t hour = 3600, day = 24 * hour;
  time_t now = DateTime{2026, 12, 4, 12}.Seconds();  // a Friday
  // The server reads the clock through this reference, so raising now further down is enough to
  // move its time.
  server.now = [&] { return now; };
  const int32_t actorID = Find<TocEnterGame>(Enter(1, Progress::Middle))->Info->ActorID;
  // The first eye of the table will do. Its rate is read from the table as well, so the expected
  // sum follows a change there.
  const LingYanData& eye = *(*tables.lingYanData.begin()).second;
  server.WithPlayer(actorID, [&](Visit& visit) {
    visit.player.SetValue(Eye, eye._id);
    visit.player.SetValue(Since, int32_t(now));
    // Five hours are left of the first week, fewer than the three days until Monday, so they are
    // used up in full.
    visit.player.SetValue(TimeLeft, 5 * hour);
  });
  // Leads from Friday the 4th to Tuesday the 15th of December, past the Mondays of the 7th and the
  // 14th.
  now += 11 * day;
  std::string letters;
  // The letters come among the answers to the login. The type number is compared before the cast,
  // which is valid for that one kind of message.
  for (const Received& each : Answers(TosEnterGame{.UserID = 1, .mtKey = "", .sKey = ""}))
    if (each.sub == envelopeOf<TocActorMailData>.sub)
      for (const MailInfo& mail : static_cast<const TocActorMailData*>(each.message.get())->infos)
        letters += mail.content;
  // Five hours from the first week and the twenty of the second make 25 hours at the eye's rate.
  // The week that began on the 14th isn't part of this letter.
  EXPECT_NE(letters.find(fmt::format("所得修为{}已入丹田", (5 + 20) * eye._xiuwei)),
            std::string::npos);
  // The player still holds the eye with the new week's full twenty hours. They are reckoned from
  // Monday the 14th at six and not from the login, so the time since then isn't lost to him.
  server.WithPlayer(actorID, [&](Visit& visit) {
    EXPECT_EQ(visit.ValueOf(Eye), eye._id);
    EXPECT_EQ(visit.ValueOf(TimeLeft), 20 * hour);
    EXPECT_EQ(DateTime::InChina(visit.ValueOf(Since)), (DateTime{2026, 12, 14, 6}));
  });
}

}  // namespace
