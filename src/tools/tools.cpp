/*
 * Calls the registration functions, each of which is defined beside its tool.
 */
#include "tools/tools.h"

void RegisterTools() {
  RegisterGameMaster();
  RegisterErrorBox();
  RegisterTestScene();
}
