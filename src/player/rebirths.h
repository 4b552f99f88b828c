#pragma once

#include <utility>
#include <vector>

struct Inventory;

// Divine weapons and robes climb through rebirths. Their ids tell the series and how many there
// were.
int RebirthsOf(const Inventory& row);
// The rebirths of whoever holds it: weapons of the third one ask for as many.
int RebirthsToHold(const Inventory& row);
int UnbornKind(const Inventory& row);  // the id of that series before its first rebirth
// How many unborn pieces come out of one that is taken apart: those that its rebirths took.
int UnbornIn(const Inventory& row);
// What the next rebirth takes beside four unborn pieces: items and how many. Nothing for levels
// that have none.
std::vector<std::pair<int, int>> RebirthCost(const Inventory& row);
