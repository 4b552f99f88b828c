/*
 * Registers the tutorial panels with their layers, then lets RegisterNewcomers add the newcomer
 * panels.
 */
#include "features/guide/guide.h"

#include "features/guide/CanvasYinDao.h"
#include "features/guide/YinDaoDramaPanel.h"

void RegisterGuides() {
  MyLauncher::Add<YinDaoDramaPanel>("YinDaoDramaPanel").On(Layer::Detail);
  MyLauncher::Add<CanvasYinDao>("CanvasYinDao").On(Layer::Notice);
  RegisterNewcomers();
}
