#pragma once

#include "ui/Countdown.h"
#include "ui/SinglePanel.h"

// A button that floats over the game and can be dragged. It leads to private messages or to a team.
class DragChatBtn final : public Component {
 public:
  Callback<> tapped;

  void SetCaption(const std::string& what) { btn.SetText(what); }
  void CountTo(int time) const;  // counts down to that time
  // Shows that somebody waits for the player. Does nothing while the button is hidden.
  void SetTips(bool btrue) {
    if (Object().IsActive()) yijiImage.SetActive(btrue);
  }
  bool HasTips() const { return yijiImage.IsActive(); }

 private:
  void OnCreate() override;
  void OnFirstFrame() override;
  void OnDrag(Vec2 way);

  Button btn{this, "btn", [this] { tapped(); }};
  Countdown timeText{this, "timeText"};
  Image yijiImage{this, "yijiImage"};

  Vec2 wanted;  // where the finger has dragged it, which may be outside the allowed area
};

// The base of buttons that lead back to a page which the player has closed but still needs. The
// page shows the button when it closes, and hides it when there is nothing to come back to:
//
//   TeamGragBtn::Instance().Show();
//   TeamGragBtn::Instance().place->CountTo(team->createTime + ruin.baomingTime);
class PutAside : public Panel {
 public:
  Nested<DragChatBtn> place{this, "place"};

 protected:
  void OnCreate() override;
  virtual void OnBtnClick() = 0;

  std::string caption;
  int row = 0;  // how many rows it starts below the button for messages
};

// Leads back to WorldTeamPanel, which shows the player's team for the ruins under another title.
class TeamGragBtn final : public SinglePanel<TeamGragBtn, PutAside> {
 public:
  TeamGragBtn() { caption = "组队", row = 7; }

 private:
  void OnBtnClick() override;
};

// Leads back to the expedition to the ruins: to its team, or to its map once it has started.
class YiJiDragBtn final : public SinglePanel<YiJiDragBtn, PutAside> {
 public:
  YiJiDragBtn() { caption = "遗迹", row = 8; }

 private:
  void OnBtnClick() override;
};
