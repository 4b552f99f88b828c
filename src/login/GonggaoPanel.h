#pragma once

#include "ui/SinglePanel.h"

// The notice board of the game, with the notices that the server has sent.
class GonggaoPanel final : public SinglePanel<GonggaoPanel> {
 public:
  using SinglePanel::Show;  // shows the last notice again
  // Shows a notice. The text consists of the title and the lines, separated by "#".
  void Show(const std::string& text);
  void Hide() override;

 private:
  void SetNotic(const std::string& text);

  bool hasBegun = false;  // the tutorial has begun

  Label titleText{this, "TitleText"};
  Group view{this, "Scroll View"};
  Label proText{this, "Scroll View/Viewport/proText"};
  Button sureBtn{this, "sureBtn", [this] { Hide(); }, "知道了"};
};
