#include "features/palace/palace.h"

#include "features/palace/FaZhiPanel.h"
#include "features/palace/grounds.h"

void RegisterPalace() {
  MyLauncher::Add<FaZhiPanel>("FaZhiPanel", "赐名");
  RegisterGrid();
  RegisterBlueprints();
  RegisterBuildingPages();
  RegisterPatrol();
  RegisterMansions();
  RegisterBeasts();
  RegisterBlessedLand();
  RegisterWorldChoice();
}
