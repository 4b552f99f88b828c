#include "features/realm/realm.h"

// Registers the pages about realms, which are the stages on the player's way to immortality.
void RegisterRealm() {
  RegisterRealmPage();
  RegisterSpiritRoot();
  RegisterExperience();
  RegisterTitles();
  RegisterTribulation();
  RegisterAscension();
  RegisterRebirth();
  RegisterAscensionHub();
}
