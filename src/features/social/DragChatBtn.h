#pragma once

#include "ui/Countdown.h"
#include "ui/OlderPanel.h"

// A button that floats over the game, wherever the player has dragged it. It stands for a talk or a
// team that was put aside.
class DragChatBtn final : public Component {
 public:
  Callback<> tapped;

  void SetCaption(const std::string& what) { btn.SetText(what); }
  void CountTo(int time) const;  // what it stands for waits so long
  // Somebody waits. A button that isn't there doesn't show it.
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

  Vec2 wanted;  // where the finger has brought it, which may be too far
};

// A page that the player has put aside leaves such a button behind. It shows it when it closes, and
// hides it once there is nothing left to come back to:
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
  int row = 0;  // below the way to the talks
};

// The team that gathers for the world's dungeons.
class TeamGragBtn final : public OlderPanel<TeamGragBtn, PutAside> {
 public:
  TeamGragBtn() { caption = "组队", row = 7; }

 private:
  void OnBtnClick() override;
};

// The expedition to the ruins: its team, and the map once it is on its way.
class YiJiDragBtn final : public OlderPanel<YiJiDragBtn, PutAside> {
 public:
  YiJiDragBtn() { caption = "遗迹", row = 8; }

 private:
  void OnBtnClick() override;
};
