#pragma once

#include "ui/SinglePanel.h"

// Tells that there is a newer client, and where to get it.
class GengXinPanel final : public SinglePanel<GengXinPanel> {
 public:
  void CheckShow();  // only when there is one

 private:
  void OnLinkClick(int number);

  Label descText{this, "proText"};
  Many<Button> buttons{this, "proText/link01", {"", "", "", ""}, &GengXinPanel::OnLinkClick};
  Button sureBtn{this, "sureBtn", [this] { Hide(); }, "知道了"};

  std::vector<std::string> addresses;  // of the buttons
};
