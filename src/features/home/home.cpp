#include "features/home/home.h"

#include "core/MessageManger.h"
#include "ui/screen.h"
#include "ui/uses.h"

// Registers the pages of the player's home. Also makes sure that he can't use up furniture that he
// has already.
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
