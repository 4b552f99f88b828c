#include "features/festivals/festivals.h"

// Registers the pages of all festivals and of the calendar that lists them.
void RegisterFestivals() {
  RegisterCalendar();
  RegisterRiverLanterns();
  RegisterRedEnvelopes();
  RegisterMoonPalace();
  RegisterWishingTree();
  RegisterHeavenlyBook();
  RegisterFair();
}
