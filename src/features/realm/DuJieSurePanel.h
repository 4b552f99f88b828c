#pragma once

#include "features/realm/JingJiePanel.h"
#include "ui/SinglePanel.h"

struct LeiJieData;

// The page that describes a tribulation. To begin it, the player must type a sentence.
class DuJieSurePanel final : public SinglePanel<DuJieSurePanel> {
 public:
  using SinglePanel::Show;
  void Show(int leijieID);
  void UpdateShow() override;

  // Returns how much cultivation an attempt costs. After several failures, it costs nothing.
  static int PriceOf(const LeiJieData& row);

 private:
  void OnCreate() override;
  void OnButton_dujieBtnClick();
  void OnButton_closeBtnClick();

  const LeiJieData* leijieData = nullptr;

  Label Text_name{this, "LeijieInfo/#name"};
  Label failTimes{this, "LeijieInfo/#name/failTimes"};
  Label Text_descText{this, "LeijieInfo/#descText"};
  Label Text_lingli{this, "LeijieInfo/#lingli"};
  Label leijieNum{this, "LeijieInfo/#leijieNum"};
  Label shaqi{this, "LeijieInfo/#shaqi"};
  Label yeli{this, "LeijieInfo/#yeli"};
  Label xinmo{this, "LeijieInfo/#xinmo"};
  Label costText{this, "LeijieInfo/costText"};
  Label Text_failText{this, "LeijieInfo/Scroll/Viewport/#failText"};
  Label Text_tipsText{this, "caozuoBg/#tipsText"};
  // for the sentence that begins the tribulation
  Input InputField_InputField{this, "caozuoBg/#InputField", &DuJieSurePanel::OnButton_dujieBtnClick,
                              "在此输入"};
  Button Button_dujieBtn{this, "caozuoBg/#dujieBtn", &DuJieSurePanel::OnButton_dujieBtnClick,
                         "渡劫"};
  Button Btn_checkBtn{this, "#cheackBtn", JingJiePanel::OnHuiguBtnClick, "回顾"};
  Button Button_closeBtn{this, "#closeBtn", &DuJieSurePanel::OnButton_closeBtnClick};
};
