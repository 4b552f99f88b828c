#pragma once

#include "ui/SinglePanel.h"

// The page with the chronicle of a sect, which tells its history. The fortune-teller also uses this
// page to tell a long story.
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
