/*
 * Measures what a frame costs on three pages of the main screen, each in two screen sizes.
 * `InGame` sets up client and server in one process and thread, logs in and closes the first
 * dialog. `ScreenAtRest` then taps a tab, lets the page settle, and times single frames.
 */
#include <benchmark/benchmark.h>

#include <ctime>
#include <filesystem>

#include "app/features.h"
#include "config/NetManager.h"
#include "config/csvmanager.h"
#include "engine/Stage.h"
#include "entered.h"
#include "net/NetRunTime.h"
#include "theme/Theme.h"
#include "ui/MyLauncher.h"

namespace {

// A player in the middle of the game, on his game screen.
class InGame {
 public:
  InGame(int width, int height) : stage(Screen::Kind::Hidden, width, height) {
    tables.LoadLocalCSVData("1.0.0");
    server = std::make_unique<GameServer>(folder, tables);
    server->progressOf = [](int) { return Progress::Middle; };
    stage.pictures.SetPainter(Theme::Paint, Theme::IsSlow);
    MyLauncher::RemoveAll();
    RegisterFeatures();
    SceneObject& object = stage.Root().Make("Main");
    object.Add<Main>();
    object.Add<NetManager>();
    object.Add<LogicModel>();
    if (!EnterGame(*server)) throw std::runtime_error("the server lets nobody in");
    Run(30, 1 / 30.0f);
    stage.pointer.Tap("Dialogs/GonggaoPanel/sureBtn");
    Run(30, 1 / 30.0f);
  }
  ~InGame() {
    // The flag is static and would otherwise stay set for the next `InGame` of this process.
    Main::m_bMainUpdateFlag = false;
    std::filesystem::remove_all(folder);
  }

  void Run(int frames, float seconds) {
    for (; frames > 0; --frames) {
      // The server runs only when it is stepped, so without this the client would get no answers.
      // It waits at most 1 ms for them to arrive.
      server->Step(1);
      stage.Frame(seconds);
    }
  }

  Stage stage;

 private:
  static std::string NewFolder() {
    std::string name = std::filesystem::temp_directory_path() / "lanxiji-XXXXXX";
    // Replaces the six X in place, so each `InGame` gets a new folder and no players from an
    // earlier one.
    if (!mkdtemp(name.data())) throw std::runtime_error("no folder for the players");
    return name;
  }

  const std::string folder = NewFolder();
  CsvManager tables{"assets"};
  Varne::NetRunTime net;
  PlayerInfoForSocket player;
  // Made in the constructor's body, because the tables must be loaded first.
  std::unique_ptr<GameServer> server;
};

// Measures the CPU time of a frame while the player does nothing. The adventure goes on.
void ScreenAtRest(benchmark::State& state, const char* tab, int width, int height) {
  InGame game(width, height);
  game.stage.pointer.Tap(std::string("Bars/MenuBtn/") + tab);
  // Two seconds of game time, in which the page can open before the measuring starts.
  game.Run(60, 1 / 30.0f);
  for (auto _ : state) {
    // `clock` counts the whole process, so the server isn't stepped in this loop: its work would
    // be added to that of the client.
    const clock_t begin = clock();
    game.stage.Frame(1 / 30.0f);
    state.SetIterationTime(static_cast<double>(clock() - begin) / CLOCKS_PER_SEC);
  }
}
// `SCREEN(HomeBtn)` makes the benchmarks `HomeBtn` and `HomeBtn_tall`, and both tap the button of
// that name. 600 frames are 20 seconds of game time.
#define SCREEN(tab)                                             \
  BENCHMARK_CAPTURE(ScreenAtRest, tab, #tab, 640, 1136)         \
      ->Unit(benchmark::kMillisecond)                           \
      ->UseManualTime()                                         \
      ->Iterations(600);                                        \
  BENCHMARK_CAPTURE(ScreenAtRest, tab##_tall, #tab, 1080, 2340) \
      ->Unit(benchmark::kMillisecond)                           \
      ->UseManualTime()                                         \
      ->Iterations(600);
SCREEN(HomeBtn)
SCREEN(CharBtn)
SCREEN(CombatBtn)

}  // namespace
