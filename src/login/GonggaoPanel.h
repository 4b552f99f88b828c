#pragma once

#include "ui/SinglePanel.h"

// The game's notice board, with what the server has to say.
class GonggaoPanel final : public SinglePanel<GonggaoPanel> {
 public:
  using SinglePanel::Show;  // with the texts of last time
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
