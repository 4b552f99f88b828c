#pragma once

struct Inventory;
struct QuantityOffer;

// Registers the panels about trade, such as shops, the pawnshop and the auction house.
void RegisterTrade();

// Returns the contents of the dialog where the player chooses how many raw stones to cut open.
QuantityOffer Appraisals(int grade);

// Returns whether the player is studying this book. Giving it away would waste that time.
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
