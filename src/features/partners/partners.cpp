#include "features/partners/partners.h"

// Registers all pages about partners, the heroes who fight beside the player.
void RegisterPartners() {
  RegisterRoster();
  RegisterPartnerSheet();
  RegisterPartnerGrowth();
  RegisterPartnerTraining();
  RegisterPartnerRebirth();
  RegisterAptitudeRolls();
  RegisterMarrowWashing();
  RegisterGuidingPool();
  RegisterCardSynthesis();
}
