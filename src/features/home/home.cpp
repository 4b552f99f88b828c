#include "features/home/home.h"

#include "core/MessageManger.h"
#include "ui/screen.h"
#include "ui/uses.h"

void RegisterHome() {
  RegisterValley();
  RegisterCave();
  RegisterRetreat();
  RegisterStudies();
  RegisterBed();
  RegisterEssence();
  RegisterGarden();
  RegisterRecipes();
  RegisterAmounts();
  RegisterZither();
  RegisterFurnaces();
  RegisterForge();
  RegisterElixirs();
  OnItemUse(InfoType::JiaYuanZhuangShi, [](const auto& it) {
    if (!std::ranges::count(Player().jiajuIDs, it->invetory->id)) return ItemUsed::Ask;
    MessageManger::Show("该家具已激活");
    return ItemUsed::Refused;
  });
}
