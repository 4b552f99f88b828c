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

std::vector<const GetTreasure*> ChestsOf(const std::function<bool(const GetTreasure&)>& fits);
bool IsAnyReady(int firstID, int lastID);
// The table shopData also contains lists of chests. ChestsOfShop returns the chests in its row
// `shop`, and IsAnyReadyInShop returns whether the player can claim one of them.
std::vector<const GetTreasure*> ChestsOfShop(int shop);
bool IsAnyReadyInShop(int shop);

// The toast for a reward whose condition the player hasn't met yet.
constexpr const char* notDue = "条件未达成，无法领取";

// Sends the request to claim a chest. If a bag is full, shows a toast and returns false instead.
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
