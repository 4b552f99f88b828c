#pragma once

#include "sandbox/Visit.h"

class BattleProperty;

// What titles bring beside the columns of their rows, mostly in percent; cultivation by so much for
// each victory. A player has all of them at once, but of a series only the best one.
struct TitleGains {
  int32_t exp = 0, coins = 0, xiuwei = 0, attributes = 0, spoils = 0;
  int32_t quiz = 0;         // literary merit for answers
  int32_t practice = 0;     // in the retreat
  int32_t alchemy = 0;      // less stones for it
  int32_t epiphany = 0;     // more often, and once more a day
  int32_t redGear = 0;      // more often at the furnace, and once more a day when it smelts
  int32_t specialGear = 0;  // portions of stones that a smith seems to add
  int32_t affection = 0;    // points for each sweet talk
  int32_t luck = 0;         // more of all that he has
};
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
