#pragma once

#include "ui/Widgets.h"

// A button that floats over the game, wherever the player has dragged it. It stands for a talk or a
// team that was put aside.
class DragChatBtn final : public Component {
 public:
  Callback<> tapped;

  void SetText(const std::string& str) { timeText.SetText(str); }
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
  Label timeText{this, "timeText"};
  Image yijiImage{this, "yijiImage"};
};
