#pragma once

#include "ui/SinglePanel.h"

// The agreement or the privacy policy, as a page of the web inside a frame.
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
  Group lt{this, "lt"};  // the frame's corners
  Group rb{this, "rb"};
};
