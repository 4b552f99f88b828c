#pragma once

#include "ui/SinglePanel.h"

// Shows news, such as the result of a duel, as lines in front of the game. Each line disappears
// after a few seconds.
class DianShiManager final : public SinglePanel<DianShiManager> {
 public:
  using Panel::Show;
  void Show(const std::string& str);
  void TestAdd();  // shows a made-up piece of news

 private:
  Group parent{this, "parent"};
};
