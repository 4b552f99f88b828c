#pragma once

#include <functional>
#include <vector>

#include "engine/ScrollView.h"

struct GetTreasure;

// Chests: bundles of items that the player claims once each, when he has come far enough.

enum class ChestState {
  None,  // this player has no such chest
  Locked,
  Ready,
  Claimed
};
ChestState StateOf(const GetTreasure& chest);
// How far the player is: in levels, days, yuan or maps, as the chest's value counts.
int ProgressFor(const GetTreasure& chest);

// The player's chests that fit, in the order of the table.
std::vector<const GetTreasure*> ChestsOf(const std::function<bool(const GetTreasure&)>& fits);
bool IsAnyReady(int firstID, int lastID);
// The same among those that a row of the shops lists.
std::vector<const GetTreasure*> ChestsOfShop(int shop);
bool IsAnyReadyInShop(int shop);

// What a key says of a reward that isn't due.
constexpr const char* notDue = "条件未达成，无法领取";

// Asks for what is in it, unless a bag is full; then the player is told. Returns whether it asked.
bool ClaimChest(const GetTreasure& chest);

// Scrolls a list to the first gift that waits, and shows as many of the others as fit below it:
// what a red dot has called to may lie far down.
template <class Gifts>
void GoToReady(const Gifts& rows) {
  auto* view = rows.Object().template Get<ScrollView>();
  for (size_t i = rows.Count(); view && i-- > 0;)
    if (rows[i].CanClaim()) view->Reveal(rows[i].Object());
}

// Years of cultivation: an hour is one.
int YearsOfCultivation();
