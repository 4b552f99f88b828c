/*
 * Calls the registration function of each feature, one after another, on behalf of the Game
 * constructor, which does this before it loads the login scene. The functions take no arguments
 * and their results aren't used, so an exception is the only way for one of them to stop the
 * start; it would reach the handler in main, which logs it and returns 1.
 */
#include "app/features.h"

#include "features/benches/benches.h"
#include "features/bonds/bonds.h"
#include "features/bosses/bosses.h"
#include "features/combat/combat.h"
#include "features/contests/contests.h"
#include "features/cultivation/cultivation.h"
#include "features/dungeons/dungeons.h"
#include "features/equipment/equipment.h"
#include "features/festivals/festivals.h"
#include "features/guide/guide.h"
#include "features/home/home.h"
#include "features/items/items.h"
#include "features/mainscreen/mainscreen.h"
#include "features/map/map.h"
#include "features/offers/offers.h"
#include "features/palace/palace.h"
#include "features/partners/partners.h"
#include "features/quests/quests.h"
#include "features/realm/realm.h"
#include "features/ruins/ruins.h"
#include "features/sect/sect.h"
#include "features/servant/servant.h"
#include "features/skills/skills.h"
#include "features/social/social.h"
#include "features/teams/teams.h"
#include "features/trade/trade.h"
#include "features/treasures/treasures.h"
#include "features/welfare/welfare.h"
#include "login/login.h"
#include "spare/spare.h"
#include "tools/tools.h"
#include "ui/shared.h"

// A new feature needs both its header above and a call here. Without the call, the program still
// compiles, but the feature's panels and handlers aren't registered.
void RegisterFeatures() {
  RegisterShared();
  RegisterLogin();
  RegisterMainScreen();
  RegisterGuides();
  RegisterCombat();
  RegisterBosses();
  RegisterDungeons();
  RegisterCultivation();
  RegisterItems();
  RegisterEquipment();
  RegisterTreasures();
  RegisterBenches();
  RegisterMap();
  RegisterQuests();
  RegisterHome();
  RegisterServant();
  RegisterRealm();
  RegisterSkills();
  RegisterPalace();
  RegisterPartners();
  RegisterSect();
  RegisterRuins();
  RegisterSocial();
  RegisterTeams();
  RegisterBonds();
  RegisterContests();
  RegisterTrade();
  RegisterWelfare();
  RegisterOffers();
  RegisterFestivals();
  RegisterTools();
  RegisterSpare();
}
