#pragma once

#include <string>
#include <string_view>

// A number among the game's parameters; 0 when the table has no such row.
int GameParamNumber(int id);

// Returns why the player can't do something so many more times today, or "" when he can. limitID is
// the game parameter with the daily limit.
std::string TooManyToday(std::string_view what, int limitID, int done, int more);

// By how many percent the bolts of a tribulation are weaker for a player who has failed it so
// often.
int ThunderResistance(int failures);
