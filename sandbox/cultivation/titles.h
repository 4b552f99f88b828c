#pragma once

#include "rules/titlegains.h"
#include "sandbox/Visit.h"

class BattleProperty;

// Returns the sum of all title bonuses. In a series only the best title counts.
TitleGains GainsOf(const Player& player);

// Adds the attributes of all titles. The worn title also adds those of its skills.
void AddTitles(const CsvManager& tables, const Player& player, BattleProperty& stats);

// Call this last, because it increases the final attributes by percentages.
void RaiseByTitles(const Player& player, BattleProperty& stats);

// Returns whether the player has this title and it hasn't expired.
bool HasTitle(const Player& player, int32_t id);
// Gives the player a title, unless he has it already.
void Award(Visit& visit, int32_t title);

// Adds to the progress toward all titles that count this type of task.
void CountDeeds(Visit& visit, TaskManner what, int64_t howMuch);
// Adds to the progress toward a title. Only needed for deeds without a TaskManner.
void CountToward(Visit& visit, int32_t title, int64_t howMuch = 1);

// Returns the coins for a sale. Sales count toward a title that increases later prices.
int64_t PaidFor(Visit& visit, const struct Inventory& sold, int32_t count);
