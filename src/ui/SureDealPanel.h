#pragma once

#include "ui/SinglePanel.h"

// Asks the player to type a word before something happens that can't be undone:
//
//   SureDealPanel::Show("chushou", {&Model(), [item = it] { Sell(item); }});
class SureDealPanel final : public SinglePanel<SureDealPanel> {
 public:
  // A details window can't own the action, because it may close before the player has typed.
  static void Show(const std::string& methodName, Callback<const std::string&> action,
                   const std::string& tips = {});

 private:
  using Panel::Show;
  void OnBtnClick();

  Label descText{this, "DescText"};
  Input inputField{this, "InputField"};
  Button sureBtn{this, "Button", &SureDealPanel::OnBtnClick, "确定"};

  std::string methodName;
  Callback<const std::string&> action;
};
