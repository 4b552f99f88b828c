#pragma once

#include "engine/Schedule.h"
#include "ui/SinglePanel.h"

struct DongfuData;

// The panel of the cold jade bed, on which the player cultivates for five minutes.
class HanYuChuangPanel final : public SinglePanel<HanYuChuangPanel> {
 public:
  void Show() override;
  void UpdateShow() override;
  void SetInfo(int done);
  void LetServantBegin() { SetInfo(/*done=*/0); }
  void OnUpdateHanYuChuang();  // Called once a second while the player cultivates.

 private:
  void OnCreate() override;
  std::string WhyNoTraining() const;
  void OnButton_ButtonClick();
  static void StartTraining();
  void onButton_ShouGongBtnClick();
  void ShowMethods(std::vector<const DongfuData*> methods);
  void CountXiuWeiValue(const std::vector<const DongfuData*>& others, const DongfuData& main);
  static bool IsLeftToServant();

  int DownTimes = 0, startTime = 0;
  bool is_xiulian = false, isFinished = false;
  int xiuweiValue = 0;  // how much cultivation each time brings
  int studenCount = 0;  // how many cultivation methods the player has learned
  Delay time;

  Image player{this, "room/player"};
  Label Text_Text01{this, "bg/#Text01"};
  Label Text_Text02{this, "bg/GameObject/#Text02"};
  Label Text_Text03{this, "bg/GameObject/#Text03"};
  Label Text_Text04{this, "bg/GameObject/#Text04"};
  Label Text_tipsText{this, "#tipsText"};
  Button Button_Button{this, "#Button", &HanYuChuangPanel::OnButton_ButtonClick, "修炼",
                       &HanYuChuangPanel::WhyNoTraining};
  Button Button_closeBtn{this, "Bg/#closeBtn", [this] { Hide(); }};
};
