#pragma once

#include <string>
#include <string_view>

// Returns a number from the table of game parameters, or 0 if it has no such row.
int GameParamNumber(int id);

// Returns why the player can't do something `more` times today, or "" if he can. `done` is how
// often he has done it today, and limitID is the game parameter with the daily limit.
std::string TooManyToday(std::string_view what, int limitID, int done, int more);

// To reach a higher realm of cultivation, a player must survive a tribulation by lightning. After
// several failures the lightning hits him less hard. Returns this reduction in percent.
int ThunderResistance(int failures);
