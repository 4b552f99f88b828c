#pragma once

#include <string>
#include <string_view>
#include <vector>

class InventoryItem;
struct Inventory;
struct MagicWeaopnItem;

// Coloured texts for the sheets of pieces, the player's own and those of others. What a piece asks
// for is red if the player who reads it doesn't meet it.

std::string GetStrongMaxText(const InventoryItem& it);  // how far it is enhanced
std::string GetHolesText(const InventoryItem& it);

// What a treasure or a part of one is called: "真·" and its stars once it has ascended.
std::string TreasureName(const InventoryItem& it);
std::string_view PropertyName(size_t property);  // of a treasure's nine, from 0

// `owned` is nullptr for a treasure that nobody owns.
std::vector<std::string> TreasureFacts(const Inventory& kind, const MagicWeaopnItem* owned);

// A part of a treasure: an auxiliary one, or a secret manual.
std::string PartName(const InventoryItem& it);
std::vector<std::string> PartFacts(const Inventory& kind);
