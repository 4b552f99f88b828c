#pragma once

#include "ui/OlderPanel.h"

// The game's notice board. Closing it for the first time begins the player's guides.
class GonggaoPanel final : public OlderPanel<GonggaoPanel> {
 public:
  using OlderPanel::Show;  // with the texts of last time
  // The title, then lines, each after a "#".
  void Show(const std::string& text);
  void Hide() override;
};
