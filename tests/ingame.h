#pragma once

#include <filesystem>

#include "app/features.h"
#include "entered.h"
#include "game.h"
#include "noon.h"

// A player who has just entered the game with all its screens, and the stand-in server behind him.
class InGameTest : public GameTest {
 protected:
  explicit InGameTest(Progress progress = Progress::Beginner) {
    server.now = FromNoon;
    server.progressOf = [=](int) { return progress; };
    RegisterFeatures();
    EXPECT_TRUE(EnterGame(server));
    Settle();
    MyUiManger::CloseBtnClick("GonggaoPanel");  // the notices, and with them the guide
    Settle();
  }
  ~InGameTest() override {
    MyUiManger::ClearDic();
    Main::m_bMainUpdateFlag = false;
  }

  bool Until(const std::function<bool()>& reached, float secondsPerFrame = 0.005f) {
    return ::Until(server, reached, secondsPerFrame);
  }
  void Wait() {
    int frames = 60;
    Until([&] { return --frames == 0; });
  }

 private:
  static std::string NewFolder() {
    const std::string folder = testing::TempDir() + "ingame";
    std::filesystem::remove_all(folder);
    std::filesystem::create_directories(folder);
    return folder;
  }

 protected:
  GameServer server{NewFolder(), *tables};
};
