#pragma once

#include <string>

#include "engine/Callback.h"

struct ShopItemData;

// Pages that sell something for real money call these checks before the payment. If a check returns
// false, it has told the player why.
bool HasRoomFor(const ShopItemData& offer);
bool MayStillBuy(const ShopItemData& offer);
// Asks for the player's legal name, as the law requires. Calls goOn even if he refuses.
void AfterRealName(Callback<> goOn);

// Starts the payment. When the player has paid, tells him so. If the offer includes a bonus, also
// shows how many spirit stones he has received in total.
void BuyWithBonus(const ShopItemData& offer);
