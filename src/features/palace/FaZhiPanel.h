/*
 * Each opening empties the input and unrolls the scroll before the widgets appear; a typed name
 * must pass the checks before SendName picks its request.
 */
#pragma once

#include "ui/BaseUI.h"
#include "ui/SinglePanel.h"

// The dialog where the player names or renames his palace.
class FaZhiPanel final : public SinglePanel<FaZhiPanel, BaseUI> {
 private:
  void OnShow(Any param1, Any param2, Args args) override;
  void OnButton_lingzhiBtnClick();
  void SendName(const std::string& name) const;
  void ShowWidgets(bool shown) const;

  Group rect{this, "Image"};
  Image guang{this, "Image/guang"};
  Input InputField_InputField{this, "Image/maskDescBg/#InputField",
                              &FaZhiPanel::OnButton_lingzhiBtnClick, "两三个字"};
  Button Button_lingzhiBtn{this, "Image/maskDescBg/#lingzhiBtn",
                           &FaZhiPanel::OnButton_lingzhiBtnClick, "赐名"};
  Group closeBtn{this, "closeBtn"};

  // Set anew by each OnShow; if true, the palace's present name is refused as input.
  bool isRenaming = false;
};
