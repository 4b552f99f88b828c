#pragma once

#include <functional>
#include <string>

class SceneObject;

// The web view that is shown above the game. There is only one.
class WebViewHelper {
 public:
  using Heard = std::function<void(const std::string&)>;

  // Shows a web page in the rectangle between the two corners.
  static void Open(const std::string& url, const SceneObject& leftTop,
                   const SceneObject& rightBottom, Heard onJsCall = {}, Heard onErrorCall = {});
  // An address without "http" is the name of a page that the client ships.
  static void LoadURL(const std::string& url);
  static bool CheckGoBack();  // returns false if there is no earlier page
  static void Dispose();
};
