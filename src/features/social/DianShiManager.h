#pragma once

#include "ui/SinglePanel.h"

// Shows news, such as the result of a duel, for a few seconds above all panels.
class DianShiManager final : public SinglePanel<DianShiManager> {
 public:
  using Panel::Show;
  void Show(const std::string& str);
  void TestAdd();  // shows a made-up piece of news

 private:
  Group parent{this, "parent"};
};
