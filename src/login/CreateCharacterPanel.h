#pragma once

#include "ui/OlderPanel.h"

// Makes the player's character on a server where there is none yet.
class CreateCharacterPanel final : public OlderPanel<CreateCharacterPanel> {
 public:
  void ShowTpis(const std::string& text);
};
