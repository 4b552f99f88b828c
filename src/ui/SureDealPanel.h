#pragma once

#include "ui/SinglePanel.h"

// Asks the player to type a word before something happens that can't be undone:
//
//   SureDealPanel::Show("chushou", {&Model(), [item = it] { Sell(item); }});
//
// Words take their time: a sheet that hides meanwhile would take along what it owns.
// The mode says which word that is. Some take any text, or a number, and hand it to the action.
class SureDealPanel final : public SinglePanel<SureDealPanel> {
 public:
  // Without a prompt it is the mode's own.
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
