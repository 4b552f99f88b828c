#pragma once

#include <string>
#include <string_view>

#include "engine/Shared.h"

struct JianZaoInfo;
struct PalaceInfo;

// Buildings that features know by their ids.
namespace Hall {
enum : int {
  Beasts = 5001,
  Peaches = 7001,
  Mirror = 8001,
  Immortals = 9001,
  Mansions = 17001,
  Passage = 23001
};
bool IsFixed(int id);  // it has a place of its own, beside the grid
}  // namespace Hall

// The palace on the screen: the player's own, or another player's while he visits it.
namespace Grounds {
bool AreVisited();
const PalaceInfo& Shown();
Shared<JianZaoInfo> Find(int id);
int MinedSince();  // when the mine was emptied last, in seconds of the server

// A guest may look at everything, and change nothing. Empty in the player's own palace.
std::string AsGuest();
// The player's palace has a name. The server says "val" for none.
bool HaveName();
}  // namespace Grounds

// The pieces of the palace, for its door.
void RegisterGrid();
void RegisterBlueprints();
void RegisterBuildingPages();
void RegisterPatrol();
void RegisterMansions();
void RegisterBeasts();
void RegisterBlessedLand();
void RegisterWorldChoice();
