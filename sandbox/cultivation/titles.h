#pragma once

#include "rules/titlegains.h"
#include "sandbox/Visit.h"

class BattleProperty;

// Returns the sum of the bonuses that the player's titles give him. Of several titles in a series
// only the best one counts.
TitleGains GainsOf(const Player& player);

// Adds the attributes that the player's titles bring. All titles that he has count, and the one
// that he wears also brings the attributes of its skills.
void AddTitles(const CsvManager& tables, const Player& player, BattleProperty& stats);

// Increases the basic attributes and the luck by the percentages that titles add. Call it last,
// because it multiplies the sum of everything else.
void RaiseByTitles(const Player& player, BattleProperty& stats);

// Returns whether the player has the title now. A title that has expired can be earned again.
bool HasTitle(const Player& player, int32_t id);
// Gives the player this title and tells the client. Does nothing if he has it already.
void Award(Visit& visit, int32_t title);

// Some titles are given for doing something often enough, such as forging. Adds to the player's
// progress toward all titles for which `what` counts.
void CountDeeds(Visit& visit, TaskManner what, int64_t howMuch);
// Adds to the player's progress toward one title. Use it when no type of task (TaskManner) counts
// the same thing.
void CountToward(Visit& visit, int32_t title, int64_t howMuch = 1);

// Returns how many coins the player gets when he sells `count` of an item. Sold equipment also
// counts toward a title, and this title increases the price of later sales.
int64_t PaidFor(Visit& visit, const struct Inventory& sold, int32_t count);
