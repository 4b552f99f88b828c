#include "features/palace/palace.h"

#include "features/palace/FaZhiPanel.h"
#include "features/palace/grounds.h"

// Registers the pages of the palace that a player owns after he has become an immortal.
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
