#pragma once

#include <functional>
#include <string>
#include <string_view>

// Plays the game automatically. A step returns false if it isn't possible within ten seconds:
//
//   walk.Tap("Pages/LoginPanel/enterBtn") && walk.Shows("Pages/HomePanel") && walk.Save("home")
class Walk {
 public:
  // A `pace` of 2 is twice as fast as for a player. All steps together may take `limitSeconds`.
  explicit Walk(float pace = 1, float limitSeconds = 60)
      : pace(pace), secondsUntilTimeout(limitSeconds) {}

  std::string pictureFolder = "out";
  float pace;
  float touchSeconds = 0;         // how long each tap lasts
  std::function<void()> onFrame;  // called after each frame

  bool Until(std::string_view what, const std::function<bool()>& isSo, float seconds = 10);
  // Waits until an object is visible, and until its text or input contains `text`.
  bool Shows(const std::string& path, std::string_view text = {});
  bool Tap(const std::string& path);  // waits until the object can be tapped
  bool Type(const std::string& inputPath, std::string_view text);
  bool Rest(float seconds);
  bool Save(const std::string& name);  // a screenshot

 private:
  void Frame();

  float secondsUntilTimeout;
};
