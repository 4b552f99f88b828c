/*
 * Registers the festival features in one call, the temple fair's events through RegisterFair.
 */
#include "features/festivals/festivals.h"

void RegisterFestivals() {
  RegisterCalendar();
  RegisterRiverLanterns();
  RegisterRedEnvelopes();
  RegisterMoonPalace();
  RegisterWishingTree();
  RegisterHeavenlyBook();
  RegisterFair();
}
