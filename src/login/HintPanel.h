#pragma once

#include <string_view>

#include "config/NetManager.h"
#include "ui/OlderPanel.h"

// One line that tells how an account request went. In the game it is a toast.
class HintPanel final : public OlderPanel<HintPanel> {
 public:
  using Panel::Show;
  static void Show(std::string_view text);
  static void Show(AccoutHandleType type);
};
