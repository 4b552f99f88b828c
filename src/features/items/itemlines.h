#pragma once

#include <string>
#include <string_view>

struct DanYaoData;
struct Inventory;

// Lines for the details window of an item. A line is empty if it doesn't apply to the item.

std::string RealmLine(std::string_view title, int jingJieLv);
// Returns the realm or the number of tribulations that the player needs to wear this equipment.
std::string WearLine(const Inventory& gear);
// Returns a warning if this equipment can't be taken apart or smelted.
std::string LimitsLine(const Inventory& gear);

// Returns a pill's row in the tables, or nullptr for other items.
const DanYaoData* PillOf(const Inventory& item);
// Returns how many of these pills the player can take, and how many he has taken.
std::string PillLimits(const Inventory& item);
