#include "features/partners/partners.h"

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
