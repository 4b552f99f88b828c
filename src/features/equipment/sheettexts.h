#pragma once

#include <string>
#include <string_view>
#include <vector>

class InventoryItem;
struct Inventory;
struct MagicWeaopnItem;

// Texts for the details windows of equipment and treasures. The windows for other players' items
// use them, too. Requirements that the player doesn't meet are red.

// Returns the enhancement level and its cap, such as 12/30.
std::string GetStrongMaxText(const InventoryItem& it);
std::string GetHolesText(const InventoryItem& it);

// Returns the name of a treasure or of a part of one. The name of a treasure that has ascended
// begins with 真· (true) and ends with a star for each rebirth after that.
std::string TreasureName(const InventoryItem& it);
// Returns the name of one of a treasure's nine properties, from 0 for attack.
std::string_view PropertyName(size_t property);

// Returns lines about a treasure, such as its owner and its requirements. `owned` is nullptr if it
// has no owner yet.
std::vector<std::string> TreasureFacts(const Inventory& kind, const MagicWeaopnItem* owned);

// A part of a treasure is either an accessory (辅件) or a secret manual (秘笈).
std::string PartName(const InventoryItem& it);
std::vector<std::string> PartFacts(const Inventory& kind);
