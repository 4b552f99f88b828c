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
int ProgressFor(const GetTreasure& chest);

// Each kind of chests has a range of ids, which it fills from `first` on.
struct ChestIds {
  int first, last;
  constexpr bool Contain(int id) const { return first <= id && id <= last; }
};
constexpr ChestIds levelGifts{1001, 1999}, rechargeGifts{3001, 3999},
    dailyRechargeGifts{4001, 4999}, clearRewards{7001, 7999}, sprintGifts{22001, 22999},
    mapGifts{27001, 27999};

std::string PictureOf(const GetTreasure& chest);

std::vector<const GetTreasure*> ChestsOf(const std::function<bool(const GetTreasure&)>& fits);
bool IsAnyReady(ChestIds ids);
// Rows of the table shopData that list chests.
constexpr int shopOfRealmGifts = 143, shopOfSprintGifts = 163;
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
