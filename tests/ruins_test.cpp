/*
 * Plays visits to the ruins through taps on the real screens, with a GameServer at the other end.
 * The fixture writes a player's record, starts the server on it and logs in; the tests then enter
 * a ruin, walk tile by tile and explore, and each of these helpers waits until the client is at
 * rest before the next step. Ways are strings of letters that depend on where the last one ended,
 * so a changed step shifts what follows. The checks compare the map's position, its tiles and the
 * loot with what the server should have granted, also after refusals and lost connections.
 */
#include "protocol/ruins.h"

#include <fstream>

#include "app/features.h"
#include "config/guide.h"
#include "config/worldmap.h"
#include "entered.h"
#include "features/combat/Adventure.h"
#include "features/ruins/MyTileMapManager.h"
#include "features/ruins/TileMapInfoPanel.h"
#include "features/ruins/YiJiInfoPanel.h"
#include "game.h"
#include "look.h"
#include "newfolder.h"
#include "noon.h"
#include "player/CharacterData.h"
#include "player/InventoryItem.h"
#include "player/records/MagicWeaopnItem.h"
#include "protocol/castle.h"
#include "protocol/operations.h"
#include "sandbox/newplayers.h"
#include "ui/SureDialoguePanel.h"

using namespace GameServerMessage;

namespace {

const std::string status = "Bars/TileInfoPanel/", sheet = "Bars/TileEventPanel/";
constexpr int chestItem = 401;

// A player who has got as far as the burial ground of swords, and has its key.
class RuinsTest : public GameTest {
 protected:
  // Prepares the record, then the server, then the login. This order is fixed, because the server
  // finds the player in its folder when he logs in.
  explicit RuinsTest(Progress progress = Progress::End) {
    RegisterFeatures();
    Player known = NewPlayer(
        *tables, {.userID = 7, .Head = 1, .Name = "云舟", .BaoGui = 1, .ChuSheng = 1}, progress, 1);
    // Marks every place of this type as won, with its boss beaten, so that none of them bars the
    // way on the world map.
    for (const auto [id, castle] : tables->castleData)
      if (castle->type == WorldMapType::GuaJiDian)
        known.Of<TocUpdateCastleInfo>().infos.push_back(
            {.id = id,
             .info = CastleDetailsInfo{
                 .id = id, .guajiInfo = CastleGuaJiInfo{.count = 300, .bKillBoss = true}}});
    // Raises the level where the chosen progress gives less than 10, and leaves a higher one
    // alone.
    known.props->JingjieLevel = std::max(known.props->JingjieLevel, 10);
    constexpr int key = 4;
    known.props->InventoryNumMax = 300;
    // Three keys, as an entry costs one and some tests look at what is left.
    known.bags->Items.push_back({.index = 4'000'000, .configID = key, .count = 3});
    // The stream is a temporary and closes at the end of this statement, so the record is complete
    // on disk before the server starts.
    std::ofstream(folder + "/7.player", std::ios::binary) << known.ToFile();
    server.emplace(folder, *tables);
    server->now = FromNoon;
    EXPECT_TRUE(EnterGame(*server));
    Wait();
    // This dialog doesn't come up in every case. Where it does, it has to go before other things
    // are tapped.
    if (IsShown("Dialogs/GonggaoPanel")) Tap("Dialogs/GonggaoPanel/sureBtn");
  }
  // Both are static and would carry over into the next test.
  ~RuinsTest() override {
    MyUiManger::ClearDic();
    Main::m_bMainUpdateFlag = false;
  }

  bool Until(const std::function<bool()>& reached) { return ::Until(*server, reached, 0.05f); }
  // Twelve frames of 0.05 seconds are 0.6 seconds of game time.
  void Wait(int frames = 12) { ::Wait(*server, frames, 0.05f); }
  // Tells whether the tap reached its target, not whether it had the wished effect. The wait gives
  // the effect time to show.
  bool Tap(const std::string& path) {
    const bool reached = stage.pointer.Tap(path);
    Wait();
    return reached;
  }

  // Enters the ruin from the world map, by taps.
  bool Enter() {
    // Each tap opens what the next one needs, and the chain ends at the first that fails. The
    // scene alone isn't enough at the end: the sheet shows that the map can be used.
    return Tap("Ground/CombatPanel/CombatInfoBg/combatBtnListrenjian/combatBtnList/"
               "tansuoInfoBtn") &&
           Tap("Pages/WorldMapPanel/view/map/castles/15") &&
           Tap("Dialogs/YiJiInfoPanel/prodeBtn") &&
           Until([&] { return stage.scenes.Active() == "tilemap" && IsShown(sheet); });
  }
  static MyTileMapManager& Map() { return *MyTileMapManager::_instance; }
  // The mode alone would be too little, because the figure also stands still while a move, an
  // update of tiles or an event is awaited.
  bool IsIdle() const {
    return Map().mode == PlayerMode::Idle && !model.Awaits<TosTileMapPlayerMove>() &&
           !model.Awaits<TosUpdateTileInfos>() && !model.Awaits<TosDoTileMapEvent>();
  }
  // Walks by tapping beside the figure: U, L, D and R mean up, left, down and right. Waits until
  // fights are over.
  void Walk(std::string_view way) {
    for (const char step : way) {
      // The letter's place in "ULDR" plus one picks the direction: U is 1 and L is 2. Entry 0
      // belongs to no letter.
      const Cell to = stepWays[std::string_view("ULDR").find(step) + 1];
      // Worked out anew for each step from where the figure stands. A step that is blocked leaves
      // it there, and the rest of the way goes on from that tile.
      const Vec2 at = Map().GridPosTrunLoacalPos(Map().Position() + to);
      stage.pointer.Press(at);
      // The press needs a frame of its own to be noticed before the release.
      stage.Frame(0.01f);
      stage.pointer.Release();
      Wait();
      // The wait before this lets the step begin, or the map might still look idle. The result is
      // ignored, so tests check the position after a walk.
      Until([&] { return IsIdle(); });
      Wait(4);
    }
  }
  bool Explore() {
    return Tap(sheet + "probeBtn") && Until([&] { return IsIdle(); });
  }
  void LoseConnection() {
    // Ends the connection before a single byte is sent, so the client loses it without an answer.
    server->cutAfter = 0;
    ComeBack();
  }
  void LoseAnswerTo(const std::string& key) {
    server->cutAfter = 1;  // after the first byte of the answer
    ASSERT_TRUE(Tap(key));
    ComeBack();
  }
  // Goes through the question about the lost connection and the new login, and returns when the
  // client has found its place again.
  void ComeBack() {
    ASSERT_TRUE(Until([] { return SureDialoguePanel::Asks("duanwangChoanglian"); }));
    stage.pointer.Tap("Questions/SureDialoguePanel/keys/cancleBtn");
    ASSERT_TRUE(SureDialoguePanel::Asks("duanwangChoanglian"))
        << "this tap was meant for the map, so the question ignores it";
    SureDialoguePanel::Instance().Hide();
    // Set here because the dialog was hidden instead of answered. The client clears it when the
    // return is complete, which the wait below relies on.
    model.bDaunWangChongLian = true;
    main.OnConnectedToServer();
    ASSERT_TRUE(Until([&] { return !model.bDaunWangChongLian; }));
    Wait(40);
  }
  // Counts the things found on this visit, over all stacks. They are kept apart from the player's
  // own inventory until he leaves.
  int Loot() const {
    int count = 0;
    for (const auto& stack : player.yijiwarItemList) count += stack->count;
    return count;
  }

  const std::string folder = NewFolder("ruins");
  // Optional, because the server may only start once the constructor has written the record into
  // the folder.
  std::optional<GameServer> server;
};

TEST_F(RuinsTest, AVisitFromTheDoorToTheExit) {
  // The player may own some of these already, so the end of the visit is compared with this
  // number.
  const int owned = player.ComputeInventoryNum(chestItem);
  ASSERT_TRUE(Enter());
  Wait(60);
  stage.SavePicture("out/ruin.png");
  ExpectReadable(stage.Root().At("Bars"));
  ASSERT_EQ(Map().Position(), (Cell{2, 1}));

  // A finger that stays on a monster only asks how strong it is.
  stage.pointer.Press(Map().GridPosTrunLoacalPos({3, 4}));
  Wait(30);
  EXPECT_TRUE(IsShown("Bars/FightInfoPanel"));
  ExpectReadable(stage.Root().At("Bars/FightInfoPanel"));
  stage.SavePicture("out/monster.png");
  stage.pointer.Release();
  Wait();
  EXPECT_FALSE(IsShown("Bars/FightInfoPanel"));
  ASSERT_EQ(Map().Position(), (Cell{2, 1}));

  // Gives the character a treasure that starts without experience, to see that a fight adds some.
  const auto treasure = std::make_shared<MagicWeaopnItem>();
  player.character01->magicWeaponItem = std::make_shared<InventoryItem>();
  player.character01->magicWeaponItem->magicWeaponItem = treasure;
  // From (2,1) one step right to (3,1) and three up to (3,4), the last of them through the
  // monster.
  Walk("RUUU");
  EXPECT_EQ(Map().Position(), (Cell{3, 4})) << "where the monster was";
  EXPECT_GT(treasure->exp, 0);
  EXPECT_FALSE(TileMapInfoPanel::_instance->At({3, 4}));
  EXPECT_TRUE(TileMapInfoPanel::_instance->At({8, 4})) << "the fight has drawn out another monster";
  // Down to (3,2) and right to (6,2), where the chest is.
  Walk("DDRRR");
  stage.SavePicture("out/chest.png");
  ASSERT_TRUE(Explore());
  EXPECT_FALSE(TileMapInfoPanel::_instance->At({6, 2}));
  EXPECT_EQ(Loot(), 1);
  ASSERT_TRUE(Tap(status + "keys/beibaoBtn"));
  ExpectReadable(stage.Root().At("Dialogs/TilePackagePanel"));
  stage.SavePicture("out/ruinbag.png");
  ASSERT_TRUE(Tap("Dialogs/TilePackagePanel/closeBtn"));
  // Nobody asked for this message. It changes what the client shows, but not what the server has
  // noted as found.
  server->PushToAll(TocYiJiOp{
      .optype = VisitOp::TellBag, .bSuccess = true, .items = {{.id = chestItem, .count = 3}}});
  EXPECT_TRUE(Until([&] { return Loot() == 3; })) << "the server tells the bag by itself";

  // The gate opens when the lever is found.
  Walk("RUUUURR");
  EXPECT_EQ(Map().Position(), (Cell{8, 6}));
  // To (7,7), where the lever is.
  Walk("LU");
  ASSERT_TRUE(Explore());
  // Now the same row can be walked to its end at (11,6), and the way up from there leads to the
  // second floor.
  Walk("DRRRRUU");
  EXPECT_EQ(Map().MapMinid, 2);
  EXPECT_EQ(Map().Position(), (Cell{2, 1}));
  Wait(60);
  stage.SavePicture("out/deep.png");
  Walk("L");
  ASSERT_TRUE(Tap(sheet + "probeBtn"));
  ASSERT_TRUE(Until([&] { return stage.scenes.Active() == "003"; }));
  // One more and not three: the server hands over the single item from the chest, whatever it told
  // about the bag.
  EXPECT_EQ(player.ComputeInventoryNum(chestItem), owned + 1);
  EXPECT_EQ(player.TilePlayerPosInfo.enterYiJiID, 0);
}

TEST_F(RuinsTest, WhoTapsBesideTheMovingFigureGoesOn) {
  ASSERT_TRUE(Enter());
  const SceneObject& figure = stage.Root().At("Ground/MyTileMapManager/map/walker");
  for (const Cell next : {Cell{3, 1}, Cell{4, 1}}) {
    // Aims beside the figure as it is drawn at this moment. The second tap comes as soon as the
    // position has changed, when the figure may still be on its way to the new tile.
    stage.pointer.Press(figure.ScreenRect().Center() + Vec2{60, 0});
    stage.Frame(0.01f);
    stage.pointer.Release();
    ASSERT_TRUE(Until([&] { return Map().Position() == next; }));
  }
}

// Two parties that hardly hurt each other take more than a hundred actions.
TEST_F(RuinsTest, NoFightHoldsThePlayerForLong) {
  ASSERT_TRUE(Enter());
  const int monster = TileMapInfoPanel::_instance->At({3, 4})->data->tileID;
  // A real fight serves as the pattern. Its first action is repeated until there are 150, more
  // than a player should have to watch one by one.
  TocFight fight = server->Fight(server->Others()[0], tables->combatPoint[100101]);
  ASSERT_FALSE(fight.infos.empty());
  while (fight.infos.size() < 150) fight.infos.push_back(fight.infos.front());
  // Given straight to the panel, so the server has no part in this fight and can't end it.
  TileMapInfoPanel::_instance->Show({.tileDataID = monster, .fightInfo = fight});
  ASSERT_EQ(Map().mode, PlayerMode::Fight);
  Settle(30);
  EXPECT_EQ(Map().mode, PlayerMode::Idle);
}

TEST_F(RuinsTest, WhoExploresWhileAStepIsAwaitedGoesOn) {
  ASSERT_TRUE(Enter());
  stage.pointer.Press(Map().GridPosTrunLoacalPos({3, 1}));
  stage.Frame(0.01f);
  stage.pointer.Release();
  // Tapped through the pointer and not with the fixture's Tap, which would wait and let the answer
  // to the step come in first.
  ASSERT_TRUE(stage.pointer.Tap(sheet + "probeBtn"));
  ASSERT_TRUE(Until([&] { return Map().Position() == Cell{3, 1}; }));
  Settle(3);
  EXPECT_TRUE(IsIdle());
}

// The way leads past monsters, and a player who is wounded stays so.
TEST_F(RuinsTest, TheLastFloor) {
  const auto life = [&] { return player.TilePlayerPosInfo.hpInfo->hp; };
  ASSERT_TRUE(Enter());
  const int64_t whole = life();
  // Through the monster at (3,4) to (3,5), and then right to (5,5).
  Walk("RUUUURR");
  EXPECT_LT(life(), whole) << "there is a trap";
  // Right to (8,5) and down to (8,4), onto the monster that the first fight has drawn out.
  Walk("RRRD");
  EXPECT_FALSE(TileMapInfoPanel::_instance->At({8, 4}));
  EXPECT_LT(life(), whole) << "he fought with the hit points that he had left";
  // The player has brought some medicine along.
  const int64_t wounded = life();
  const std::string bag = "Dialogs/TilePackagePanel/";
  ASSERT_TRUE(Tap(status + "keys/beibaoBtn") && Tap(bag + "menu/Btn02") &&
              Tap(bag + "list/cell(Clone)"));
  const std::string take = "Dialogs/PackageInventoryInfo/Bg/Info/btnList/sellBtn";
  ASSERT_TRUE(Tap(take));
  EXPECT_GT(life(), wounded);
  // Only the client's number is changed, to see the button at full health. The true one is kept
  // and put back below, so that both sides agree again.
  const int64_t healed = std::exchange(player.TilePlayerPosInfo.hpInfo->hp, whole);
  Settle(1.2f);
  EXPECT_LT(stage.Root().At(take).Alpha(), 1) << "medicine can't be used at full health";
  player.TilePlayerPosInfo.hpInfo->hp = healed;
  ASSERT_TRUE(Tap("Dialogs/PackageInventoryInfo/Bg/closeBtn") && Tap(bag + "closeBtn"));
  Walk("UUULUD");
  ASSERT_TRUE(Explore());
  Walk("DRRRRUU");
  ASSERT_EQ(Map().MapMinid, 2);
  // Looked at before the fight, so that the check after it shows a change.
  EXPECT_FALSE(TileMapInfoPanel::_instance->At({6, 9}));
  // Up to (2,2), right to (10,2) and up to (10,9), where the last monster of this floor stands.
  // Four steps left from there are the stairs at (6,9).
  Walk("URRRRRRRRUUUUUUU");
  ASSERT_TRUE(TileMapInfoPanel::_instance->At({6, 9}))
      << "the stairs appear when the last monster is beaten";
  Walk("LLLL");
  ASSERT_EQ(Map().MapMinid, 3);
  // The portal may take the player to any floor. Monsters that he has beaten stay beaten, even
  // after a lost connection.
  LoseConnection();
  Walk("RRRUULUUR");
  EXPECT_EQ(Map().Position(), (Cell{2, 1}));
  // One place for each floor, as the portal's goal isn't known: the monsters beaten on the first
  // two, and for the third just the tile where the figure stands.
  const Cell beaten[] = {{3, 4}, {10, 9}, {2, 1}};
  EXPECT_FALSE(TileMapInfoPanel::_instance->At(beaten[Map().MapMinid - 1]));
  Walk("R");
  EXPECT_EQ(Map().Position(), (Cell{3, 1}));
}

TEST_F(RuinsTest, EachDoorLeadsToItsOwnRuinForItsPrice) {
  // The ship's own first floor is number 4, and entering it takes one of the same keys.
  constexpr int ship = 17, hold = 4, key = 4;
  const int keys = player.ComputeInventoryNum(key);
  YiJiInfoPanel::Instance().Show(ship);
  ASSERT_TRUE(Tap("Dialogs/YiJiInfoPanel/prodeBtn"));
  ASSERT_TRUE(Until([&] { return stage.scenes.Active() == "tilemap" && IsShown(sheet); }));
  EXPECT_EQ(Map().MapMinid, hold);
  EXPECT_EQ(player.ComputeInventoryNum(key), keys - 1);
  Walk("UUUUULLDDD");
  constexpr float longNumber = 180;
  // The numbers of a fight are drawn here. Their middle must keep this distance from the left edge
  // of the map, or long ones would be cut off.
  EXPECT_GT(stage.Root().At("Ground/MyTileMapManager/map/world/texts").ScreenRect().Center().x -
                stage.Root().At("Ground/MyTileMapManager/map").ScreenRect().min.x,
            longNumber)
      << "the guard stands at the edge of the screen";
  ASSERT_TRUE(Explore());
  Walk("UUURRRUUU");
  EXPECT_EQ(Map().Position(), (Cell{4, 9})) << "the gate is open, and its guard beaten";
}

// Each floor of this ruin is a page of a book. The last page may lead to any of them.
TEST_F(RuinsTest, ABookIsReadToItsEnd) {
  constexpr int pool = 20, lastPage = 7;
  YiJiInfoPanel::Instance().Show(pool);
  ASSERT_TRUE(Tap("Dialogs/YiJiInfoPanel/prodeBtn"));
  ASSERT_TRUE(Until([&] { return stage.scenes.Active() == "tilemap" && IsShown(sheet); }));
  Walk("RRRURRUUUUUU");
  EXPECT_EQ(Map().MapMinid, 6);
  Walk("URUULLUUUURRRRDDLL");
  ASSERT_EQ(Map().MapMinid, lastPage);
  stage.SavePicture("out/lastpage.png");
  // Where the last page leads may differ, so only the position is checked afterwards and not the
  // floor.
  Walk("RRRRRUUUUUULLLDDD");
  EXPECT_EQ(Map().Position(), (Cell{2, 1})) << "the place where each page begins";
}

// The player also keeps what he has found, and doesn't get it twice.
TEST_F(RuinsTest, ALostConnectionKeepsThePlace) {
  ASSERT_TRUE(Enter());
  // Right, up and right again to the chest at (6,2). This way avoids the monster at (3,4), which
  // is checked at the end.
  Walk("RURRR");
  ASSERT_TRUE(Explore());
  // To (7,2) and up to the lever at (7,7).
  Walk("RUUUUU");
  ASSERT_TRUE(Explore());
  Walk("DRRRRUU");
  ASSERT_EQ(Map().MapMinid, 2);
  Walk("RU");
  const Cell place = Map().Position();
  ASSERT_EQ(place, (Cell{3, 2}));

  // Two rounds, because a second loss must neither move the player nor give him the chest's item
  // again.
  for (int times = 1; times <= 2; ++times) {
    // In the second round, as if the player had begun the game in the ruin.
    player.isEnterGame = times == 1;
    LoseConnection();
    EXPECT_EQ(stage.scenes.Active(), "tilemap");
    EXPECT_EQ(Map().MapMinid, 2);
    EXPECT_EQ(Map().Position(), place);
    EXPECT_EQ(Loot(), 1);
  }

  // Back on the first floor, the server knows what has happened there.
  Walk("RRRRRRUURUULLLL");
  EXPECT_EQ(Map().MapMinid, 1);
  EXPECT_EQ(Map().Position(), (Cell{2, 2}));
  EXPECT_FALSE(TileMapInfoPanel::_instance->At({6, 2})) << "the chest was opened";
  // The monster that he went around is still there, so the floor wasn't simply emptied.
  EXPECT_TRUE(TileMapInfoPanel::_instance->At({3, 4}));
}

// The client reported this step before the fight. After the reconnect it must not take the step
// again.
TEST_F(RuinsTest, ALostConnectionInAFightKeepsThePlaceToo) {
  ASSERT_TRUE(Enter());
  // To (3,3), right below the monster.
  Walk("RUU");
  // Not done with Walk, which would wait until the fight is over. The connection has to end in the
  // middle of it.
  stage.pointer.Press(Map().GridPosTrunLoacalPos(Map().Position() + stepWays[1]));
  stage.Frame(0.01f);
  stage.pointer.Release();
  ASSERT_TRUE(Until([] { return TileMapInfoPanel::_instance->GetIsFighting(); }));
  Wait(4);
  EXPECT_EQ(stage.Root().At(status + "posText").Get<Text>()->Get(), "遗迹：(3,3)")
      << "the new place is only shown after the fight";
  LoseConnection();
  ASSERT_TRUE(Until([&] { return !TileMapInfoPanel::_instance->GetIsFighting() && IsIdle(); }));
  EXPECT_EQ(Map().Position(), (Cell{3, 4}));
  EXPECT_FALSE(TileMapInfoPanel::_instance->At({3, 4}));
}

// The server has let the player in, given him a find, and let him out, but all answers were lost.
// An entry that it refused before doesn't count any more.
TEST_F(RuinsTest, AnAnswerThatIsLostAtTheDoorLeavesHimOnOneSideOfIt) {
  // Both are needed, as the scene is active before its sheet can be used.
  const auto isWithin = [&] { return stage.scenes.Active() == "tilemap" && IsShown(sheet); };
  constexpr int ruin = 15;
  YiJiInfoPanel::Instance().Show(ruin);
  server->refuseWith = 1;
  ASSERT_TRUE(Tap("Dialogs/YiJiInfoPanel/prodeBtn"));
  server->refuseWith = 0;
  // Waits until the adventure has no request of its own under way.
  ASSERT_TRUE(Until([] { return Adventure::_instance->Now() == Adventure::Stage::Searching; }));
  LoseAnswerTo("Dialogs/YiJiInfoPanel/prodeBtn");
  ASSERT_TRUE(Until(isWithin));
  // Three seconds in which a late effect of the refused entry could still throw him out.
  Wait(60);
  ASSERT_TRUE(isWithin());
  Walk("RURRR");
  EXPECT_EQ(Map().Position(), (Cell{6, 2}));
  LoseAnswerTo(sheet + "probeBtn");
  EXPECT_TRUE(WasTold("获得：混元天晶 x1"));

  ASSERT_TRUE(Tap(status + "keys/huichengBtn"));
  // The server has let him out by now, but the client learns it only when it comes back.
  LoseAnswerTo("Questions/TileMapSurePanel/keys/sureBtn");
  EXPECT_TRUE(Until([&] { return stage.scenes.Active() == "003"; }));
  EXPECT_TRUE(Until([&] { return WasTold("获得混元天晶x1"); }));
  EXPECT_EQ(player.TilePlayerPosInfo.enterYiJiID, 0)
      << "he counts as outside, so that questions can appear again";
}

TEST_F(RuinsTest, RefusalsLeaveTheMapAlive) {
  ASSERT_TRUE(Enter());
  Walk("RUUUUUUL");
  ASSERT_EQ(Map().Position(), (Cell{2, 7})) << "beside the old man";
  ExpectReadable(stage.Root().At("Bars"));
  stage.SavePicture("out/oldman.png");
  // Tries something while the server refuses it, then walks a step left and back. The figure must
  // not have moved in between, and the map must still take steps.
  const auto refuse = [&](const std::function<void()>& wish) {
    // The way there ended at (2,7), so the steps go to (1,7) and back.
    const Cell before = Map().Position();
    server->refuseWith = 1;
    wish();
    Wait(60);
    server->refuseWith = 0;
    EXPECT_EQ(Map().Position(), before);
    Walk("L");
    EXPECT_EQ(Map().Position(), before + stepWays[2]);
    Walk("R");
    EXPECT_EQ(Map().Position(), before);
  };
  refuse([&] { Walk("R"); });
  refuse([&] { Tap(sheet + "probeBtn"); });
  // The way home asks first. The refusal comes after the question, so the scene is checked below.
  refuse([&] {
    Tap(status + "keys/huichengBtn");
    EXPECT_TRUE(Tap("Questions/TileMapSurePanel/keys/sureBtn"));
  });
  EXPECT_EQ(stage.scenes.Active(), "tilemap");

  // The person on this tile gives a casket to everybody who talks to him.
  EXPECT_FALSE(TileMapInfoPanel::_instance->At({3, 8}));
  ASSERT_TRUE(Explore());
  EXPECT_TRUE(TileMapInfoPanel::_instance->At({3, 8}));
  // Up to (2,8) and right to (3,8), where the casket has appeared.
  Walk("UR");
  EXPECT_EQ(stage.Root().At(sheet + "desc").Get<Text>()->Get(), "箱上落满了灰，锁早已锈断。")
      << "the text describes the casket, not the ground below it";
  ASSERT_TRUE(Explore());
  EXPECT_EQ(Loot(), 1);
  Walk("R");
  ASSERT_TRUE(Explore());
  EXPECT_EQ(stage.Root().At(sheet + "desc").Get<Text>()->Get(), "剑字已经淡去。")
      << "the stone stays";
  // Back to the man at (2,7), to ask him a second time.
  Walk("LLD");
  ASSERT_TRUE(Explore());
  EXPECT_FALSE(TileMapInfoPanel::_instance->At({3, 8})) << "the man gives only one casket";
}

// While the player is in a ruin no team sets out without him. When he is back, the guides notice
// what he reaches next.
TEST_F(RuinsTest, WhoComesBackGoesOnWithTheGame) {
  constexpr int dungeon = 10001, forTowers = 20;
  player.chushengTime = 1700000000;  // a role that is guided
  // Stops the clock, because a player who joins the team would call him back.
  server->now = [now = time(nullptr)] { return now; };
  model.CTosCreateMultipleInstanceTeam(dungeon, "云舟的队伍", "", false, 0);
  ASSERT_TRUE(Until([&] { return IsShown("Pages/DuorenFangjianPanel"); }));
  ASSERT_TRUE(Tap("Bars/MenuBtn/CombatBtn") && Enter());
  ASSERT_TRUE(Tap(status + "keys/huichengBtn") && Tap("Questions/TileMapSurePanel/keys/sureBtn"));
  ASSERT_TRUE(Until([&] { return stage.scenes.Active() == "003"; }));
  // The game is back, so the team's list may come up now, which it must not do inside a ruin.
  model.CTosActorMultipleInstanceTeamData(dungeon, true, 0);
  EXPECT_TRUE(Until([&] { return IsShown("Pages/DuorenZuduiPanel"); }))
      << "the list of other teams";
  Wait(40);
  // Despite its name, this field is true once the button is open. The test closes the button and
  // waits for the guides to open it again.
  bool& isOpen = player.unlockedButtons().at(forTowers)->is_Lock;
  isOpen = false;
  // The progress that the guides have to notice.
  ++player.maxMapID;
  EXPECT_TRUE(Until([&] { return isOpen; }));
}

class WeakRuinsTest : public RuinsTest {
 protected:
  // The same ruin and key, but a player too weak for the first monster.
  WeakRuinsTest() : RuinsTest(Progress::Beginner) {}
};

TEST_F(WeakRuinsTest, WhoIsBeatenLosesWhatHeFound) {
  constexpr int ruin = 15;
  YiJiInfoPanel::Instance().Show(ruin);
  ExpectReadable(stage.Root().At("Dialogs/YiJiInfoPanel"));
  stage.SavePicture("out/ruindoor.png");
  ASSERT_TRUE(Tap("Dialogs/YiJiInfoPanel/prodeBtn"));
  ASSERT_TRUE(Until([&] { return stage.scenes.Active() == "tilemap" && IsShown(sheet); }));
  // To the chest at (6,2), so that there is something to lose.
  Walk("RURRR");
  ASSERT_TRUE(Explore());
  ASSERT_EQ(Loot(), 1);
  // Left to (3,2), up to (3,3) and then against the monster at (3,4). The defeat leaves the figure
  // on the tile before it.
  Walk("LLLUU");
  EXPECT_EQ(Map().Position(), (Cell{3, 3})) << "the monster is still in the way";
  EXPECT_TRUE(TileMapInfoPanel::_instance->At({3, 4}));
  EXPECT_EQ(Loot(), 0);
  Walk("DD");  // the first tap closes the log of the fight
  EXPECT_EQ(Map().Position(), (Cell{3, 2}));
}

}  // namespace
