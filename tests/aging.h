#pragma once

#include "app/features.h"
#include "entered.h"
#include "features/combat/Adventure.h"
#include "game.h"
#include "newfolder.h"

// A player of the stand-in server whose clock can be moved on. `change` makes him what the test
// needs when he is new.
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
  // The server has done it, but its answer is lost with the connection. The adventure asks for
  // nothing meanwhile.
  void LoseAnswerTo(const std::string& key) {
    ASSERT_TRUE(Until([] { return Adventure::_instance->Now() == Adventure::Stage::Searching; }));
    ASSERT_TRUE(stage.pointer.Tap(key));
    LoseAnswer();
  }
  void LoseAnswer() { ASSERT_TRUE(::LoseAnswer(*server)); }
  // The client hears of the time with the next heartbeat.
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
  // The rows in sight of a list, each by a name of its own.
  std::vector<std::string> RowsOf(const std::string& list) {
    std::vector<std::string> paths;
    for (SceneObject* row : stage.Root().At(list).Children()) {
      if (!row->IsActive()) continue;
      row->SetName(fmt::format("row{}", paths.size()));
      paths.push_back(row->Path());
    }
    return paths;
  }
  // The one that says so there.
  std::string RowWith(const std::string& list, const std::string& label, std::string_view text) {
    for (const std::string& row : RowsOf(list))
      if (TextOf(row + "/" + label) == text) return row + "/";
    ADD_FAILURE() << "no " << text << " in " << list;
    return "";
  }
  std::string TextOf(const std::string& path) { return stage.Root().At(path).Get<Text>()->Get(); }

  std::optional<GameServer> server;
  const time_t start = 1'400'000'000;  // who is that old needs no guide
  time_t later = 0;

 private:
  const std::string folder = NewFolder("aging");
};
