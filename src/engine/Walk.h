#pragma once

#include <functional>
#include <string>
#include <string_view>

// Uses the game as a player would, without one. Each step says whether it went well, and waits for
// what it needs:
//
//   walk.Tap("Pages/LoginPanel/enterBtn") && walk.Shows("Pages/HomePanel") && walk.Save("home")
class Walk {
 public:
  // Game time runs that much faster than the clock. The limit is for all steps together.
  explicit Walk(float pace = 1, float limitSeconds = 60) : pace(pace), secondsLeft(limitSeconds) {}

  std::string pictureFolder = "out";
  float pace;
  float touchSeconds = 0;         // how long the finger stays on what it taps
  std::function<void()> onFrame;  // once it is on the screen

  // Frames until it is so. The first words say what was awaited, for the log.
  bool Until(std::string_view what, const std::function<bool()>& isSo, float seconds = 10);
  // An object is there, active, and for a text or an input what it says holds that.
  bool Shows(const std::string& path, std::string_view text = {});
  bool Tap(const std::string& path);  // once it can be tapped
  bool Type(const std::string& inputPath, std::string_view text);
  bool Rest(float seconds);
  bool Save(const std::string& name);  // what the screen shows, as a picture

 private:
  void Frame();

  float secondsLeft;
};
