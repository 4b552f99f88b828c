#pragma once

#include "engine/Event.h"
#include "ui/Widgets.h"

// A key to hold while a bar fills, faster and faster, and to let go of in the right one of its
// seven zones.
class XuLiButton final : public Component {
 public:
  Event<int> released;  // in that zone, from 1; 0 when the bar was full

  // Of a part of the bar; a border belongs to the zone above it.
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

  float interval = 0;  // what has been gathered
  bool isHeld = false;
};
