#pragma once

#include "engine/Schedule.h"
#include "ui/SinglePanel.h"

struct DongfuData;

// The panel of the cold jade bed. The player cultivates on the bed for five minutes at a time, and
// then collects the gain. The panel is created with the game's scene and keeps counting while it is
// hidden, because the spirit servant (lingpu) may collect for the player.
class HanYuChuangPanel final : public SinglePanel<HanYuChuangPanel> {
 public:
  void Show() override;
  void UpdateShow() override;
  // Shows the present state of the bed. `type` is the request after which it is called, or 0. After
  // CollectBed it also shows how much the player has gained.
  void SetInfo(int type);
  void OnUpdateHanYuChuang();  // Called once a second while the player cultivates.

 private:
  void OnCreate() override;
  std::string WhyNot() const;
  void OnButton_ButtonClick();
  void onButton_ShouGongBtnClick();
  void CountXiuWeiValue(const std::vector<const DongfuData*>& others, const DongfuData& main);
  static bool CollectsByItself();

  int DownTimes = 0, startTime = 0;
  bool is_xiulian = false, isFinished = false;
  int xiuweiValue = 0;  // how much cultivation each time brings
  int studenCount = 0;  // how many cultivation methods the player has learned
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
