#include "features/bosses/bosses.h"

#include "features/bosses/QiyuPanel.h"
#include "features/bosses/ZhanDouJieSuanPanel.h"
#include "ui/MyLauncher.h"

// Registers the panels for bosses, the results of fights, adventures and the daily quiz.
void RegisterBosses() {
  MyLauncher::Add<QiyuPanel>("QiyuPanel", "奇遇");
  MyLauncher::Add<ZhanDouJieSuanPanel>("ZhanDouJieSuanPanel", "战斗结算");
  RegisterOwnBosses();
  RegisterQuizAndWorship();
  RegisterSharedBosses();
  RegisterFieldBosses();
  RegisterFestivalBosses();
  RegisterHelpBosses();
}
