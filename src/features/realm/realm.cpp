#include "features/realm/realm.h"

void RegisterRealm() {
  RegisterRealms();
  RegisterSpiritRoot();
  RegisterExperience();
  RegisterTitles();
  RegisterTribulation();
  RegisterAscension();
  RegisterRebirth();
  RegisterAscensionHub();
}
