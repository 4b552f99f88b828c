#include <filesystem>
#include <fstream>

#include "app/features.h"
#include "config/monster.h"
#include "entered.h"
#include "features/combat/CombatPanel.h"
#include "game.h"
#include "look.h"

using namespace GameServerMessage;

namespace {

const std::string adventure = "Ground/CombatPanel/CombatInfoBg/",
                  keys = adventure + "combatBtnListrenjian/combatBtnList/";

// A player whom the server knows already, with the stand-in server behind him.
class MapTest : public GameTest {
 protected:
  MapTest() {
    RegisterFeatures();
    std::filesystem::remove_all(folder);
    std::filesystem::create_directories(folder);
  }
  ~MapTest() override {
    MyUiManger::ClearDic();
    Main::m_bMainUpdateFlag = false;
  }

  // The server's player; `change` makes him what the test needs.
  void Begin(Progress progress, const std::function<void(Player&)>& change) {
    Player known = NewPlayer(
        *tables, {.userID = 7, .Head = 1, .Name = "云舟", .BaoGui = 1, .ChuSheng = 1}, progress, 1);
    change(known);
    std::ofstream(folder + "/7.player", std::ios::binary) << Encode(known);
    server.emplace(folder, *tables);
    ASSERT_TRUE(EnterGame(*server));
    Wait();
    if (IsShown("Dialogs/GonggaoPanel")) Tap("Dialogs/GonggaoPanel/sureBtn");
  }
  bool Until(const std::function<bool()>& reached) { return ::Until(*server, reached, 0.05f); }
  void Wait() {
    int frames = 60;
    Until([&] { return --frames == 0; });
  }
  bool Tap(const std::string& path) {
    const bool reached = stage.pointer.Tap(path);
    Wait();
    return reached;
  }

  const std::string folder = testing::TempDir() + "map";
  std::optional<GameServer> server;
};

TEST_F(MapTest, WhoBeatsTheLordGoesOnToTheNextMap) {
  Begin(Progress::Middle, [](Player& known) { known.props->MapID = known.props->MaxMapID = 1001; });
  const std::string list = "Dialogs/MapChoosePanel/listGo";
  for (int map : {1001, 1002}) {
    SCOPED_TRACE(map);
    ASSERT_EQ(player.mapID, map);
    ASSERT_TRUE(Tap(adventure + "menuBtnList/tiaozhanBtn"));
    ASSERT_TRUE(Until([&] { return player.maxMapID == map + 1; }));
    ASSERT_TRUE(Until([] { return Adventure::Manner() == CombatManner::Normal; }));
    ASSERT_TRUE(Tap(keys + "changeMapBtn"));
    ExpectReadable(stage.Root().At("Dialogs/MapChoosePanel"));
    SceneObject& next = *stage.Root().At(list).Children().back();
    EXPECT_NE(next.At("viptext").Get<Text>()->Get().find(tables->mapData[map + 1].name),
              std::string::npos);
    next.Get<TouchArea>()->tapped.Fire();
    ASSERT_TRUE(
        Until([&] { return Adventure::MapID() == map + 1 && CombatUI::_instance->IsRunning(); }));
  }
}

}  // namespace
