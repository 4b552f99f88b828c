#pragma once

struct Inventory;
struct QuantityOffer;

void RegisterTrade();

// Returns the contents of the dialog where the player chooses how many raw stones to cut open.
QuantityOffer Appraisals(int grade);

// Returns whether the player is studying this book. Then he can't sell, pawn or store it.
bool IsStudied(const Inventory& row);

// RegisterTrade calls these functions.
void RegisterMarket();
void RegisterJuBaoge();
void RegisterShops();
void RegisterLuck();
void RegisterExchanges();
void RegisterStorehouse();
void RegisterAuction();
void RegisterListingSheets();
void RegisterPutaway();
