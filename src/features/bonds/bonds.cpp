#include "features/bonds/bonds.h"

// Registers everything about bonds between players: masters and pupils, couples and their children.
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
