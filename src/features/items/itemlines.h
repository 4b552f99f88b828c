#pragma once

#include <string>
#include <string_view>

struct DanYaoData;
struct Inventory;

// These functions return lines for an item's details window, or an empty text.

std::string RealmLine(std::string_view title, int jingJieLv);
// Returns the realm of cultivation that a player needs to wear this equipment.
std::string WearLine(const Inventory& gear);
// Returns a warning if this equipment can't be taken apart or smelted.
std::string LimitsLine(const Inventory& gear);

// Returns nullptr if the item isn't a pill.
const DanYaoData* PillOf(const Inventory& item);
// Returns how many of these pills the player has taken, and how many he may take in total and each
// week.
std::string PillLimits(const Inventory& item);
