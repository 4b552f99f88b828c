#include "features/home/home.h"

#include "ui/screen.h"
#include "ui/uses.h"

// Registers the pages of the player's home, and keeps him from using up furniture that he has.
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
  HinderItemUse(InfoType::JiaYuanZhuangShi, [](const Inventory& row) {
    return std::ranges::count(Player().jiajuIDs, row.id) ? "该家具已激活" : "";
  });
}
