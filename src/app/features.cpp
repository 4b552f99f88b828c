#include "app/features.h"

#include "features/combat/combat.h"
#include "features/cultivation/cultivation.h"
#include "features/equipment/equipment.h"
#include "features/home/home.h"
#include "features/items/items.h"
#include "features/map/map.h"
#include "features/quests/quests.h"
#include "features/realm/realm.h"
#include "login/login.h"
#include "ui/mainscreen/mainscreen.h"
#include "ui/shared.h"

void RegisterFeatures() {
  RegisterShared();
  RegisterLogin();
  RegisterMainScreen();
  RegisterCombat();
  RegisterCultivation();
  RegisterItems();
  RegisterEquipment();
  RegisterMap();
  RegisterQuests();
  RegisterHome();
  RegisterRealm();
}
