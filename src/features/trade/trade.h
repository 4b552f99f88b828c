#pragma once

struct Inventory;
struct QuantityOffer;

// Shops, exchanges, the pawn shop, games of luck, the storehouse and the auction house.
void RegisterTrade();

QuantityOffer Appraisals(int grade);  // of the grade 1 to 3

// Whether the item is a book that the player is studying in his cave. He can't give it away, or the
// hours of study would be lost.
bool IsStudied(const Inventory& row);

// RegisterTrade calls these.
void RegisterMarket();
void RegisterJuBaoge();
void RegisterShops();
void RegisterLuck();
void RegisterExchanges();
void RegisterStorehouse();
void RegisterAuction();
void RegisterListingSheets();
void RegisterPutaway();
