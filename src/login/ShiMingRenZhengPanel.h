#pragma once

#include "ui/OlderPanel.h"

// Asks for the legal name and the identity number.
class ShiMingRenZhengPanel final : public OlderPanel<ShiMingRenZhengPanel> {
 public:
  using OlderPanel::Show;
  // The action runs when the panel closes, verified or not.
  void Show(Callback<> closeaction);
  void Hide() override;
};
