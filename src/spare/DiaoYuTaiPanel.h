#pragma once

#include "ui/BaseUI.h"
#include "ui/ItemIcon.h"
#include "ui/Rows.h"

// A place at the water, and who sits there.
class DiaoYuPlayerInfoItemUI final : public Component {
 public:
  void SetInfo();
  void Hide();

 private:
  Group Go{this, "Go"};
  ItemIcon icon{this, "Go/icon"};
  Image yugan{this, "Go/yugan"};
  Label name{this, "Go/name"};
  Label count{this, "Go/count"};
  Label yuer{this, "Go/yuer"};  // what he has on his hook
  Label kongxian{this, "kongxian"};
};

// The fishing platform. Its rules are still to come: nobody can cast a line, and every place is
// empty.
class DiaoYuTaiPanel final : public BaseUI {
 public:
  void EnterChuiTiao() const { hint.SetText(""); }  // somebody begins
  void SetShouGanAnimation();                       // the rod wants to be reeled in

 private:
  static constexpr int places = 2, rows = 4;

  void OnCreate() override { hint.SetText("鱼还没有到，请稍后再来。"); }
  void OnUpdateShow(Any, Args) override;
  void OnEventBtnClick();

  Rows<DiaoYuPlayerInfoItemUI> listItem{this, "list", 2};
  Label hint{this, "#hint"};
  Button ganBtn{this, "#ganBtn", "钓竿"};  // it can't be cast yet
  Button temoBtn{this, "btnGo/#temoBtn", [] { MyLauncher::BaseCreatorShow("WorldTeamPanel"); },
                 "组队"};
  Button yuerBtn{this, "btnGo/#yuerBtn", [] { MyLauncher::BaseCreatorShow("YuErPanel"); }, "鱼饵"};
  Button eventBtn{this, "btnGo/#eventBtn", &DiaoYuTaiPanel::OnEventBtnClick, "帮助"};
};
