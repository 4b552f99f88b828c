#pragma once

#include "ui/SinglePanel.h"

// A dialog in which the player confirms an action. `key` names this action, and `about` isn't used
// yet.
class DramaCavasSureDialoguePanel final : public SinglePanel<DramaCavasSureDialoguePanel> {
 public:
  using SinglePanel::Show;
  void Show(const std::string& tipsName, const std::string& tips, const std::string& key,
            int about);

 private:
  void OnSureBtnClick();
  void OnCancelBtnClick();

  std::string methodName;
  int parama = 0;

  Label textName{this, "inventoryName"};
  Label textTips{this, "basedescText"};
  Button closeBtn{this, "closeBtn", &DramaCavasSureDialoguePanel::OnCancelBtnClick};
  Button cancelBtn{this, "keys/cancleBtn", &DramaCavasSureDialoguePanel::OnCancelBtnClick, "取消"};
  Button sureBtn{this, "keys/sureBtn", &DramaCavasSureDialoguePanel::OnSureBtnClick, "确定"};
};
