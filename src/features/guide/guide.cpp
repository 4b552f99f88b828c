#include "features/guide/guide.h"

#include "features/guide/YinDaoDramaPanel.h"

void RegisterGuide() {
  MyLauncher::Add<YinDaoDramaPanel>("YinDaoDramaPanel").On(Layer::Detail);
}
