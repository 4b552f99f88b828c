#pragma once

#include <string>
#include <string_view>

struct DanYaoData;
struct Inventory;

// These functions return lines for the details window of an item. The line is empty if the item has
// nothing to say there.

std::string RealmLine(std::string_view title, int jingJieLv);
// Returns what a player needs to wear this equipment. This is a realm of cultivation or, for loose
// immortals (sanxian), the number of tribulations that he has survived.
std::string WearLine(const Inventory& gear);
// Returns a warning if this equipment can't be taken apart or smelted.
std::string LimitsLine(const Inventory& gear);

// Returns the item's row in the table of pills, or nullptr if the item isn't a pill.
const DanYaoData* PillOf(const Inventory& item);
// Pills can be taken only a limited number of times. Returns a line with this limit and with how
// many the player has taken.
std::string PillLimits(const Inventory& item);
