#pragma once

#include "ui/SinglePanel.h"

// Short news for all players. Each line disappears after a few seconds.
class DianShiManager final : public SinglePanel<DianShiManager> {
 public:
  using Panel::Show;
  void Show(const std::string& str);
  void TestAdd();  // adds one of the old stories

 private:
  Group parent{this, "parent"};
};
