#include "ui/mainscreen/DoufaPanel.h"
#include "ui/mainscreen/HomePanel.h"
#include "ui/mainscreen/MainTitlePanel.h"
#include "ui/mainscreen/mainscreen.h"

void RegisterMainScreen() {
  MyLauncher::Add<MainTitlePanel>("MainTitlePanel").On(Layer::Bar).MadeWith("003");
  RegisterMenuBtn();
  MyLauncher::Add<HomePanel>("HomePanel", "主页").MadeWith("003");
  MyLauncher::Add<DoufaPanel>("DoufaPanel", "社交");
  RegisterMenuPanel();
  RegisterVolmnPanel();
}
