#pragma once

#include <string>
#include <string_view>

// Returns the number in a row of the table of game parameters, or 0 if there is no such row.
int GameParamNumber(int id);

// Returns why the player can't do something, or "" if he can. Today he has done it `done` times,
// and now he wants to do it `more` times. limitID is the game parameter with the daily limit.
std::string TooManyToday(std::string_view what, int limitID, int done, int more);

// Returns by how many percent failed tribulations weaken the lightning of the player's next one.
int ThunderResistance(int failures);
