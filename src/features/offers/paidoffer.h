#pragma once

#include <string>

#include "engine/Callback.h"

struct ShopItemData;

// Checks before the player buys something with real money. Each page calls those that it needs.

// Returns whether the player's bag has room for the goods. If not, shows a toast.
bool HasRoomFor(const ShopItemData& offer);
// Returns whether the player can still buy the offer. If not, shows a toast that says why.
bool MayStillBuy(const ShopItemData& offer);
// Asks for the player's legal name if he hasn't given it yet. Then it calls goOn, even if he has
// refused to give his name.
void AfterRealName(Callback<> goOn);

// Starts the payment. When it has succeeded, shows toasts with the spirit stones that the player
// has got.
void BuyWithBonus(const ShopItemData& offer);
