#include "features/equipment/YiJianHuanZhuangPanel.h"

#include "features/equipment/onekey.h"
#include "features/guide/YinDaoManager.h"

void YiJianHuanZhuangPanel::OnCreate() {
  YinDaoManager::AddYingDaoBtn(YinDaoBtnName::PingFenZuiGao, btns[1]);
}

// Changes the hero's equipment. Then the panel closes, because a second tap would send the same
// request again and fail.
void YiJianHuanZhuangPanel::OnBtnClick(int number) {
  if (Dress(number)) Hide();
}

bool YiJianHuanZhuangPanel::Dress(int number) {
  using ToolManager::OneKeyAttribute;
  constexpr const char* stats[] = {"臂力", "身法", "体魄", "福缘"};
  switch (number) {
    case 1:
      return ToolManager::OneKeyMost();
    case 6:
      return ToolManager::Unload();
    case 7:
      return OneKeyAttribute("非附加", PriorityType::QiangHua);
    case 8:
      return OneKeyAttribute("非附加", PriorityType::QianMing);
    default:
      return OneKeyAttribute(stats[number - 2], PriorityType::ShuXing);
  }
}
