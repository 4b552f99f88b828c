/*
 * Makes the map selection panel known to MyLauncher under its name.
 */
#include "features/map/MapChoosePanel.h"
#include "features/map/map.h"

void RegisterMap() {
  MyLauncher::Add<MapChoosePanel>("MapChoosePanel", "切换地图");
}
