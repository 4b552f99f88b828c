#pragma once

#include "ui/SinglePanel.h"

// The page for long texts, such as the history of a sect or a story of the fortune-teller.
class MenpanLogPanel final : public SinglePanel<MenpanLogPanel> {
 public:
  void Show() override;  // shows the chronicle that was opened last
  void ShowFanwei(const std::string& name, const std::string& content);

 private:
  void Open(const char* heading, const std::string& name, const std::string& content);

  Label bgHeadText{this, "bgHead/Text"};
  Label titleText{this, "titleText"};
  Group view{this, "Scroll View"};
  Label proText{this, "Scroll View/proText"};
  Button sureBtn{this, "sureBtn", [this] { Hide(); }, "知道了"};
};
