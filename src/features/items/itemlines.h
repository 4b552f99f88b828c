#pragma once

#include <string>
#include <string_view>

class Label;
struct DanYaoData;
struct Inventory;

// Shows a line in an item's details window. If it's empty, it takes no room.
void SetLine(const Label& label, const std::string& text);

// These functions return lines for an item's details window, or an empty text.
std::string RequirementLine(const Inventory& item);
// Returns what can't be done with the item, or the highest level of the skill that a book teaches.
std::string LimitsLine(const Inventory& item);
// Returns where players find the item, to be added to its description.
std::string SourceLines(const Inventory& item);

bool IsPill(const Inventory& item);
// Returns nullptr if the item isn't a pill.
const DanYaoData* PillOf(const Inventory& item);
std::string PillLimits(const Inventory& item);
