#include "features/offers/offers.h"

void RegisterOffers() {
  RegisterPayment();
  RegisterRecharge();
  RegisterMembership();
  RegisterPointShops();
  RegisterCards();
  RegisterLots();
  RegisterEventPacks();
  RegisterRestartClaim();
  RegisterGiftCodes();
  RegisterPass();
  RegisterPassTasks();
  RegisterPassRewards();
  RegisterPassOffers();
  RegisterGarments();
}
