#pragma once

#include <string>

#include "engine/Callback.h"

struct ShopItemData;

// Pages that sell something for real money call these checks before the payment.

// Returns whether the player's bag has room for the goods. If not, shows a toast.
bool HasRoomFor(const ShopItemData& offer);
// Returns whether the player can still buy the offer. If not, shows why.
bool MayStillBuy(const ShopItemData& offer);
// Asks for the player's legal name, as the law requires. Calls goOn even if he refuses.
void AfterRealName(Callback<> goOn);

// Starts the payment. When the player has paid, tells him so. If the offer includes a bonus, also
// shows how many spirit stones he has received in total.
void BuyWithBonus(const ShopItemData& offer);
