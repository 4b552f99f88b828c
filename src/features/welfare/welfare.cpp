#include "features/welfare/welfare.h"

void RegisterWelfare() {
  RegisterSignIn();
  RegisterAdvice();
}
