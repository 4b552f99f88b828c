#pragma once

#include <string>

#include "config/NetManager.h"
#include "engine/Schedule.h"
#include "ui/SinglePanel.h"

// A line that tells how an account request went. In the game scene it is a toast.
class HintPanel final : public SinglePanel<HintPanel> {
 public:
  using SinglePanel::Show;
  static void Show(const std::string& text);
  static void Show(AccoutHandleType type);

 private:
  Label hintText{this, "Text"};
  Delay closing;
};
