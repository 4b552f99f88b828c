#pragma once

struct Inventory;
struct QuantityOffer;

// Shops, exchanges, the pawn shop, games of luck, the storehouse and the auction house.
void RegisterTrade();

QuantityOffer Appraisals(int grade);  // 1 to 3

// A book of the cave that the player studies now. He can't part with it: without it the hours would
// be lost.
bool IsStudied(const Inventory& row);

// Its parts.
void RegisterMarket();
void RegisterJuBaoge();
void RegisterShops();
void RegisterLuck();
void RegisterExchanges();
void RegisterStorehouse();
void RegisterAuction();
void RegisterListingSheets();
void RegisterPutaway();
