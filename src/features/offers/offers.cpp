#include "features/offers/offers.h"

// Registers the pages where the player buys something or claims gifts, and the payment for them.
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
