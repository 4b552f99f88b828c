#include "features/equipment/YiJianHuanZhuangPanel.h"

#include "features/equipment/onekey.h"
#include "features/guide/YinDaoManager.h"

void YiJianHuanZhuangPanel::OnCreate() {
  YinDaoManager::AddYingDaoBtn(YinDaoBtnName::PingFenZuiGao, btns[1]);
}

// Changes the hero's equipment. Then the panel closes, because the same request would fail now.
void YiJianHuanZhuangPanel::OnBtnClick(int number) {
  if (Dress(number)) Hide();
}

// Does what the button with this number says, or returns false if nothing changes. Equipment is
// chosen by an attribute (ShuXing), its enhancement (QiangHua) or its inscription (QianMing).
bool YiJianHuanZhuangPanel::Dress(int number) {
  using ToolManager::OneKeyAttribute;
  constexpr const char* noAttribute = "非附加";  // the last two types need none
  switch (number) {
    case 1:
      return ToolManager::OneKeyMost();  // the equipment with the most power
    case 2:
      return OneKeyAttribute("臂力", PriorityType::ShuXing);
    case 3:
      return OneKeyAttribute("身法", PriorityType::ShuXing);
    case 4:
      return OneKeyAttribute("体魄", PriorityType::ShuXing);
    case 5:
      return OneKeyAttribute("福缘", PriorityType::ShuXing);
    case 6:
      return ToolManager::Unload();
    case 7:
      return OneKeyAttribute(noAttribute, PriorityType::QiangHua);
    case 8:
      return OneKeyAttribute(noAttribute, PriorityType::QianMing);
    default:
      return false;
  }
}
