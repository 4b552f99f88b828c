/*
 * Calls the separate registration functions, the one for baits last.
 */
#include "features/servant/servant.h"

void RegisterServant() {
  RegisterServantQueue();
  RegisterServantReport();
  RegisterServantSettings();
  RegisterServantShop();
  RegisterBaits();
}
