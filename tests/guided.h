#pragma once

#include "aging.h"
#include "features/guide/YinDaoDramaManagers.h"

// A newcomer whom one step of the guide leads to something.
class GuidedTest : public AgingTest {
 protected:
  // Brings the newcomer into the game. All other steps lie behind him, and he has read the lines of
  // this one.
  void EnterWithGuide(int step, int realm = 1) {
    Enter(Progress::Beginner, [=](Player& player) {
      player.props->MaxMapID = 1003;
      player.props->JingjieLevel = realm;
      player.role->CreateTime = player.props->ActorCreateTime = 2'000'000'000;  // he is new
    });
    for (const auto& [id, each] : player.stepBtrue()) each->bTrue = id != step;
    YinDaoDramaManagers::_instance->EnterYinDao();
    Wait();
    const std::string line = "Details/YinDaoDramaPanel/nextBtn";
    ASSERT_TRUE(Tap(line));  // all of it
    if (IsShown(line)) Tap(line);
  }
  Vec2 Ring() { return stage.Root().At("Notices/TipsYinDaoPanel/ring").ScreenRect().Center(); }
  // Taps that button, at which the ring must point.
  bool Follow(const std::string& button) {
    return stage.Root().At(button).ScreenRect().Contains(Ring()) && Tap(button);
  }
};
