#pragma once

#include <span>

#include "ui/SinglePanel.h"

// Tells the player that there is a newer client, and where he gets it.
class GengXinPanel final : public SinglePanel<GengXinPanel> {
 public:
  void CheckShow();  // opens the panel if there is a newer client

 private:
  void ShowLinks(std::span<const std::string_view> links);
  void OnLinkClick(int number);

  Label descText{this, "proText"};
  Many<Button> buttons{this, "proText/link01", {"", "", "", ""}, &GengXinPanel::OnLinkClick};
  Button sureBtn{this, "sureBtn", [this] { Hide(); }, "知道了"};

  std::vector<std::string> addresses;  // the pages that the buttons open
};
