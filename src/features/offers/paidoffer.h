#pragma once

#include <string>

#include "engine/Callback.h"

struct ShopItemData;

// Checks before a payment with real money. If one returns false, it has told the player why.
bool HasRoomFor(const ShopItemData& offer);
bool MayStillBuy(const ShopItemData& offer);
// Asks for the player's legal name, as the law requires. Calls goOn even if he refuses.
void AfterRealName(Callback<> goOn);

// Starts the payment. When the player has paid, tells him what he has received, with any bonus.
void BuyWithBonus(const ShopItemData& offer);
