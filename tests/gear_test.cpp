#include <filesystem>

#include "app/features.h"
#include "config/monster.h"
#include "features/items/SellItemPanel.h"
#include "game.h"
#include "look.h"
#include "net/GlobleIPConfig.h"
#include "player/CharacterData.h"
#include "protocol/bag.h"
#include "protocol/fight.h"
#include "protocol/ids.h"
#include "protocol/loginservice.h"
#include "sandbox/GameServer.h"

using namespace GameServerMessage;

namespace {

const std::string bag = "Pages/InventoryUI/", sheet = "Dialogs/PackageInventoryInfo/Bg/Info/",
                  gear = "Dialogs/EquipInofo/", firstCell = bag + "Grid/cell(Clone)";

// A new player who has entered the game, with the stand-in server behind him.
class GearTest : public GameTest {
 protected:
  explicit GearTest(Progress progress = Progress::Beginner) {
    server.progressOf = [=](int) { return progress; };
    RegisterFeatures();
    main.Object().KeepAcrossScenes();
    Varne::GlobleIPConfig::s_GameServerPort = server.Port();
    Main::m_bMainUpdateFlag = true;
    player.userID = 7;
    model.bDaunWangChongLian = true;
    main.OnConnectedToServer();
    EXPECT_TRUE(Until([&] { return IsShown("Pages/CreateCharacterPanel"); }));
    stage.Root().At("Pages/CreateCharacterPanel").SetActive(false);
    model.CTosSet(player.userID, 1, "云舟", 1, 1);
    EXPECT_TRUE(Until([&] { return !model.Awaits<TosSetChar>(); }));
    Main::m_bSendEnterGame = true;
    EXPECT_TRUE(Until([&] { return !model.bDaunWangChongLian && !model.Awaits<TosHeartBeat>(); }));
    stage.scenes.Load("003");
    Settle();
  }
  ~GearTest() override {
    MyUiManger::ClearDic();
    Main::m_bMainUpdateFlag = false;
  }

  bool Until(const std::function<bool()>& reached) {
    for (int frame = 0; frame < 30000 && !reached(); ++frame) {
      server.Step(1);
      stage.Frame(0.005f);
    }
    return reached();
  }
  void Wait() {
    int frames = 60;
    Until([&] { return --frames == 0; });
  }
  float Strength() const {
    const BattleProperty& stats = player.character01->battleProperty;
    return stats._hpMax + stats._crdt + stats._atkMax + stats._magicMax;
  }
  size_t Worn() const { return player.character01->equipInCharacterItemData.size(); }

  static std::string NewFolder() {
    const std::string folder = testing::TempDir() + "gear";
    std::filesystem::remove_all(folder);
    std::filesystem::create_directories(folder);
    return folder;
  }

  GameServer server{NewFolder(), *tables};
};

TEST_F(GearTest, WhatAFightGaveMakesStronger) {
  const size_t before = player.inventoryItemlist.size(), worn = Worn();
  const auto& points = tables->mapData[player.mapID].combatPointIDs;
  for (int fight = 0; fight < 300 && player.inventoryItemlist.size() == before; ++fight) {
    model.CTosNewFightReward(points[static_cast<size_t>(fight) % points.size()]);
    ASSERT_TRUE(Until([&] { return !model.Awaits<TosNewFightReward>(); }));
  }
  ASSERT_GT(player.inventoryItemlist.size(), before);

  ASSERT_TRUE(Tap("Bars/MenuBtn/PackageBtn"));
  ExpectReadable(stage.Root().At("Pages/InventoryUI"));
  stage.SavePicture("out/bag.png");
  const float strength = Strength();
  for (const bool isRefused : {true, false}) {
    SCOPED_TRACE(isRefused);
    server.refuseWith = isRefused ? QuorinProto::RET_FAIL : 0;
    ASSERT_TRUE(Tap(firstCell));
    ExpectReadable(stage.Root().At("Dialogs/EquipInofo"));
    stage.SavePicture("out/gear.png");
    ASSERT_TRUE(Tap(gear + "btnList/putonBtn"));
    Wait();
    EXPECT_EQ(Strength() > strength, !isRefused);
    EXPECT_FALSE(IsShown("Dialogs/EquipInofo"));
  }

  // His sword comes off and goes back on from what could be held.
  const std::string sword = "Pages/CharacterPanelUI/equipBtnList/weaponEquip";
  const float armed = Strength();
  MyLauncher::Show("CharacterPanelUI");
  Settle();
  ASSERT_TRUE(Tap(sword));
  ASSERT_TRUE(Tap(gear + "btnList/takeoffBtn"));
  Wait();
  EXPECT_FALSE(player.character01->weaponInventoryItem);
  ASSERT_TRUE(Tap(sword));
  ExpectReadable(stage.Root().At("Dialogs/EquipChangeListBg"));
  stage.SavePicture("out/compare.png");
  ASSERT_TRUE(Tap("Dialogs/EquipChangeListBg/list/row(Clone)/Button"));
  Wait();
  EXPECT_GE(Strength(), armed);

  MyLauncher::Show("YiJianHuanZhuangPanel");
  Settle();
  stage.SavePicture("out/best.png");
  ASSERT_TRUE(Tap("Pages/YiJianHuanZhuangPanel/rules/btn01"));
  Wait();
  EXPECT_GT(Worn(), worn);
  EXPECT_GE(Strength(), armed) << "nothing better is left in the bag";
}

TEST_F(GearTest, AnItemIsUsedUntilTheLast) {
  ASSERT_TRUE(Tap("Bars/MenuBtn/PackageBtn"));
  ASSERT_TRUE(Tap(bag + "ScorollPanel/inventoryBtn"));
  ASSERT_TRUE(Tap(firstCell));
  ExpectReadable(stage.Root().At("Dialogs/PackageInventoryInfo"));
  stage.SavePicture("out/item.png");
  const std::string use = sheet + "btnList/sellBtn";
  server.refuseWith = QuorinProto::RET_FAIL;
  ASSERT_TRUE(Tap(use));
  Wait();
  server.refuseWith = 0;
  // The adventure goes on, and may add to the stack.
  int uses = 0;
  for (; uses < 20 && IsShown(use); ++uses) {
    ASSERT_TRUE(Tap(use));
    Wait();
  }
  EXPECT_GE(uses, 5) << "the refused one doesn't count";
  EXPECT_FALSE(IsShown(use)) << "the stack is used up";
}

TEST_F(GearTest, AsManyAreSoldAsWereChosen) {
  const Shared<InventoryItem> stack = player.daojuItemList.begin()->second;
  std::string paid;
  Log::listener = [&](Log::Level, std::string_view line) {
    if (line.starts_with("toast: 金币+")) paid = line.substr(7);
  };
  const std::string dialog = "Dialogs/SellItemPanel/";
  SellItemPanel::Sell(stack);
  Settle();
  ExpectReadable(stage.Root().At("Dialogs/SellItemPanel"));
  for (int more = 0; more < 2; ++more) ASSERT_TRUE(Tap(dialog + "#addBtn"));
  stage.SavePicture("out/sell.png");
  ASSERT_TRUE(Tap(dialog + "keys/#sureBtn"));
  ASSERT_TRUE(Until([&] { return !paid.empty(); }));
  EXPECT_EQ(paid, fmt::format("金币+{}", 3 * stack->invetory->salePrice));
  Log::listener = {};
}

class RichTest : public GearTest {
 protected:
  RichTest() : GearTest(Progress::End) {}
};

TEST_F(RichTest, WhatIsSparedSurvivesTheSmith) {
  // He takes up a treasure, and locks what he wears.
  MyLauncher::Show("CharacterPanelUI");
  Settle();
  ASSERT_TRUE(Tap("Pages/CharacterPanelUI/fabaoList/fabaoEquip"));
  ASSERT_TRUE(Tap("Dialogs/EquipChangeListBg/list/row(Clone)/Button"));
  ASSERT_TRUE(Until([&] { return player.character01->magicWeaponItem != nullptr; }));
  ASSERT_TRUE(Tap("Pages/CharacterPanelUI/fabaoList/fabaoEquip"));
  stage.SavePicture("out/treasures.png");
  ASSERT_TRUE(Tap("Dialogs/EquipChangeListBg/backBtn"));
  ASSERT_TRUE(Tap("Pages/CharacterPanelUI/equipBtnList/clothEquip"));
  ExpectReadable(stage.Root().At("Dialogs/EquipInofo"));
  stage.SavePicture("out/worn.png");
  ASSERT_TRUE(Tap(gear + "suodingToggle"));
  EXPECT_TRUE(Until([&] { return player.character01->clothInventoryItem->isSuoding; }));
  ASSERT_TRUE(Tap(gear + "btnList/putonBtn"));
  stage.SavePicture("out/candidates.png");
  ASSERT_TRUE(Tap("Dialogs/EquipChangeListBg/backBtn"));

  std::vector<int64_t> plain;  // those that the first rule finds
  for (const auto& [index, it] : player.inventoryItemlist)
    if (it->invetory->quality == 6 && plain.size() < 3) {
      it->strengthMax = 20;
      plain.push_back(index);
    }
  ASSERT_EQ(plain.size(), 3u);
  ASSERT_TRUE(Tap("Bars/MenuBtn/PackageBtn"));
  stage.SavePicture("out/fullbag.png");
  ASSERT_TRUE(Tap(bag + "keys/fenjieBtn"));
  stage.SavePicture("out/decompose.png");
  const std::string smith = "Pages/YiJianFenJiePanel/";
  SceneObject& first = *stage.Root().At(smith + "list").Children().front();
  first.Get<TouchArea>()->tapped.Fire();
  Settle();
  ASSERT_TRUE(Tap(smith + "fenjieBtn"));
  ASSERT_TRUE(Tap("Questions/SureDialoguePanel/keys/sureBtn"));
  Wait();
  for (const int64_t index : plain)
    EXPECT_EQ(player.inventoryItemlist.contains(index), index == plain[0]);
  EXPECT_FALSE(IsShown("Pages/YiJianFenJiePanel"));
}

TEST_F(RichTest, TheBestRobeIsOneThatHeMayWear) {
  const CharacterData& hero = *player.character01;
  model.CTosCharEquip(hero.clothInventoryItem->index, hero.index, false, VQEQUIPTYPE_CLOTH);
  ASSERT_TRUE(Until([&] { return !hero.clothInventoryItem; }));
  // What is left is worse than the robes of partners.
  std::vector<int64_t> better;
  for (const auto& [index, it] : player.inventoryItemlist)
    if (it->invetory->job == EquipJobType::None && it->invetory->lv > 120) better.push_back(index);
  for (const int64_t index : better) player.inventoryItemlist.erase(index);
  MyLauncher::Show("YiJianHuanZhuangPanel");
  Settle();
  ASSERT_TRUE(Tap("Pages/YiJianHuanZhuangPanel/rules/btn01"));
  ASSERT_TRUE(Until([&] { return hero.clothInventoryItem != nullptr; }));
  EXPECT_EQ(hero.clothInventoryItem->invetory->job, EquipJobType::None);
}

}  // namespace
