#pragma once

#include "ui/SinglePanel.h"

struct YinDaoStepData;
class XinShowAnimation;

// A spotlight for tutorials. It darkens the screen except for a round hole, which shrinks until it
// just fits one button. A tap in the hole presses this button, and the next step follows. The game
// doesn't use it yet.
class Guide final : public Component {
 public:
  // Points at the button of a tutorial's step. `id` is the step and `stepID` is the tutorial. When
  // the player taps the button, the server is told that the tutorial is done.
  void Show(int id, int stepID);
  void Hide();

 private:
  void OnCreate() override;
  void OnFrame(float seconds) override;
  void OnDraw(Screen& screen, float alpha) override;
  void SetTargetPostion(Vec2 position);
  void ShowShANGuangTeXiao();  // Makes the chosen place flash.
  float Radius() const;
  void OnPointerClick();
  void CheckNextStep();

  Image target{this, "target"};
  Image Image_02{this, "target/Image_02"};
  Group Image_03{this, "place"};  // the area in which the button has its center
  Image fxImage{this, "fx"};
  Image fingerArrow{this, "finger"};
  XinShowAnimation* fx = nullptr;

  const YinDaoStepData* ydg = nullptr;
  int stepID = 0;
  float current = 0, yVelocity = 0;  // the radius of the hole, and how fast it changes
  float A = 0;                       // the brightness of the flash; full from 1 on
  // `bTrue` says whether the flash is getting brighter, and `bTrueTime` whether there is a flash.
  bool bTrue = false, bTrueTime = false;
};

// The dark layer above the whole screen that contains the spotlight. The player can close it to
// skip the tutorial.
class CanvasYinDao final : public SinglePanel<CanvasYinDao> {
 public:
  Nested<Guide> guide{this, "Guide"};

 private:
  Button skipBtn{this, "skipBtn", [this] { Hide(); }, "跳过"};
};
