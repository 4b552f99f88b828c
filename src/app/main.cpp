#include <fmt/core.h>

#include <csignal>
#include <cstdlib>
#include <exception>
#include <filesystem>
#include <optional>
#include <stdexcept>
#include <string_view>

#include "app/road.h"
#include "app/start.h"
#include "engine/Files.h"
#include "engine/Log.h"
#include "engine/Memory.h"
#include "engine/Stage.h"
#include "engine/TemporaryFolder.h"
#include "engine/Walk.h"
#include "features/combat/FightSounds.h"
#include "music/pieces.h"
#include "theme/Theme.h"

namespace fs = std::filesystem;

namespace {

struct Options {
  bool isHeadless = !std::getenv("DISPLAY") && !std::getenv("WAYLAND_DISPLAY");
  float seconds = 120;  // time limit of a headless run
};

Options ReadOptions(int count, char** arguments) {
  Options options;
  for (int i = 1; i < count; ++i) {
    const std::string_view argument = arguments[i];
    if (argument == "--headless")
      options.isHeadless = true;
    else if (argument == "--seconds" && i + 1 < count)
      options.seconds = std::strtof(arguments[++i], nullptr);
    else
      throw std::invalid_argument(
          fmt::format("unknown argument: {}. There are --headless and --seconds N", argument));
  }
  return options;
}

// The assets are two folders above the program. The client can be started from any other folder.
void EnterOwnFolder() {
  if (!fs::exists("assets/UI"))
    fs::current_path(fs::read_symlink("/proc/self/exe").parent_path() / "../..");
}

void SetUpSignals() {
  // If another program reads the game's log and ends, the game itself continues.
  std::signal(SIGPIPE, SIG_IGN);
  // Closing the terminal quits the game, unless nohup has started it.
  if (std::signal(SIGHUP, [](int) { std::raise(SIGTERM); }) == SIG_IGN)
    std::signal(SIGHUP, SIG_IGN);
}

// Paints the icon of the program's window: a red seal with the first character of the game's name.
Bitmap PaintIcon() {
  return Theme::Paint("item6 澜", /*width=*/128, /*height=*/128, /*pixelsPerUnit=*/2);
}

}  // namespace

// "lanxiji --headless" plays without a window until the first fight ends, with pictures in out/.
int main(int count, char** arguments) try {
  SetUpSignals();
  KeepFreedMemory();
  EnterOwnFolder();
  const Options options = ReadOptions(count, arguments);
  // A game without a window saves in a temporary folder, to leave the player's own files alone.
  std::optional<TemporaryFolder> folder;
  if (options.isHeadless && !std::getenv("LANXIJI_DATA")) folder.emplace();
  Files::RemoveUnfinished();
  Stage stage(options.isHeadless ? Screen::Kind::Hidden : Screen::Kind::Window, 540, 960);
  stage.screen.SetTitle("澜汐纪", PaintIcon());
  stage.pictures.SetPainter(Theme::Paint, Theme::IsSlow);
  stage.sounds.SetComposer([](std::string_view name) {
    if (Sounds::Voice sound = ComposeFightSound(name)) return sound;
    return PlayPieces(name);
  });
  Game game;  // its constructor gives the stage its first scene
  if (!options.isHeadless) {
    stage.Run();
    return 0;
  }
  Walk walk(/*pace=*/1, options.seconds);
  return GoMainRoad(walk) ? 0 : 1;
} catch (const std::exception& fault) {
  Log::Error("{}", fault.what());
  return 1;
}
