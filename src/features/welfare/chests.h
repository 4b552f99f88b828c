#pragma once

#include <functional>
#include <vector>

#include "engine/ScrollView.h"

struct GetTreasure;

// Chests are gifts that the player can claim once, when he has met a condition.

enum class ChestState {
  None,  // the player doesn't have this chest
  Locked,
  Ready,
  Claimed
};
ChestState StateOf(const GetTreasure& chest);
// Returns the player's progress towards a chest, for example his level or his login days.
int ProgressFor(const GetTreasure& chest);

// Returns the player's chests for which `fits` is true, in the order of the table.
std::vector<const GetTreasure*> ChestsOf(const std::function<bool(const GetTreasure&)>& fits);
bool IsAnyReady(int firstID, int lastID);
// These functions only consider the chests that a row of shopData lists.
std::vector<const GetTreasure*> ChestsOfShop(int shop);
bool IsAnyReadyInShop(int shop);

// The toast for a reward whose condition the player hasn't met yet.
constexpr const char* notDue = "条件未达成，无法领取";

// Requests to claim a chest. If a bag is full, shows a toast and returns false.
bool ClaimChest(const GetTreasure& chest);

// Scrolls a list so that the first gift that can be claimed is visible.
template <class Gifts>
void GoToReady(const Gifts& rows) {
  auto* view = rows.Object().template Get<ScrollView>();
  for (size_t i = rows.Count(); view && i-- > 0;)
    if (rows[i].CanClaim()) view->Reveal(rows[i].Object());
}

// Returns the character's age in years of cultivation. Each hour of real time is a year.
int YearsOfCultivation();
