#include "features/home/home.h"

void RegisterHome() {
  RegisterValley();
  RegisterCave();
  RegisterRetreat();
  RegisterStudies();
  RegisterBed();
  RegisterEssence();
  RegisterGarden();
  RegisterRecipes();
  RegisterAmounts();
  RegisterZither();
  RegisterFurnaces();
  RegisterForge();
  RegisterElixirs();
}
