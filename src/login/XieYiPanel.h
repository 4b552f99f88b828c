#pragma once

#include "ui/SinglePanel.h"

// Shows the user agreement or the privacy policy, which are web pages.
class XieYiPanel final : public SinglePanel<XieYiPanel> {
 public:
  void Show() override { ShowType(0); }
  void ShowType(int type);  // 1 is the privacy policy

 private:
  void OnCreate() override;
  void OnDisable() override;
  void OnBackBtnClick();

  Button backBtn{this, "backBtn", &XieYiPanel::OnBackBtnClick, "返回"};
  Label titleText{this, "TitleText"};
  Group lt{this, "lt"};  // the corners of the frame
  Group rb{this, "rb"};
};
