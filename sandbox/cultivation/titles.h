#pragma once

#include "rules/titlegains.h"
#include "sandbox/Visit.h"

class BattleProperty;

// Returns the percentages that the player's titles add to his gains. All titles count at once, but
// only the best one of a series.
TitleGains GainsOf(const Player& player);

// Adds the attributes of all the player's titles, and those of the skills that the worn one
// teaches.
void AddTitles(const CsvManager& tables, const Player& player, BattleProperty& stats);

// Increases the basic attributes and the luck by the percentages that titles add. Call it after
// everything else.
void RaiseByTitles(const Player& player, BattleProperty& stats);

// Returns whether the player has the title now. A title that has expired can be earned again.
bool HasTitle(const Player& player, int32_t id);
// Gives the player this title, unless he has it.
void Award(Visit& visit, int32_t title);

// Counts a deed of the player toward the titles that are given for it.
void CountDeeds(Visit& visit, TaskManner what, int64_t howMuch);
// Adds to the player's progress toward one title, for deeds that no task asks for.
void CountToward(Visit& visit, int32_t title, int64_t howMuch = 1);

// Returns how many coins the player gets for `count` of an item. If it is equipment, the sale also
// counts toward a title, which then raises the price.
int64_t PaidFor(Visit& visit, const struct Inventory& sold, int32_t count);
