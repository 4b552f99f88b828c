/*
 * Gathers the registration of the dungeon features into one call.
 */
#include "features/dungeons/dungeons.h"

void RegisterDungeons() {
  RegisterFubens();
  RegisterHomeTowers();
  RegisterOtherTowers();
  RegisterGate();
  RegisterEndlessTrial();
}
