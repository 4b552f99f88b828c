#pragma once

#include "ui/OlderPanel.h"

// The game's notice board, with what the server has to say.
class GonggaoPanel final : public OlderPanel<GonggaoPanel> {
 public:
  using OlderPanel::Show;  // with the texts of last time
  // The title, then lines, with "#" between them.
  void Show(const std::string& text);
  void Hide() override;

 private:
  void SetNotic(const std::string& text);

  bool hasBegun = false;  // the player's guides have begun

  Label titleText{this, "TitleText"};
  Group view{this, "Scroll View"};
  Label proText{this, "Scroll View/Viewport/proText"};
  Button sureBtn{this, "sureBtn", [this] { Hide(); }, "知道了"};
};
