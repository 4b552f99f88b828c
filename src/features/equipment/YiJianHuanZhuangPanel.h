#pragma once

#include "ui/SinglePanel.h"

// Puts on the equipment that is best for one value, such as strength, with a single tap.
class YiJianHuanZhuangPanel final : public SinglePanel<YiJianHuanZhuangPanel> {
 private:
  void OnCreate() override;
  void OnBtnClick(int number);
  static bool Dress(int number);

  Many<Button> btns{this,
                    "rules/btn01",
                    {"评分最高", "臂力最高", "身法最高", "体魄最高", "福缘最高", "全部卸下",
                     "淬炼最高", "签名最高"},
                    &YiJianHuanZhuangPanel::OnBtnClick};
};
