#pragma once

#include <string>

#include "config/NetManager.h"
#include "engine/Schedule.h"
#include "ui/SinglePanel.h"

// Shows the result of an account request for a moment. In the game scene it is a toast instead.
class HintPanel final : public SinglePanel<HintPanel> {
 public:
  using SinglePanel::Show;
  static void Show(const std::string& text);
  static void Show(AccoutHandleType type);

 private:
  Label hintText{this, "Text"};
  Delay closing;
};
