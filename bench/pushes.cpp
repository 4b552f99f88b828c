/*
 * Measures how much time the main thread spends in frames while a server in the same process
 * floods it with changes of the player's money. The main thread first steps both sides until they
 * are connected. Then a second thread takes over the server, and the main thread only draws frames
 * and adds up their time.
 */
#include <chrono>
#include <filesystem>
#include <thread>

#include "config/csvmanager.h"
#include "core/Main.h"
#include "engine/Stage.h"
#include "net/GlobleIPConfig.h"
#include "net/LogicModel.h"
#include "net/NetRunTime.h"
#include "player/PlayerInfoForSocket.h"
#include "protocol/bag.h"
#include "sandbox/GameServer.h"

using namespace GameServerMessage;
using Clock = std::chrono::steady_clock;

// The server pushes 10,000 changes within a second: what does the main thread spend on them?
int main() {
  const std::string folder = std::filesystem::temp_directory_path() / "pushes";
  std::filesystem::create_directories(folder);
  CsvManager tables("assets");
  tables.LoadLocalCSVData("1.0.0");
  GameServer server(folder, tables);
  Varne::GlobleIPConfig::s_GameServerPort = server.Port();

  Varne::NetRunTime net;
  PlayerInfoForSocket player;
  Stage stage(Screen::Kind::Hidden);
  Main& main = stage.Root().Make("Main").Add<Main>();
  main.Object().Add<LogicModel>();
  Main::m_bMainUpdateFlag = true;
  main.OnConnectedToServer();
  while (!net.IsConnected()) {
    server.Step(1);
    stage.Frame(0);
  }

  constexpr int all = 10000, perTick = 10;
  // From here on, only this thread may use the server. Being declared later, it is joined before
  // the server is destroyed.
  std::jthread pushes([&server] {
    auto tick = Clock::now();
    for (int id = 1; id <= all; ++id) {
      ActorProps props{.propTypes = {VQPROPTYPE_MONEY}};
      props.Coin = id;
      server.PushToAll(TocUpdateProps{.props = props});
      // The server sends after every tenth push, so 1000 ticks of 1 ms make up the second.
      if (id % perTick) continue;
      server.Step();
      // Counts from the planned time and not from now, so a late tick is caught up.
      std::this_thread::sleep_until(tick += std::chrono::milliseconds(1));
    }
    // A step sends only what the connection takes, so the rest needs further steps.
    for (int i = 0; i < 2000; ++i) server.Step(1);
  });

  const auto start = Clock::now();
  auto frame = start;
  std::chrono::duration<double, std::milli> total{}, longest{};
  int frames = 0;
  // The pushed amounts count up to 10,000, so this amount means that the last push has arrived.
  // Otherwise it ends after 300 frames, about 10 seconds.
  while (player.coin != all && frames < 300) {
    const auto before = Clock::now();
    stage.Frame(0.033f);
    const std::chrono::duration<double, std::milli> spent = Clock::now() - before;
    total += spent;
    longest = std::max(longest, spent);
    ++frames;
    std::this_thread::sleep_until(frame += std::chrono::milliseconds(33));
  }
  const std::chrono::duration<double> time = Clock::now() - start;
  fmt::print(
      "{} pushes in {:.2f} s, {} frames: {:.1f} ms on the main thread, {:.2f} ms at most in a "
      "frame\n",
      player.coin, time.count(), frames, total.count(), longest.count());
}
