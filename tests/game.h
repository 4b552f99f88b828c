#pragma once

#include "config/NetManager.h"
#include "config/csvmanager.h"
#include "config/item.h"
#include "core/Main.h"
#include "net/LogicModel.h"
#include "net/NetRunTime.h"
#include "player/InventoryItem.h"
#include "player/PlayerInfoForSocket.h"
#include "stage.h"

// A test with the game's own tables, and a player who has nothing yet.
class GameTest : public StageTest {
 protected:
  using StageTest::StageTest;
  static void SetUpTestSuite() {
    tables = std::make_unique<CsvManager>("assets");
    tables->LoadLocalCSVData("1.0.0");
  }
  static void TearDownTestSuite() { tables.reset(); }

  void Give(int id, int count) {
    auto item = std::make_shared<InventoryItem>();
    item->index = ++lastIndex;
    item->invetory = &tables->inventory[id];
    item->count = count;
    player.daojuItemList[item->index] = item;
  }

  static inline std::unique_ptr<CsvManager> tables;
  // Nobody listens at this address. At the usual one there may be the account service of a client
  // that runs on this machine, and the test would get its mails.
  const std::string nowhere = NetManager::host = "http://127.0.0.1:9/";
  Varne::NetRunTime net;
  PlayerInfoForSocket player;
  Main& main = stage.Root().Make("Main").Add<Main>();
  LogicModel& model = main.Object().Add<LogicModel>();
  NetManager& service = main.Object().Add<NetManager>();

 private:
  int64_t lastIndex = 0;
};
