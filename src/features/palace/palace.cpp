#include "features/palace/palace.h"

#include "features/palace/FaZhiPanel.h"

void RegisterPalace() {
  MyLauncher::Add<FaZhiPanel>("FaZhiPanel", "赐名");
}
