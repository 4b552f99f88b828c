#pragma once

#include <gtest/gtest.h>

#include <algorithm>

#include "engine/Log.h"
#include "engine/Stage.h"
#include "engine/TemporaryFolder.h"
#include "features/palace/palace.h"
#include "login/login.h"
#include "theme/Theme.h"
#include "ui/MyLauncher.h"
#include "ui/shared.h"

// A test with a screen of its own, on a device where nobody has played. What is logged as an error
// stands in `errors`, and the notes that the player reads stand in `toasts`.
class StageTest : public testing::Test {
 protected:
  explicit StageTest(int width = 640, int height = 1136)
      : stage(Screen::Kind::Hidden, width, height) {
    stage.pictures.SetPainter(Theme::Paint, Theme::IsSlow);
    MyLauncher::RemoveAll();
    RegisterShared();
    RegisterLeaving();
    RegisterPalace();
    Log::listener = [this](Log::Level level, std::string_view line) {
      constexpr std::string_view toast = "toast: ";
      if (level == Log::Level::Error) errors.emplace_back(line);
      // Toasts about a changed attack (攻击上限+…) may come at any moment, so tests ignore them.
      if (line.starts_with(toast) && line.find("限+") == line.npos)
        toasts.emplace_back(line.substr(toast.size()));
    };
  }
  ~StageTest() override { Log::listener = {}; }

  void Settle(float seconds = 0.6f) {
    for (; seconds > 0; seconds -= 0.1f) stage.Frame(0.1f);
  }
  bool Tap(std::string_view path) {
    const bool reached = stage.pointer.Tap(path);
    Settle();
    return reached;
  }
  bool WasTold(std::string_view toast) { return std::ranges::count(toasts, toast) > 0; }
  std::string LastToast() { return toasts.empty() ? "" : toasts.back(); }
  bool IsShown(std::string_view path) {
    const SceneObject* object = stage.Root().Find(path);
    return object && object->IsActiveInTree();
  }

  const TemporaryFolder device;
  Stage stage;
  std::vector<std::string> errors, toasts;
};
