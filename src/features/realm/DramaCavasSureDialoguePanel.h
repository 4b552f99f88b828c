#pragma once

#include "ui/SinglePanel.h"

// Asks a player who has failed a tribulation whether he gives up his body. He can't do it yet.
class DramaCavasSureDialoguePanel final : public SinglePanel<DramaCavasSureDialoguePanel> {
 public:
  using SinglePanel::Show;
  // `key` names the action that the player confirms. `about` isn't used yet.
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
