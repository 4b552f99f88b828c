#include <sys/prctl.h>
#include <unistd.h>

#include <algorithm>
#include <csignal>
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

// The game server in a process of its own, as in the game, so that only the client is measured.
class ServerProcess {
 public:
  explicit ServerProcess(const std::string& folder) {
    int ends[2];  // of a pipe, through which the server tells its port
    if (pipe(ends) != 0) throw std::runtime_error("cannot create a pipe");
    if (fork() == 0) Serve(folder, /*answer=*/ends[1]);
    close(ends[1]);
    if (read(ends[0], &port, sizeof port) != sizeof port)
      throw std::runtime_error("the server has not started");
  }

  int Port() const { return port; }
  void Step(int waitMs) const {  // it goes on by itself meanwhile
    std::this_thread::sleep_for(std::chrono::milliseconds(waitMs));
  }

 private:
  [[noreturn]] static void Serve(const std::string& folder, int answer) {
    prctl(PR_SET_PDEATHSIG, SIGTERM);  // ends this process together with the client
    CsvManager tables("assets");
    tables.LoadLocalCSVData("1.0.0");
    GameServer server(folder, tables);
    server.progressOf = [](int) { return Progress::End; };
    const int port = server.Port();
    if (write(answer, &port, sizeof port) != sizeof port) std::exit(1);
    while (true) server.Step(/*waitMs=*/5);
  }

  int port = 0;
};

}  // namespace

// openings [WIDTH HEIGHT]: opens every panel for the first time, and says how long the longest
// frame took that the player waits for. Then it says how much memory the client has: at most, and
// when it has rested for a while.
int main(int count, char** arguments) {
  KeepFreedMemory();  // as the game does; otherwise frames would take up to three times as long

  const std::filesystem::path folder = std::filesystem::temp_directory_path() / "openings";
  std::filesystem::remove_all(folder);
  std::filesystem::create_directories(folder);
  ServerProcess server(folder);
  Files::SetDataFolder(folder);
  CsvManager tables("assets");
  tables.LoadLocalCSVData("1.0.0");

  Varne::NetRunTime net;
  PlayerInfoForSocket player;
  Stage stage(Screen::Kind::Hidden, count > 2 ? std::stoi(arguments[1]) : 1080,
              count > 2 ? std::stoi(arguments[2]) : 2340);
  stage.pictures.SetPainter(Theme::Paint, Theme::IsSlow);
  RegisterShared();
  RegisterFeatures();
  Main& main = stage.Root().Make("Main").Add<Main>();
  main.Object().Add<LogicModel>();
  main.Object().Add<NetManager>();
  if (!EnterGame(server)) return 1;
  for (int i = 0; i < 100; ++i) RunFrame(server, 0.016f);  // the server has much to tell at first

  GonggaoPanel::Instance().Hide();  // the notices, which would lie over all that follows

  struct Opening {
    double longest;
    std::string name;
  };
  std::vector<Opening> openings;
  double most = 0;  // memory
  for (const std::string& name : PanelsOfTheGame()) {
    stage.pictures.Finish();
    stage.Frame(0.016f);
    double begin = ThreadTime(), longest = 0;
    Log::Guard(stage.Root(), name, [&] { MyLauncher::Show(name); });
    for (int i = 0; i < 30; ++i) {
      stage.Frame(0.016f);
      longest = std::max(longest, ThreadTime() - begin);
      server.Step(5);
      begin = ThreadTime();
    }
    openings.push_back({longest, name});
    most = std::max(most, Memory());
    if (const Ref<Panel> panel = MyUiManger::GetUI(name)) panel->Hide();  // it is kept, as always
  }
  double sum = 0;
  for (const Opening& opening : openings) sum += opening.longest;
  std::ranges::sort(openings, std::greater(), &Opening::longest);
  for (const auto& [longest, name] : openings) fmt::print("{:6.1f} ms  {}\n", longest, name);
  fmt::print("{:6.0f} ms together\n", sum);
  constexpr int restSeconds = 12;
  for (int i = 0; i < restSeconds * 60; ++i) {
    stage.Frame(0.016f);
    server.Step(16);
  }
  fmt::print("{:6.0f} MB at most, {:.0f} MB after a rest\n", most, Memory());
}
