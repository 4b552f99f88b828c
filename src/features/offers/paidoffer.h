#pragma once

#include <string>

#include "engine/Callback.h"

struct ShopItemData;

// Functions for the pages that sell something for real money. HasRoomFor, MayStillBuy and
// AfterRealName are checks before the payment, and a page calls those that it needs.

// Returns whether the player's bag has room for the goods. If not, shows a toast.
bool HasRoomFor(const ShopItemData& offer);
// Returns whether the player can still buy the offer. If not, shows a toast that says why.
bool MayStillBuy(const ShopItemData& offer);
// Asks for the player's legal name if he hasn't given it yet, because the law requires this. Then
// calls goOn, whether he has given his name or not.
void AfterRealName(Callback<> goOn);

// Starts the payment for an offer. If it succeeds, a toast says how many spirit stones the player
// has got, with the bonus of this offer.
void BuyWithBonus(const ShopItemData& offer);
