#pragma once

#include <string>

// Shows short messages on the login screen. Several can be visible at a time.
class LoginTipsPanel {
 public:
  static void Show(const std::string& text);
};
