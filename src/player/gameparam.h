#pragma once

#include <string>
#include <string_view>

// A number among the game's parameters; 0 when the table has no such row.
int GameParamNumber(int id);

// In words, why so many more don't fit into the day, whose limit has that number; "" while they do.
std::string TooManyToday(std::string_view what, int limitID, int done, int more);

// How much less the bolts of a tribulation hurt whoever has failed it so often before, in percent.
int ThunderResistance(int failures);
