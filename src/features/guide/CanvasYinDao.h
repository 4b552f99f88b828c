#pragma once

#include "ui/SinglePanel.h"

struct YinDaoStepData;
class XinShowAnimation;

// Darkens the screen but for a round hole, which closes in on one place. A tap there goes to what
// lies beneath, and the next step follows.
class Guide final : public Component {
 public:
  // Shows the step `id`. After it the server is told that the guide `stepID` is done.
  void Show(int id, int stepID);
  void Hide();

 private:
  void OnCreate() override;
  void OnFrame(float seconds) override;
  void OnDraw(Screen& screen, float alpha) override;
  void SetTargetPostion(Vec2 position);
  void ShowShANGuangTeXiao();  // the place flashes
  float Radius() const;
  void OnPointerClick();
  void CheckNextStep();

  Image target{this, "target"};
  Image Image_02{this, "target/Image_02"};
  Group Image_03{this, "place"};  // the meant button has its middle there
  Image fxImage{this, "fx"};
  Image fingerArrow{this, "finger"};
  XinShowAnimation* fx = nullptr;

  const YinDaoStepData* ydg = nullptr;
  int stepID = 0;
  float current = 0, yVelocity = 0;  // the radius of the hole, and how fast it changes
  float A = 0;                       // how bright the flash is; it rests at full light for a while
  bool bTrue = false, bTrueTime = false;  // the flash grows brighter; it is on
};

// Lies above the whole game while the spotlight is on.
class CanvasYinDao final : public SinglePanel<CanvasYinDao> {
 public:
  Nested<Guide> guide{this, "Guide"};

 private:
  Button skipBtn{this, "skipBtn", [this] { Hide(); }, "跳过"};
};
