#pragma once

#include "engine/Event.h"
#include "ui/Widgets.h"

// A button that the player holds down while a bar fills faster and faster. The bar has seven zones,
// and he has to release the button in the right one.
class XuLiButton final : public Component {
 public:
  Event<int> released;  // Fires the zone as CheckInArea returns it.

  // Returns the zone from 1 to 7 that a bar has reached, or 0 if it is full. `value` is how much of
  // the bar is filled, from 0 to 1. The border between two zones belongs to the upper one.
  static int CheckInArea(float value);

 private:
  void OnCreate() override;
  void OnEnable() override { LetGo(); }
  void OnDisable() override { isHeld = false; }
  void OnFrame(float seconds) override;
  void OnPointerDown();
  void OnPointerUp();
  void LetGo();

  Bar jinduSli{this, "jinduSli"};
  Button xuliBtn{this, "xuliBtn", "开始蓄力"};

  float interval = 0;  // how much is filled, from 0 to `most`
  bool isHeld = false;
};
