#pragma once

struct Inventory;
struct QuantityOffer;

// Registers the panels about trade: shops, exchanges, the pawnshop, games of luck, the storehouse
// and the auction house.
void RegisterTrade();

// Returns the texts, the limit and the request for a dialog with a slider. There the player chooses
// how many raw stones he pays to cut open. `grade` is the quality of the stones, from 1 to 3.
QuantityOffer Appraisals(int grade);

// Returns whether an item is a book that the player is studying in his cave. He can't give it away,
// because he would lose the hours of study.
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
