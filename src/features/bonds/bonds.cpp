#include "features/bonds/bonds.h"

void RegisterBonds() {
  AddBondQuestions();
  RegisterSchool();
  RegisterShiTuBoss();
  RegisterLovers();
  RegisterCoupleBag();
  RegisterCoupleBosses();
  RegisterOutings();
  RegisterLocks();
  RegisterBirth();
  RegisterChild();
  RegisterStars();
}
