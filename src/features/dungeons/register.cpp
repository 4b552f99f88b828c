/*
 * Runs the registration of home towers, then that of the others.
 */
#include "features/dungeons/dungeons.h"

void RegisterDungeons() {
  RegisterHomeTowers();
  RegisterOtherTowers();
}
