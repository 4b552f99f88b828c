#pragma once

#include "ui/Countdown.h"
#include "ui/SinglePanel.h"

// A floating button that the player can drag. It opens his private messages or his team.
class DragChatBtn final : public Component {
 public:
  Callback<> tapped;

  void SetCaption(const std::string& what) { btn.SetText(what); }
  void CountTo(int time) const;  // counts down the seconds until that time
  // Shows or hides the red dot for new messages. Does nothing while the button is hidden.
  void SetTips(bool btrue) {
    if (Object().IsActive()) yijiImage.SetActive(btrue);
  }
  bool HasTips() const { return yijiImage.IsActive(); }

 private:
  void OnCreate() override;
  void OnFirstFrame() override;
  void OnDrag(Vec2 movement);

  Button btn{this, "btn", [this] { tapped(); }};
  Countdown timeText{this, "timeText"};
  Image yijiImage{this, "yijiImage"};

  Vec2 draggedTo;  // where the player has dragged the button; this can be outside the allowed area
};

// Base class of panels that consist of one floating button. The button appears when the player puts
// another panel aside, such as the panel of his team. A tap opens that panel again.
class PutAside : public Panel {
 public:
  Nested<DragChatBtn> place{this, "place"};

 protected:
  void OnCreate() override;
  virtual void OnBtnClick() = 0;

  std::string caption;
  int row = 0;  // how far below the button for messages it starts, in rows
};

// The floating button that opens WorldTeamPanel again. Nothing opens that panel the first time yet.
class TeamGragBtn final : public SinglePanel<TeamGragBtn, PutAside> {
 public:
  TeamGragBtn() { caption = "组队", row = 7; }

 private:
  void OnBtnClick() override { MyLauncher::BaseCreatorShow("WorldTemoPanel"); }
};

// The floating button that leads back to the player's expedition to the ruins.
class YiJiDragBtn final : public SinglePanel<YiJiDragBtn, PutAside> {
 public:
  YiJiDragBtn() { caption = "遗迹", row = 8; }

 private:
  void OnBtnClick() override;
};
