#pragma once

#include <functional>
#include <vector>

#include "engine/ScrollView.h"

struct GetTreasure;

// Chests: gifts of several items, each of which the player can claim once when he has met its
// condition.

enum class ChestState {
  None,  // there is no such chest for this player
  Locked,
  Ready,
  Claimed
};
ChestState StateOf(const GetTreasure& chest);
// Returns the player's progress in the unit of the chest's value: levels, days, yuan or maps.
int ProgressFor(const GetTreasure& chest);

// Returns the player's chests for which `fits` is true, in the order of the table.
std::vector<const GetTreasure*> ChestsOf(const std::function<bool(const GetTreasure&)>& fits);
bool IsAnyReady(int firstID, int lastID);
// The same for the chests that a row of the shops lists.
std::vector<const GetTreasure*> ChestsOfShop(int shop);
bool IsAnyReadyInShop(int shop);

// The text of a button whose reward isn't due.
constexpr const char* notDue = "条件未达成，无法领取";

// Requests the contents of a chest, unless a bag is full. Then a note says so. Returns whether it
// was requested.
bool ClaimChest(const GetTreasure& chest);

// Scrolls a list to the first gift that can be claimed, and shows as many others as fit below it. A
// red dot may have led the player here for a gift that is far down.
template <class Gifts>
void GoToReady(const Gifts& rows) {
  auto* view = rows.Object().template Get<ScrollView>();
  for (size_t i = rows.Count(); view && i-- > 0;)
    if (rows[i].CanClaim()) view->Reveal(rows[i].Object());
}

// Returns the character's age in years of cultivation, each of which is an hour.
int YearsOfCultivation();
