#pragma once

#include "ui/SinglePanel.h"

// Shows the game's guide, which is a web page.
class WebPanel final : public SinglePanel<WebPanel> {
 private:
  void UpdateShow() override;
  void OnCreate() override;
  void OnDisable() override;

  Group lt{this, "lt"};  // the corners of the frame
  Group rb{this, "rb"};
};
