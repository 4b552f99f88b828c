#pragma once

#include "ui/SinglePanel.h"

struct YinDaoStepData;
class XinShowAnimation;

// Darkens the screen around the button that the player should tap. Not used yet.
class Guide final : public Component {
 public:
  void Show(int id, int tutorial);
  void Hide();

 private:
  void OnCreate() override;
  void OnFrame(float seconds) override;
  void OnDraw(Screen& screen, float alpha) override;
  void SetTargetPostion(Vec2 position);
  void ShowShANGuangTeXiao();  // Makes the chosen place flash.
  void Flash(float seconds);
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
  bool bTrueTime = false;            // whether `target` flashes
  bool bTrue = false;                // whether the flash is becoming brighter, not darker
};

// The dark layer above the screen during a tutorial, which the player can skip. Not used yet.
class CanvasYinDao final : public SinglePanel<CanvasYinDao> {
 public:
  Nested<Guide> guide{this, "Guide"};

 private:
  Button skipBtn{this, "skipBtn", [this] { Hide(); }, "跳过"};
};
