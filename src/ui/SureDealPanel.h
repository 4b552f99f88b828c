#pragma once

#include "ui/SinglePanel.h"

// Asks the player to confirm something that can't be undone. In this example, he must type 确认出售
// ("confirm the sale"), because the dialog is opened for a sale ("chushou"):
//
//   SureDealPanel::Show("chushou", {&Model(), [item = it] { Sell(item); }});
class SureDealPanel final : public SinglePanel<SureDealPanel> {
 public:
  // Runs `action` after the player has confirmed it, unless the object to which it belongs (Model()
  // in the example above) is destroyed before.
  static void Show(const std::string& methodName, Callback<const std::string&> action,
                   const std::string& tips = {});

 private:
  using Panel::Show;
  void OnBtnClick();

  Label descText{this, "DescText"};
  Input inputField{this, "InputField", &SureDealPanel::OnBtnClick};
  Button sureBtn{this, "Button", &SureDealPanel::OnBtnClick, "确定"};

  std::string methodName;
  Callback<const std::string&> action;
};
