#pragma once

#include <string>

#include "engine/Callback.h"

struct ShopItemData;

// What is checked and asked before a player pays. Each page calls these in its own order and shows
// its own texts.

// Whether the bags have room for the goods. If not, a note says which bag is full.
bool HasRoomFor(const ShopItemData& offer);
// Whether the offer can still be bought. If not, a note says why.
bool MayStillBuy(const ShopItemData& offer);
// Asks for the player's real name where that is needed, and goes on whether he has given it or not.
void AfterRealName(Callback<> goOn);

// Pays, and after a success tells what the offer has brought.
void BuyWithBonus(const ShopItemData& offer);
