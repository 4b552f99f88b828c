#include "features/home/home.h"

void RegisterHome() {
  RegisterValley();
  RegisterCave();
  RegisterRetreat();
  RegisterStudies();
  RegisterBed();
  RegisterEssence();
}
