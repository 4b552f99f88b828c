#pragma once

#include <string>
#include <string_view>

#include "engine/Shared.h"
#include "rules/palace.h"

struct JianZaoInfo;
struct PalaceInfo;

// The palace that the panels show: the player's own, or another player's while he visits it.
namespace Grounds {
bool AreVisited();
const PalaceInfo& Shown();
Shared<JianZaoInfo> Find(int id);
int MinedSince();  // when the mine was last emptied, as server time in seconds

// Returns why the player can't change anything in this palace: he is only a visitor. In his own
// palace the text is empty.
std::string AsGuest();
// Returns whether the player's own palace has a name. He chooses it when he enters the palace for
// the first time.
bool HaveName();
}  // namespace Grounds

// RegisterPalace calls these.
void RegisterGrid();
void RegisterBlueprints();
void RegisterBuildingPages();
void RegisterPatrol();
void RegisterMansions();
void RegisterBeasts();
void RegisterBlessedLand();
void RegisterWorldChoice();
