#pragma once

#include "sandbox/Visit.h"

// What titles bring beside the columns of their rows, in percent; cultivation by so much for each
// victory. A player has all of them at once, but of a series only the best one.
struct TitleGains {
  int32_t exp = 0, coins = 0, xiuwei = 0, attributes = 0, spoils = 0;
};
TitleGains GainsOf(const Player& player);

// The titles that he has make him stronger, and so does what the one that he wears teaches.
void AddTitles(const CsvManager& tables, const Player& player, BattleProperty& stats);

// Gives him this title, once.
void Award(Visit& visit, int32_t title);

// He did something so often: some titles are given for that.
void CountDeeds(Visit& visit, TaskManner what, int64_t howMuch);
