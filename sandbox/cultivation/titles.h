#pragma once

#include "rules/titlegains.h"
#include "sandbox/Visit.h"

class BattleProperty;

// What the player's titles bring him. All of them count at once, but of a series only the best one.
TitleGains GainsOf(const Player& player);

// Adds the attributes of all the player's titles, and those of the skills that the worn one
// teaches.
void AddTitles(const CsvManager& tables, const Player& player, BattleProperty& stats);

// Raises the basic attributes and the luck by the percentages that titles add: call it after
// everything else.
void RaiseByTitles(const Player& player, BattleProperty& stats);

// Whether the player has the title now. One that is over can be earned again.
bool HasTitle(const Player& player, int32_t id);
// Gives the player this title, unless he has it.
void Award(Visit& visit, int32_t title);

// Counts what the player has done toward the titles that are given for it.
void CountDeeds(Visit& visit, TaskManner what, int64_t howMuch);
// The same for deeds that no task asks for: brings the player so much nearer to this title.
void CountToward(Visit& visit, int32_t title, int64_t howMuch = 1);

// What the player is paid for so many of an item. Selling gear brings him nearer to a title, which
// then raises the price.
int64_t PaidFor(Visit& visit, const struct Inventory& sold, int32_t count);
