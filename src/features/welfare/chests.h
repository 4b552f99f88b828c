#pragma once

#include <functional>
#include <vector>

#include "engine/ScrollView.h"

struct GetTreasure;

// Chests are gifts that contain several items. The player can claim each of them once, when he has
// met its condition.

enum class ChestState {
  None,  // the player doesn't have this chest
  Locked,
  Ready,
  Claimed
};
ChestState StateOf(const GetTreasure& chest);
// Returns how far the player is with the chest's condition, in the unit of chest.value: levels,
// days, yuan or maps.
int ProgressFor(const GetTreasure& chest);

// Returns the player's chests for which `fits` is true, in the order of the table.
std::vector<const GetTreasure*> ChestsOf(const std::function<bool(const GetTreasure&)>& fits);
bool IsAnyReady(int firstID, int lastID);
// Like ChestsOf and IsAnyReady, but for the chests that a row of shopData lists.
std::vector<const GetTreasure*> ChestsOfShop(int shop);
bool IsAnyReadyInShop(int shop);

// The toast that the player sees if he taps the button of a reward before he has met its condition.
constexpr const char* notDue = "条件未达成，无法领取";

// Sends the request to claim a chest, and returns true. If a bag is full, it shows a toast and
// returns false instead.
bool ClaimChest(const GetTreasure& chest);

// Scrolls a list so that the first gift that can be claimed is visible, and as many others as
// possible. The player may have followed a red dot to a gift that is far down.
template <class Gifts>
void GoToReady(const Gifts& rows) {
  auto* view = rows.Object().template Get<ScrollView>();
  for (size_t i = rows.Count(); view && i-- > 0;)
    if (rows[i].CanClaim()) view->Reveal(rows[i].Object());
}

// Returns the age of the character in years of cultivation. One year is an hour of real time.
int YearsOfCultivation();
