#pragma once

struct QuantityOffer;

// Shops, exchanges, the pawn shop, games of luck, the storehouse and the auction house.
void RegisterTrade();

QuantityOffer Appraisals(int grade);  // 1 to 3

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
