#pragma once

#include <string>

// Short notes that rise over the login screen, several at a time.
class LoginTipsPanel {
 public:
  static void Show(const std::string& text);
};
