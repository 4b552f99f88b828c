#include "features/treasures/treasures.h"

// Registers the pages where the player improves his treasures (法宝) and ancient treasures (古宝).
void RegisterTreasures() {
  RegisterTreasureBenches();
  RegisterRefining();
  RegisterRolls();
  RegisterInfusion();
  RegisterInheritance();
  RegisterReengraving();
  RegisterTreasureAscension();
  RegisterAncientTreasures();
  RegisterAncientTraining();
  RegisterExploration();
  RegisterPavilion();
}
