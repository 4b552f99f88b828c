/*
 * Passes a purchase to the free ShowBought, flagging a bought count below one.
 */
#include "spare/UiModelForLogic.h"

#include "ui/offers.h"

void UiModelForLogic::ShowBought(const ShopItemData& row, std::string_view verb) {
  ::ShowBought(row, OfferLimit(row).bought < 1, verb);
}
