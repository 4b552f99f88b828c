#include <unistd.h>

#include <algorithm>
#include <filesystem>
#include <fstream>
#include <thread>

#include "app/features.h"
#include "config/NetManager.h"
#include "config/csvmanager.h"
#include "engine/Memory.h"
#include "entered.h"
#include "login/GonggaoPanel.h"
#include "net/NetRunTime.h"
#include "panels.h"
#include "theme/Theme.h"
#include "ui/MyLauncher.h"
#include "ui/shared.h"

namespace {

// The CPU time of this thread, in milliseconds: what other programs do meanwhile doesn't count.
double ThreadTime() {
  timespec now{};
  clock_gettime(CLOCK_THREAD_CPUTIME_ID, &now);
  return now.tv_sec * 1e3 + now.tv_nsec / 1e6;
}

// Returns how much memory the program has, in megabytes.
double Memory() {
  double all = 0, present = 0;  // in pages
  std::ifstream("/proc/self/statm") >> all >> present;
  return present * static_cast<double>(sysconf(_SC_PAGESIZE)) / (1 << 20);
}

}  // namespace

// openings [WIDTH HEIGHT]: opens every panel for the first time, and says how long the longest
// frame took that the player waits for. Then it says how much memory the client and the server
// have.
int main(int count, char** arguments) {
  KeepFreedMemory();  // as the game does; otherwise frames would take up to three times as long

  const std::filesystem::path folder = std::filesystem::temp_directory_path() / "openings";
  std::filesystem::remove_all(folder);
  std::filesystem::create_directories(folder);
  Files::SetDataFolder(folder);
  CsvManager tables("assets");
  tables.LoadLocalCSVData("1.0.0");
  GameServer server(folder, tables);

  Varne::NetRunTime net;
  PlayerInfoForSocket player;
  Stage stage(Screen::Kind::Hidden, count > 2 ? std::stoi(arguments[1]) : 1080,
              count > 2 ? std::stoi(arguments[2]) : 2340);
  stage.pictures.SetPainter(Theme::Paint);
  RegisterShared();
  RegisterFeatures();
  Main& main = stage.Root().Make("Main").Add<Main>();
  main.Object().Add<LogicModel>();
  main.Object().Add<NetManager>();
  server.progressOf = [](int) { return Progress::End; };
  if (!EnterGame(server)) return 1;
  for (int i = 0; i < 100; ++i) {  // the server has much to tell at first
    server.Step(1);
    stage.Frame(0.016f);
  }

  GonggaoPanel::Instance().Hide();  // the notices, which would lie over all that follows

  struct Opening {
    double longest;
    std::string name;
  };
  std::vector<Opening> openings;
  for (const std::string& name : PanelsOfTheGame()) {
    stage.pictures.Finish();
    stage.Frame(0.016f);
    double begin = ThreadTime(), longest = 0;
    Log::Guard(stage.Root(), name, [&] { MyLauncher::Show(name); });
    for (int i = 0; i < 30; ++i) {
      stage.Frame(0.016f);
      longest = std::max(longest, ThreadTime() - begin);
      server.Step();
      std::this_thread::sleep_for(std::chrono::milliseconds(5));
      begin = ThreadTime();
    }
    openings.push_back({longest, name});
    if (const Ref<Panel> panel = MyUiManger::GetUI(name)) panel->Object().Destroy();
    stage.pictures.DropUnused();
  }
  std::ranges::sort(openings, std::greater(), &Opening::longest);
  for (const auto& [longest, name] : openings) fmt::print("{:6.1f} ms  {}\n", longest, name);
  fmt::print("{:6.0f} MB after all panels\n", Memory());
}
