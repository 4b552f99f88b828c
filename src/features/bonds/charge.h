#pragma once

#include "engine/Event.h"
#include "ui/Widgets.h"

// A button that fills a bar while the player holds it down.
class XuLiButton final : public Component {
 public:
  Event<int> released;  // Called with the zone of the bar when the player lets go.

  // Returns the bar's zone in which `value` lies, from 1 to 7, or 0 if the bar is full.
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
