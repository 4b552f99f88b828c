#include "features/guide/guide.h"

#include "features/guide/YinDaoDramaPanel.h"

void RegisterGuides() {
  MyLauncher::Add<YinDaoDramaPanel>("YinDaoDramaPanel").On(Layer::Detail);
}
