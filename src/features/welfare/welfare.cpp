#include "features/welfare/welfare.h"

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
