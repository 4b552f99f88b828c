#pragma once

#include <string>

#include "engine/Callback.h"

struct ShopItemData;

// What is asked before somebody pays. Each page has its own order, and shows its own words.

// Whether the goods find a place; says which bag is full.
bool HasRoomFor(const ShopItemData& offer);
// Whether it may still be bought.
bool MayStillBuy(const ShopItemData& offer);
// Goes on once the player has been asked for his real name, whether he has given it or not.
void AfterRealName(Callback<> goOn);

// Pays, and tells what came of a success.
void BuyWithBonus(const ShopItemData& offer);
