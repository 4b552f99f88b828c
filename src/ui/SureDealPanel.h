#pragma once

#include "ui/SinglePanel.h"

// Asks the player to type a word before something happens that can't be undone:
//
//   SureDealPanel::Show("chushou", {&Model(), [item = it] { Sell(item); }});
//
// The first parameter is a key of `modes` in SureDealPanel.cpp, which says what the player has to
// type. In some modes that is any text or a number, which the action receives.
//
// Don't use a details window as the callback's owner, because it may be hidden while the player is
// typing.
class SureDealPanel final : public SinglePanel<SureDealPanel> {
 public:
  // If `tips` is empty, the dialog shows the mode's own text.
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
