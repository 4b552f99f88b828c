#pragma once

#include <string>
#include <string_view>
#include <vector>

class InventoryItem;
struct Inventory;
struct MagicWeaopnItem;

// Texts for the details windows of equipment and treasures. Unmet requirements are red.

std::string GetStrongMaxText(const InventoryItem& it);
std::string GetHolesText(const InventoryItem& it);

// Returns the treasure's name, which begins with 真· (true) after the first upgrade.
std::string TreasureName(const InventoryItem& it);
// Returns the name of one of a treasure's nine properties, from 0 for attack.
std::string_view PropertyName(size_t property);

std::vector<std::string> TreasureFacts(const Inventory& kind, const MagicWeaopnItem* owned);

// Returns the name of a treasure's part with its enhancement level, such as 秘笈（淬炼+3）.
std::string PartName(const InventoryItem& it);
std::vector<std::string> PartFacts(const Inventory& kind);
