#pragma once

#include "login/texts.h"
#include "ui/SinglePanel.h"

// The service or privacy agreement. The player can't close it before he has scrolled to its end.
class BrennicXieYiPanel final : public SinglePanel<BrennicXieYiPanel> {
 public:
  void Show() override { Show(1); }
  void Show(int type);  // 1 is the service agreement, any other the privacy agreement

 private:
  void OnSureBtnClick();

  Label Text_titleName{this, "#titleName"};
  Label Text_text{this, "Text"};
  Reading _scrollRect{this, "Scroll View"};
  Label Text_proText{this, "Scroll View/Viewport/#proText"};
  Button Button_sureBtn{this, "#sureBtn", &BrennicXieYiPanel::OnSureBtnClick, "确定"};
};
