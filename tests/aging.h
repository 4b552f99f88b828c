#pragma once

#include "app/features.h"
#include "engine/Text.h"
#include "entered.h"
#include "features/combat/Adventure.h"
#include "game.h"
#include "newfolder.h"

// A test with a player on the stand-in server, whose clock LetPass moves forward. In Enter,
// `change` prepares the new player's record.
class AgingTest : public GameTest {
 protected:
  AgingTest() { RegisterFeatures(); }
  ~AgingTest() override {
    MyUiManger::ClearDic();
    Main::m_bMainUpdateFlag = false;
  }

  // Logs the player in. A later call logs the same player in again.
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
  // Taps a button and cuts the connection: the server carries out the request, but its answer is
  // lost. Waits first until the adventure has no request of its own under way.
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
  // Waits until the player has been shown this toast, and then forgets all toasts so far.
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
  // Returns the paths of a list's visible rows. Gives each row a name of its own.
  std::vector<std::string> RowsOf(const std::string& list) {
    std::vector<std::string> paths;
    for (SceneObject* row : stage.Root().At(list).Children()) {
      const bool isDecoration = row->tag.ends_with("backdrop");
      if (!row->IsActive() || isDecoration) continue;
      row->SetName(fmt::format("row{}", paths.size()));
      paths.push_back(row->Path());
    }
    return paths;
  }
  // Returns the path of the row in which this label has that text, with a slash at its end.
  std::string RowWith(const std::string& list, const std::string& label, std::string_view text) {
    for (const std::string& row : RowsOf(list))
      if (TextOf(row + "/" + label) == text) return row + "/";
    ADD_FAILURE() << "no " << text << " in " << list;
    return "";
  }
  std::string TextOf(const std::string& path) { return stage.Root().At(path).Get<Text>()->Get(); }

  std::optional<GameServer> server;
  const time_t start = 1'400'000'000;  // long ago, so that players aren't guided as newcomers
  time_t later = 0;

 private:
  const std::string folder = NewFolder("aging");
};
