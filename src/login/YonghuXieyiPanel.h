#pragma once

#include "login/texts.h"
#include "ui/SinglePanel.h"

// Shows the licence or the privacy agreement. To accept it, the player must scroll to the end.
class YonghuXieyiPanel final : public SinglePanel<YonghuXieyiPanel> {
 public:
  void Show() override { ShowType(1); }
  void ShowType(int type);  // 1 is the licence, any other the privacy agreement
  void Hide() override;
  void SetRead(bool value) { bPreRead = value; }

 private:
  void OnSureBtnClick();
  void OnRefuseBtnClick();

  Label title{this, "lian01/Text"};
  Reading view{this, "Scroll View"};
  Label strText{this, "Scroll View/Viewport/proText"};
  Button sureBtn{this, "sureBtn", &YonghuXieyiPanel::OnSureBtnClick, "同意"};
  Button refuseBtn{this, "refuseBtn", &YonghuXieyiPanel::OnRefuseBtnClick, "拒绝"};

  bool bPreRead = false;  // it was closed before, so the SDK has been started
};
