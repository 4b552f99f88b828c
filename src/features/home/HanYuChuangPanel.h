#pragma once

#include "engine/Schedule.h"
#include "ui/SinglePanel.h"

struct DongfuData;

// The cold-jade bed: each five minutes on it bring cultivation, by the methods that the player has
// learned. The panel is made with the game's scene and counts on while it is hidden, since the
// servant may collect by himself.
class HanYuChuangPanel final : public SinglePanel<HanYuChuangPanel> {
 public:
  void Show() override;
  void UpdateShow() override;
  // Takes over the state of the bed. The type CollectBed means that a period has just been paid.
  void SetInfo(int type);
  void OnUpdateHanYuChuang();  // once a second while a period runs

 private:
  void OnCreate() override;
  std::string WhyNot() const;
  void OnButton_ButtonClick();
  void onButton_ShouGongBtnClick();
  void CountXiuWeiValue(const std::vector<const DongfuData*>& others, const DongfuData& main);
  static bool CollectsByItself();

  int DownTimes = 0, startTime = 0;
  bool is_xiulian = false, isFinished = false;
  int xiuweiValue = 0;  // what a period pays
  int studenCount = 0;  // methods learned
  Delay time;

  Label Text_Text01{this, "bg/#Text01"};
  Label Text_Text02{this, "bg/GameObject/#Text02"};
  Label Text_Text03{this, "bg/GameObject/#Text03"};
  Label Text_Text04{this, "bg/GameObject/#Text04"};
  Label Text_tipsText{this, "#tipsText"};
  Button Button_Button{this, "#Button", &HanYuChuangPanel::OnButton_ButtonClick, "修炼",
                       &HanYuChuangPanel::WhyNot};
  Button Button_closeBtn{this, "Bg/#closeBtn", [this] { Hide(); }};
};
