#pragma once

#include "aging.h"
#include "features/guide/YinDaoDramaManagers.h"

// A test with a new player who is at one step of the guide.
class GuidedTest : public AgingTest {
 protected:
  // Logs in a new player who has done all other steps of the guide. Then reads the guide's text to
  // its end.
  void EnterWithGuide(int step, int realm = 1) {
    Enter(Progress::Beginner, [=](Player& player) {
      player.props->MaxMapID = 1003;
      player.props->JingjieLevel = realm;
      player.role->CreateTime = player.props->ActorCreateTime = 2'000'000'000;  // he is new
    });
    for (const auto& [id, each] : player.stepBtrue()) each->bTrue = id != step;
    YinDaoDramaManagers::_instance->EnterYinDao();
    const std::string line = "Details/YinDaoDramaPanel/nextBtn";
    ASSERT_TRUE(Until([&] { return IsShown(line); }));  // it waits while he sees his victory
    ASSERT_TRUE(Tap(line));                             // shows the whole line at once
    if (IsShown(line)) Tap(line);
  }
  Vec2 MarkedPlace() {
    return stage.Root().At("Notices/TipsYinDaoPanel/frame").ScreenRect().Center();
  }
  // Taps the button if the guide's frame points at it. Returns false otherwise.
  bool Follow(const std::string& button) {
    return stage.Root().At(button).ScreenRect().Contains(MarkedPlace()) && Tap(button);
  }
};
