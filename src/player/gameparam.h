#pragma once

#include <string>
#include <string_view>

// Returns a number from the table of game parameters, or 0 if it is missing.
int GameParamNumber(int id);

// Returns why the player can't do something `more` times today, or "" if he can. limitID is the
// game parameter with the daily limit.
std::string TooManyToday(std::string_view what, int limitID, int done, int more);

// Returns by how many percent earlier failures weaken the lightning of a tribulation.
int ThunderResistance(int failures);
