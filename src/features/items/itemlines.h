#pragma once

#include <string>
#include <string_view>

struct DanYaoData;
struct Inventory;

// Lines that stand on the sheet of an item, whether it is owned or only read about. Empty when they
// don't apply to it.

std::string RealmLine(std::string_view title, int jingJieLv);
std::string WearLine(const Inventory& gear);    // the realm or the tribulation that it asks for
std::string LimitsLine(const Inventory& gear);  // what can't be done with it

// The table's row of a pill; nullptr for other items.
const DanYaoData* PillOf(const Inventory& item);
// How many of a pill may be swallowed, and how many were.
std::string PillLimits(const Inventory& item);
