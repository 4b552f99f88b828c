#pragma once

#include "engine/Event.h"
#include "ui/Widgets.h"

// A button to hold while a bar fills, faster and faster, and to let go of in the right one of its
// seven zones.
class XuLiButton final : public Component {
 public:
  Event<int> released;  // tells the zone, from 1; 0 when the bar was full

  // The zone, from 1, that a bar has reached when that part of it is filled, from 0 to 1. A border
  // belongs to the zone above it. The result is 0 for a full bar.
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

  float interval = 0;  // how far the bar is filled
  bool isHeld = false;
};
