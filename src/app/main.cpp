#include <cstdlib>
#include <string_view>

#include "app/road.h"
#include "app/start.h"
#include "engine/Stage.h"
#include "engine/Walk.h"
#include "ui/Music.h"
#include "ui/Theme.h"

namespace {

struct Options {
  bool isHeadless = !std::getenv("DISPLAY") && !std::getenv("WAYLAND_DISPLAY");
  float seconds = 120;  // the most that a run without a player takes
};

Options Read(int count, char** arguments) {
  Options options;
  for (int i = 1; i < count; ++i) {
    const std::string_view argument = arguments[i];
    if (argument == "--headless") options.isHeadless = true;
    if (argument == "--seconds" && i + 1 < count)
      options.seconds = std::strtof(arguments[++i], nullptr);
  }
  return options;
}

}  // namespace

// lanxiji                         opens a window
// lanxiji --headless [--seconds N]  goes the main road by itself and saves pictures into out/
int main(int count, char** arguments) {
  const Options options = Read(count, arguments);
  Stage stage(options.isHeadless ? Screen::Kind::Hidden : Screen::Kind::Window, 540, 960);
  stage.pictures.SetPainter(Theme::Paint);
  stage.sounds.SetComposer(ComposeMusic);
  Game game;
  if (!options.isHeadless) {
    stage.Run();
    return 0;
  }
  Walk walk(1, options.seconds);
  return GoMainRoad(walk) ? 0 : 1;
}
