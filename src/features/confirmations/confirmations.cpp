/*
 * Registers the confirmation actions: first the item group, then the social one.
 */
#include "features/confirmations/confirmations.h"

void RegisterConfirmations() {
  AddItemConfirmations();
  AddSocialConfirmations();
}
