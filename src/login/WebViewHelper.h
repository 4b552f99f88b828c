#pragma once

#include <functional>
#include <string>

class SceneObject;

// The web view that lies over the game. There is only one.
class WebViewHelper {
 public:
  using Heard = std::function<void(const std::string&)>;

  // Shows a page between these two corners.
  static void Open(const std::string& url, const SceneObject& leftTop,
                   const SceneObject& rightBottom, Heard onJsCall = {}, Heard onErrorCall = {});
  // An address that doesn't begin with "http" names a page that the client ships.
  static void LoadURL(const std::string& url);
  static bool CheckGoBack();  // false when there is no earlier page
  static void Dispose();
};
