#pragma once

#include "ui/SinglePanel.h"

// The game's guide, a page of the web.
class WebPanel final : public SinglePanel<WebPanel> {
 private:
  void UpdateShow() override;
  void OnCreate() override;
  void OnDisable() override;

  Group lt{this, "lt"};  // the frame's corners
  Group rb{this, "rb"};
};
