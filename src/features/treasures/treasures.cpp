#include "features/treasures/treasures.h"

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
