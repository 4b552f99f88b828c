#pragma once

#include "ui/BaseUI.h"
#include "ui/ItemIcon.h"
#include "ui/MyLauncher.h"
#include "ui/Rows.h"

// A row in the list of the fishing platform, for a player who is fishing there or for a free place.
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
  Label yuer{this, "Go/yuer"};  // the player's bait
  Label kongxian{this, "kongxian"};
};

// The page of the fishing platform. Fishing isn't implemented yet.
class DiaoYuTaiPanel final : public BaseUI {
 public:
  void EnterChuiTiao() const { hint.SetText(""); }  // the player begins to fish
  void SetShouGanAnimation();                       // moves the rod when a fish has bitten

 private:
  static constexpr int places = 2, rows = 4;

  void OnCreate() override { hint.SetText("鱼还没有到，请稍后再来。"); }
  void OnUpdateShow(Any, Args) override;
  void OnEventBtnClick();

  Rows<DiaoYuPlayerInfoItemUI> listItem{this, "list", 2};
  Label hint{this, "#hint"};
  Button ganBtn{this, "#ganBtn", "钓竿"};  // does nothing yet
  Button temoBtn{this, "btnGo/#temoBtn", [] { MyLauncher::BaseCreatorShow("WorldTeamPanel"); },
                 "组队"};
  Button yuerBtn{this, "btnGo/#yuerBtn", [] { MyLauncher::BaseCreatorShow("YuErPanel"); }, "鱼饵"};
  Button eventBtn{this, "btnGo/#eventBtn", &DiaoYuTaiPanel::OnEventBtnClick, "帮助"};
};
