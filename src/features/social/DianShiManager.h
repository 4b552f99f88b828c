#pragma once

#include "ui/OlderPanel.h"

// A short stack of deeds that are told to everybody. Each line goes after a few seconds.
class DianShiManager final : public OlderPanel<DianShiManager> {
 public:
  using Panel::Show;
  void Show(const std::string& str);
  void TestAdd();  // one of the old stories

 private:
  Group parent{this, "parent"};
};
