#pragma once

#include "ui/SinglePanel.h"

// A box with the errors from the log. Only test versions show it.
class ErrorTestText final : public SinglePanel<ErrorTestText> {
 public:
  void SetError(const std::string& str);

 private:
  void OnCreate() override;
  void OnBtnClick();

  Group box{this, "box"};
  Label testText{this, "box/Text"};
  Button btn{this, "btn", &ErrorTestText::OnBtnClick, "错误"};
  bool isOpen = false;
};
