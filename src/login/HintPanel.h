#pragma once

#include <string>

#include "config/NetManager.h"
#include "engine/Schedule.h"
#include "ui/SinglePanel.h"

// Shows a short hint on the login screen, or a toast in the game.
class HintPanel final : public SinglePanel<HintPanel> {
 public:
  using SinglePanel::Show;
  static void Show(const std::string& text);
  static void Show(AccoutHandleType type);

 private:
  Label hintText{this, "Text"};
  Delay closing;
};
