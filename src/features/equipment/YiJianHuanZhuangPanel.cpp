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

// Does what the button with this number says, or returns false if nothing changes.
bool YiJianHuanZhuangPanel::Dress(int number) {
  enum { Power = 1, Strength, Agility, Body, Luck, TakeAllOff, Enhancement, Inscription };
  using ToolManager::OneKeyAttribute;
  constexpr const char* noAttribute = "非附加";  // for the last two buttons
  if (number == Power) return ToolManager::OneKeyMost();
  if (number == Strength) return OneKeyAttribute("臂力", PriorityType::ShuXing);
  if (number == Agility) return OneKeyAttribute("身法", PriorityType::ShuXing);
  if (number == Body) return OneKeyAttribute("体魄", PriorityType::ShuXing);
  if (number == Luck) return OneKeyAttribute("福缘", PriorityType::ShuXing);
  if (number == TakeAllOff) return ToolManager::Unload();
  if (number == Enhancement) return OneKeyAttribute(noAttribute, PriorityType::QiangHua);
  return number == Inscription && OneKeyAttribute(noAttribute, PriorityType::QianMing);
}
