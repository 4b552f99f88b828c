#pragma once

#include "ui/SinglePanel.h"

// The notice that opens when the player has logged in to his account.
class LoginGongGaoPanel final : public SinglePanel<LoginGongGaoPanel> {
 public:
  void Show() override;
  void Show(bool bShiMing);

 private:
  void OnSureBtnClick();

  Label descText{this, "Scroll View/Viewport/proText"};
  Group view{this, "Scroll View"};
  Button sureBtn{this, "sureBtn", &LoginGongGaoPanel::OnSureBtnClick, "知道了"};
  Button closeBtn{this, "closeBtn", &LoginGongGaoPanel::OnSureBtnClick};

  bool bShiMing = false;
};
