#pragma once

#include <string>
#include <string_view>

#include "engine/Shared.h"
#include "rules/palace.h"

struct JianZaoInfo;
struct PalaceInfo;

// The palace that the panels show: the player's own, or one that he visits.
namespace Grounds {
bool AreVisited();
const PalaceInfo& Shown();
Shared<JianZaoInfo> Find(int id);
int MinedSince();  // when the mine was last emptied, as server time in seconds

// Returns the message that a visitor can't change anything, or "" in the player's own palace.
std::string AsGuest();
bool HaveName();
}  // namespace Grounds

void RegisterGrid();
void RegisterBlueprints();
void RegisterBuildingPages();
void RegisterPatrol();
void RegisterMansions();
void RegisterBeasts();
void RegisterBlessedLand();
void RegisterWorldChoice();
