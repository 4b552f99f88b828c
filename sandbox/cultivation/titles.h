#pragma once

#include "rules/titlegains.h"
#include "sandbox/Visit.h"

class BattleProperty;

TitleGains GainsOf(const Player& player);
void AddTitles(const CsvManager& tables, const Player& player, BattleProperty& stats);
void RaiseByTitles(const Player& player, BattleProperty& stats);
bool HasTitle(const Player& player, int32_t id);
void Award(Visit& visit, int32_t title);

// Brings the player closer to the titles that are awarded for doing `what` many times.
void CountDeeds(Visit& visit, TaskManner what, int64_t howMuch);
// Brings the player closer to one title that is awarded for doing something many times.
void CountToward(Visit& visit, int32_t title, int64_t howMuch = 1);

// Returns how many coins a sale brings. Also counts sold equipment, which earns the player a title.
int64_t PaidFor(Visit& visit, const struct Inventory& sold, int32_t count);
