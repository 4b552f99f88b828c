#pragma once

#include "ui/OlderPanel.h"

// A box for error lines, in test versions.
class ErrorTestText final : public OlderPanel<ErrorTestText> {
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
