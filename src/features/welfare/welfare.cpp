#include "features/welfare/welfare.h"

// Registers all pages with gifts and rewards, and the red dots that lead to them.
void RegisterWelfare() {
  RegisterSignIn();
  RegisterAdvice();
  RegisterWelfareHub();
  RegisterChests();
  RegisterRechargePacks();
  RegisterHolidayTasks();
  RegisterShare();
  RegisterWheel();
  RegisterNewcomerGifts();
  RegisterClearRewardCard();
  RegisterTransfers();
  RegisterWelfareDots();
}
