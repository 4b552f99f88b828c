#pragma once

#include <string>
#include <string_view>
#include <vector>

class InventoryItem;
struct Inventory;
struct MagicWeaopnItem;

// Texts for the details windows of equipment and treasures. Unmet requirements are red.

// Returns the enhancement level and its cap, such as 12/30.
std::string GetStrongMaxText(const InventoryItem& it);
std::string GetHolesText(const InventoryItem& it);

// Returns a treasure's name. After its ascension the name begins with 真· (true).
std::string TreasureName(const InventoryItem& it);
// Returns the name of one of a treasure's nine properties, from 0 for attack.
std::string_view PropertyName(size_t property);

// Returns lines about a treasure. `owned` is nullptr if the treasure has no owner.
std::vector<std::string> TreasureFacts(const Inventory& kind, const MagicWeaopnItem* owned);

// Returns the part's name with its enhancement level, such as 秘笈（淬炼+3）.
std::string PartName(const InventoryItem& it);
std::vector<std::string> PartFacts(const Inventory& kind);
