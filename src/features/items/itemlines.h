#pragma once

#include <string>
#include <string_view>

struct DanYaoData;
struct Inventory;

// These functions return lines for an item's details window, or an empty text.

std::string RequirementLine(const Inventory& item);
// Returns what can't be done with the item, or the highest level of the skill that a book teaches.
std::string LimitsLine(const Inventory& item);
// Returns where players find the item, to be added to its description.
std::string SourceLines(const Inventory& item);

// Returns nullptr if the item isn't a pill.
const DanYaoData* PillOf(const Inventory& item);
std::string PillLimits(const Inventory& item);
