#pragma once

#include "ui/SinglePanel.h"

// What the player does while the progress bar fills. Guijie, Xisui, Xianlian and Guanmo draw new
// random attributes or skills for a partner or an item. With Qianming, the player signs equipment.
// With Mobai, he bows to the strongest player. XinnianCifu is a New Year's blessing.
enum class DUtiaoType { Guijie, Xisui, Qianming, Xianlian, Guanmo, Mobai, XinnianCifu, None };

// A dialog with a progress bar that fills by itself. Nothing opens it yet.
class CommonDutiaoManager final : public SinglePanel<CommonDutiaoManager> {
 public:
  static void Show(float speed, DUtiaoType type, int param1 = 0);
  void Hide() override;
  void PostData() { isStart = false; }  // stops the progress bar where it is
  void DealEvent();

  static void AddEvent(DUtiaoType type, void (*event)(int param1));

 private:
  using Panel::Show;
  void OnFrame(float seconds) override;

  Bar slider{this, "Slider"};
  Label tips{this, "Slider/Text"};
  Button quxiaoBtn{this, "Button", [this] { Hide(); }, "取消"};

  float jindu = 0, speed = 1, timer = 0;
  bool isStart = false;
  DUtiaoType type = DUtiaoType::None;
  int param1 = 0;
};
