#pragma once

#include "app/features.h"
#include "entered.h"
#include "game.h"
#include "newfolder.h"
#include "noon.h"
#include "protocol/ids.h"

// A player who has just entered the game with all its screens, and the stand-in server behind him.
class InGameTest : public GameTest {
 protected:
  explicit InGameTest(Progress progress = Progress::Beginner) {
    server.now = FromNoon;
    server.progressOf = [=](int) { return progress; };
    RegisterFeatures();
    EXPECT_TRUE(EnterGame(server));
    Settle();
    MyUiManger::CloseBtnClick("GonggaoPanel");  // closes the notices, after which the guide begins
    Settle();
  }
  ~InGameTest() override {
    MyUiManger::ClearDic();
    Main::m_bMainUpdateFlag = false;
  }

  bool Until(const std::function<bool()>& reached, float secondsPerFrame = 0.005f) {
    return ::Until(server, reached, secondsPerFrame);
  }
  void Wait() { ::Wait(server, 60, 0.005f); }

  using GameTest::Tap;
  // How the server answers a request.
  enum class Answer { Refused, Missing, Late, Given };
  // Taps a button that sends a request, which the server answers in this way. Before a late answer
  // comes, the player has left the page.
  void Tap(const std::string& path, Answer answer) {
    SCOPED_TRACE(static_cast<int>(answer));
    server.refuseWith = answer == Answer::Refused ? QuorinProto::RET_FAIL : 0;
    server.isSilent = answer == Answer::Missing;
    ASSERT_TRUE(Tap(path)) << path;
    if (answer == Answer::Late) {
      MyUiManger::CloseBtnClick("PackageInventoryInfo");
      ASSERT_TRUE(Tap("Bars/MenuBtn/CharBtn"));
    }
    Wait();
    server.refuseWith = 0;
    server.isSilent = false;
  }

  GameServer server{NewFolder("ingame"), *tables};
};
