#pragma once

#include "features/realm/JingJiePanel.h"
#include "ui/SinglePanel.h"

struct LeiJieData;

// Describes a tribulation. The player has to type a sentence before he can begin it.
class DuJieSurePanel final : public SinglePanel<DuJieSurePanel> {
 public:
  using SinglePanel::Show;
  void Show(int leijieID);
  void UpdateShow() override;

  // Returns how much cultivation an attempt costs, or 0. Only the first attempts cost something.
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
  Input InputField_InputField{this, "caozuoBg/#InputField", "在此输入"};
  Button Button_dujieBtn{this, "caozuoBg/#dujieBtn", &DuJieSurePanel::OnButton_dujieBtnClick,
                         "渡劫"};
  Button Btn_checkBtn{this, "#cheackBtn", JingJiePanel::OnHuiguBtnClick, "回顾"};
  Button Button_closeBtn{this, "#closeBtn", &DuJieSurePanel::OnButton_closeBtnClick};
};
