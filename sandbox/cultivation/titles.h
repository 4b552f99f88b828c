#pragma once

#include "rules/titlegains.h"
#include "sandbox/Visit.h"

class BattleProperty;

// A player has what all his titles bring at once, but of a series only the best one.
TitleGains GainsOf(const Player& player);

// The titles that he has make him stronger, and so does what the one that he wears teaches.
void AddTitles(const CsvManager& tables, const Player& player, BattleProperty& stats);

// What they add to all that he has otherwise: call it last.
void RaiseByTitles(const Player& player, BattleProperty& stats);

// Whether he has it now. One that is over can be earned again.
bool HasTitle(const Player& player, int32_t id);
// Gives him this title, once.
void Award(Visit& visit, int32_t title);

// He did something so often: some titles are given for that.
void CountDeeds(Visit& visit, TaskManner what, int64_t howMuch);
// The same for what no task asks for: he came so much nearer to this title.
void CountToward(Visit& visit, int32_t title, int64_t howMuch = 1);

// What he is paid for so many of them. Whoever sells much gear is known for it.
int64_t PaidFor(Visit& visit, const struct Inventory& sold, int32_t count);
