#pragma once

#include "app/features.h"
#include "entered.h"
#include "features/combat/Adventure.h"
#include "game.h"
#include "newfolder.h"

// Tests with a player of the stand-in server, whose clock can be moved on. `change` gives the new
// player what the test needs.
class AgingTest : public GameTest {
 protected:
  AgingTest() { RegisterFeatures(); }
  ~AgingTest() override {
    MyUiManger::ClearDic();
    Main::m_bMainUpdateFlag = false;
  }

  void Enter(Progress progress, const std::function<void(Player&)>& change = {}) {
    if (!server) {
      server.emplace(folder, *tables);
      server->now = [this] { return start + later; };
      server->progressOf = [=](int) { return progress; };
      if (change) server->AtStart([=](Player& player, Progress) { change(player); });
    }
    ASSERT_TRUE(EnterGame(*server));
    Wait();
    MyUiManger::CloseBtnClick("GonggaoPanel");
    Wait();
  }
  // Taps a button whose request the server carries out, while its answer is lost with the
  // connection. It waits for a moment in which the adventure asks for nothing.
  void LoseAnswerTo(const std::string& button) {
    ASSERT_TRUE(Until([] { return Adventure::_instance->Now() == Adventure::Stage::Searching; }));
    ASSERT_TRUE(stage.pointer.Tap(button));
    LoseAnswer();
  }
  void LoseAnswer() { ASSERT_TRUE(::LoseAnswer(*server)); }
  // Moves the server's clock on. The client is told the time with the next heartbeat.
  void LetPass(int seconds) {
    later += seconds;
    ASSERT_TRUE(Until([&] { return main.GetCurrentTime() >= start + later; }));
  }

  bool Until(const std::function<bool()>& reached, float secondsPerFrame = 0.05f) {
    return ::Until(*server, reached, secondsPerFrame);
  }
  void Wait() { ::Wait(*server, 40, 0.05f); }
  // He is told so sooner or later. What he has been told until then is forgotten.
  bool Hears(std::string_view toast) {
    const bool heard = Until([&] { return WasTold(toast); });
    toasts.clear();
    return heard;
  }
  bool Tap(const std::string& path) {
    const bool reached = stage.pointer.Tap(path);
    Wait();
    return reached;
  }
  // The visible rows of a list, each of which gets a name of its own.
  std::vector<std::string> RowsOf(const std::string& list) {
    std::vector<std::string> paths;
    for (SceneObject* row : stage.Root().At(list).Children()) {
      if (!row->IsActive()) continue;
      row->SetName(fmt::format("row{}", paths.size()));
      paths.push_back(row->Path());
    }
    return paths;
  }
  // The row in which this label has that text.
  std::string RowWith(const std::string& list, const std::string& label, std::string_view text) {
    for (const std::string& row : RowsOf(list))
      if (TextOf(row + "/" + label) == text) return row + "/";
    ADD_FAILURE() << "no " << text << " in " << list;
    return "";
  }
  std::string TextOf(const std::string& path) { return stage.Root().At(path).Get<Text>()->Get(); }

  std::optional<GameServer> server;
  const time_t start = 1'400'000'000;  // players who are so old need no guide
  time_t later = 0;

 private:
  const std::string folder = NewFolder("aging");
};
